/*
 * Keeps the form of a gun in step with the floor and lets its holder step through other forms.
 * EachFrame checks that the current form is still allowed and falls back on the floor's if not,
 * while a manual reload press moves on to the next allowed one. Both go through ChangeToTileset,
 * which transforms the gun and records the result in m_currentTileset. Apart from that, a level
 * load starts a routine that refills the ammunition.
 */
#include "combat/modifiers/ChamberGunProcessor.h"

#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunFloor.h"

CLASS(ChamberGunProcessor, Component, RefillsOnFloorChange);

void ChamberGunProcessor::WhenCreated() {
    m_currentTileset = RunFloor::At(1).tileset;
    m_gun = GetComponent<Gun>();
    m_gun->OnReloadPressed.Add<&ChamberGunProcessor::HandleReloadPressed>(this);
}

// --- Which forms there are ---

GlobalDungeonDataValidTilesets ChamberGunProcessor::GetFloorTileset() {
    GameManager* game = GameManager::Instance();
    return game->IsLoadingLevel() || !game->Dungeon() ? RunFloor::At(1).tileset : game->GetTileSetId();
}

// The form of the present floor is open to anyone. Another one needs a player as owner who carries
// the seal of that floor, and a negative seal rules it out.
bool ChamberGunProcessor::IsValidTileset(ValidTilesets t) const {
    if (t == GetFloorTileset()) return true;
    const auto* player = As<PlayerController>(m_gun->CurrentOwner());
    const int seal = RunFloor::Of(t).seal;
    return player && seal >= 0 && player->HasPassiveItem(seal);
}

GlobalDungeonDataValidTilesets ChamberGunProcessor::GetNextValidTileset() const {
    // From a floor that isn't among them the walk begins at the first one.
    const std::vector<const RunFloor*> floors = RunFloor::All();
    auto current = std::ranges::find(floors, m_currentTileset, &RunFloor::tileset);
    size_t start = current == floors.end() ? floors.size() - 1 : static_cast<size_t>(current - floors.begin());
    // Starts one past the current floor and ends on it: with 5 floors and start 3 it tries 4, 0,
    // 1, 2 and 3.
    for (size_t i = 1; i <= floors.size(); ++i)
        if (ValidTilesets next = floors[(start + i) % floors.size()]->tileset; IsValidTileset(next)) return next;
    return m_currentTileset;
}

// --- When it changes ---

void ChamberGunProcessor::ChangeToTileset(ValidTilesets t) {
    // Where there is none of its own it has that of the first floor.
    const int own = RunFloor::Of(t).lodgerForm;
    if (auto* target = As<Gun>(PickupObjectDatabase::GetById(own != 0 ? own : RunFloor::At(1).lodgerForm)))
        m_gun->TransformToTargetGun(target);
    // A tileset without a form is recorded as the present floor's, which IsValidTileset accepts,
    // so a held gun isn't transformed again in every frame.
    m_currentTileset = own != 0 ? t : GetFloorTileset();
}

void ChamberGunProcessor::EachFrame() {
    if (Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel()) return;
    // A gun that nobody holds goes back to the form of the first floor.
    if (!m_gun->CurrentOwner() || !IsValidTileset(m_currentTileset)) {
        ValidTilesets target = m_gun->CurrentOwner() ? GetFloorTileset() : RunFloor::At(1).tileset;
        if (target != m_currentTileset) ChangeToTileset(target);
    }
    JustActiveReloaded = false;
}

// A press that began a reload is for that alone.
void ChamberGunProcessor::HandleReloadPressed(PlayerController*, Gun* sourceGun, bool manual) {
    if (JustActiveReloaded || !manual || sourceGun->IsReloading()) return;
    ValidTilesets next = GetNextValidTileset();
    if (next != m_currentTileset) ChangeToTileset(next);
}

void ChamberGunProcessor::OrvikOnLevelWasLoaded() {
    if (RefillsOnFloorChange && m_gun && m_gun->CurrentOwner()) m_gun->StartRoutine(this, RefillOnceBuilt());
}

Routine ChamberGunProcessor::RefillOnceBuilt() {
    co_await NextFrame();
    while (Dungeon::IsGenerating) co_await NextFrame();
    // Checked again after the wait, since the gun may be gone or have lost its owner by then.
    if (RefillsOnFloorChange && m_gun && m_gun->CurrentOwner()) m_gun->GainAmmo(m_gun->AdjustedMaxAmmo());
}
