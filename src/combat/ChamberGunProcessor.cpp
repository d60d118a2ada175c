/*
 * Gives a gun a form for each floor of a run. Each frame it checks that the present form is still
 * allowed, and falls back to the floor's own if not; a manual press of reload walks on to the next
 * allowed form. Both ways end in ChangeToTileset, which transforms the gun and keeps
 * m_currentTileset in step. On a new level it can also refill the ammo, once the dungeon is built.
 */
#include "combat/ChamberGunProcessor.h"

#include "combat/Gun.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"

CLASS(ChamberGunProcessor, Component, CastleGunID, TombrelGunID, MinesGunID, HollowGunID, ForgeGunID, HellGunID,
      UndercroftGunID, AbbeyGunID, RatvrelGunID, OfficeGunID, RefillsOnFloorChange);

using enum GlobalDungeonDataValidTilesets;

// In the order of a run.
static constexpr std::array kCycle = {CASTLEVREL, SEWERVREL,    TOMBREL,    CATHEDRALVREL, MINEVREL,
                                      RATVREL,    CATACOMBVREL, OFFICEVREL, FORGEVREL,     HELLVREL};

void ChamberGunProcessor::WhenCreated() {
    m_currentTileset = CASTLEVREL;
    // The gun must sit on the same object, since the next line uses it unchecked.
    m_gun = GetComponent<Gun>();
    m_gun->OnReloadPressed.Add<&ChamberGunProcessor::HandleReloadPressed>(this);
}

// --- Which forms there are ---

GlobalDungeonDataValidTilesets ChamberGunProcessor::GetFloorTileset() {
    GameManager* game = GameManager::Instance();
    // While a level loads, or without a dungeon, the first floor stands in, so that no tileset is
    // asked for.
    return game->IsLoadingLevel() || !game->Dungeon() ? CASTLEVREL : game->GetTileSetId();
}

bool ChamberGunProcessor::IsValidTileset(ValidTilesets t) const {
    // The floor's own form needs no item, and no player as owner either.
    if (t == GetFloorTileset()) return true;
    const auto* player = As<PlayerController>(m_gun->CurrentOwner());
    if (!player) return false;
    // Five forms can be carried to other floors by a mastery token. The rest, such as SEWERVREL or
    // HELLVREL, are allowed on their own floor alone.
    switch (t) {
        case TOMBREL: return player->HasPassiveItem(GlobalItemIds::MasteryToken_Tombrel);
        case CASTLEVREL: return player->HasPassiveItem(GlobalItemIds::MasteryToken_Castle);
        case MINEVREL: return player->HasPassiveItem(GlobalItemIds::MasteryToken_Mines);
        case CATACOMBVREL: return player->HasPassiveItem(GlobalItemIds::MasteryToken_Catacombs);
        case FORGEVREL: return player->HasPassiveItem(GlobalItemIds::MasteryToken_Forge);
        default: return false;
    }
}

GlobalDungeonDataValidTilesets ChamberGunProcessor::GetNextValidTileset() const {
    // From a floor that isn't among them the walk begins at the first one.
    auto current = std::ranges::find(kCycle, m_currentTileset);
    // The last index, 9, makes the first step (9 + 1) % 10 = 0.
    size_t start = current == kCycle.end() ? kCycle.size() - 1 : static_cast<size_t>(current - kCycle.begin());
    // The walk takes ten steps and so ends at the present form itself. On MINEVREL with the castle
    // token, index 4 tries 5 to 9, then finds CASTLEVREL at 0; the next press goes from 0 to 4
    // again.
    for (size_t i = 1; i <= kCycle.size(); ++i)
        if (ValidTilesets next = kCycle[(start + i) % kCycle.size()]; IsValidTileset(next)) return next;
    return m_currentTileset;
}

// Empty for a tileset without a form, which ChangeToTileset tells apart from a real id.
std::optional<int> ChamberGunProcessor::FormOf(ValidTilesets t) const {
    switch (t) {
        case CASTLEVREL: return CastleGunID;
        case TOMBREL: return TombrelGunID;
        case MINEVREL: return MinesGunID;
        case CATACOMBVREL: return HollowGunID;
        case FORGEVREL: return ForgeGunID;
        case HELLVREL: return HellGunID;
        case SEWERVREL: return UndercroftGunID;
        case CATHEDRALVREL: return AbbeyGunID;
        case RATVREL: return RatvrelGunID;
        case OFFICEVREL: return OfficeGunID;
        default: return {};
    }
}

// --- When it changes ---

void ChamberGunProcessor::ChangeToTileset(ValidTilesets t) {
    std::optional<int> form = FormOf(t);
    if (auto* target = As<Gun>(PickupObjectDatabase::GetById(form.value_or(CastleGunID))))
        m_gun->TransformToTargetGun(target);
    // Without a form the gun takes the castle one, but the floor's tileset is noted. Were
    // CASTLEVREL noted instead, EachFrame would find it invalid without the castle token, and
    // transform the gun anew each frame.
    m_currentTileset = form ? t : GetFloorTileset();
}

void ChamberGunProcessor::EachFrame() {
    if (Dungeon::IsGenerating || GameManager::Instance()->IsLoadingLevel()) return;
    if (!m_gun->CurrentOwner() || !IsValidTileset(m_currentTileset)) {
        // A gun that nobody holds goes back to the castle form. The comparison below keeps that
        // from being repeated in later frames.
        ValidTilesets target = m_gun->CurrentOwner() ? GetFloorTileset() : CASTLEVREL;
        if (target != m_currentTileset) ChangeToTileset(target);
    }
    // The mark holds until this point of a frame, and HandleReloadPressed ignores presses while it
    // is set.
    JustActiveReloaded = false;
}

// A press that began a reload is for that alone.
void ChamberGunProcessor::HandleReloadPressed(PlayerController*, Gun* sourceGun, bool manual) {
    if (JustActiveReloaded || !manual || sourceGun->IsReloading()) return;
    ValidTilesets next = GetNextValidTileset();
    // If no other form is allowed, the walk has come back to the present one and nothing changes.
    if (next != m_currentTileset) ChangeToTileset(next);
}

void ChamberGunProcessor::OrvikOnLevelWasLoaded() {
    if (RefillsOnFloorChange && m_gun && m_gun->CurrentOwner()) m_gun->StartRoutine(this, RefillOnceBuilt());
}

Routine ChamberGunProcessor::RefillOnceBuilt() {
    // Waits one frame before the first look at IsGenerating, then until the building is over.
    co_await NextFrame();
    while (Dungeon::IsGenerating) co_await NextFrame();
    // Asked again because frames have passed since the routine was started, and the gun may have
    // lost its owner meanwhile.
    if (RefillsOnFloorChange && m_gun && m_gun->CurrentOwner()) m_gun->GainAmmo(m_gun->AdjustedMaxAmmo());
}
