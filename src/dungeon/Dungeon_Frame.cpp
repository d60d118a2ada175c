/*
 * Does the floor's work of each frame: it starts the music, lets bullet deletion recover and keeps
 * effects rising from pits and channels. EachFrame starts the two effect routines, which then run
 * by themselves, once a frame, for as long as m_ambientVFXProcessingActive is set. Both hand a
 * function to ForEachVisibleCell, which calls it for the cells in view. Their timers are kept in
 * the cells' visual data, so a cell out of view stands still and goes on later where it stopped.
 */
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/math/Mathf.h"
#include "run/DungeonFloorMusicController.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/RunFloor.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/effects/GlobalSparksDoer.h"

static GameManager& Game() { return *GameManager::Instance(); }

static bool HasFullShaders() {
    using Quality = GameOptions::GenericHighMedLowOption;
    Quality quality = GameManager::Options()->m_shaderQuality;
    return quality == Quality::MEDIUM || quality == Quality::HIGH;
}

void Dungeon::EachFrame() {
    // The routines set this flag themselves, which keeps later frames from starting them again.
    // The one for channels is started only if some room material has a use for it.
    if (!m_ambientVFXProcessingActive) {
        StartRoutine(HandleAmbientPitVFX());
        if (std::ranges::any_of(roomMaterialDefinitions, [](const DungeonMaterial* material) {
                return material && material->UseChannelAmbientVFX;
            }))
            StartRoutine(HandleAmbientChannelVFX());
    }
    StartMusic();
    RecoverBulletDeletion();
}

void Dungeon::StartMusic() {
    // Nothing starts while time stands still; the next frames try again.
    if (m_musicIsPlaying || Time::TimeScale() <= 0) return;
    // With the main menu open in the hub the music only counts as playing, and the controller
    // isn't touched. In the hub without the menu neither branch applies, so the question comes up
    // again each frame.
    if (Foyer::DoMainMenu() && Scenes::Active()->Name() == GameManager::kHub) {
        m_musicIsPlaying = true;
    } else if (Game().CurrentLevelOverrideState() != GameManagerLevelOverrideState::FOYER) {
        m_musicIsPlaying = true;
        if (DungeonFloorMusicController* music = Game().DungeonMusicController()) music->ResetForNewFloor(this);
    }
}

// Explosions that had used it up wait until it is whole again.
void Dungeon::RecoverBulletDeletion() {
    constexpr float kRecoveryTime = 3;
    float& multiplier = ExplosionBulletDeletionMultiplier;
    if (multiplier < 1) {
        // Only a multiplier that was used up entirely sets the flag. From 0 it takes three seconds
        // to reach 1, from 0.4 it takes 1.8, and the flag falls once 1 is reached.
        if (multiplier <= 0) IsExplosionBulletDeletionRecovering = true;
        multiplier = Mathf::Clamp01(multiplier + OrvikTime::DeltaTime() / kRecoveryTime);
    }
    if (multiplier >= 1) IsExplosionBulletDeletionRecovering = false;
}

float Dungeon::TargetAmbientIntensity() const {
    constexpr float kWithoutShaders = 1.15f;
    bool isHub = Game().CurrentLevelOverrideState() == GameManagerLevelOverrideState::FOYER;
    return isHub || HasFullShaders() ? 1 : kWithoutShaders;
}

// --- What rises from pits and channels ---

void Dungeon::ForEachVisibleCell(const std::function<void(CellData&)>& action) const {
    // The margin keeps looks at nearby cells inside the map. With a height of 100 the last row
    // visited is 96, so y + kMargin is 99 at most. If the view lies outside these bounds, the
    // loops don't run at all.
    constexpr int kMargin = 3;
    const CameraController* camera = Game().MainCameraController();
    if (!HasFullShaders() || Game().IsLoadingLevel() || !camera || !data) return;
    IntVector2 margin(kMargin, kMargin), size(data->Width(), data->Height());
    IntVector2 first = IntVector2::Max(ToIntVector2(camera->MinVisiblePoint()), margin);
    IntVector2 last = IntVector2::Min(ToIntVector2(camera->MaxVisiblePoint(), VectorConversions::Ceil),
                                      size - margin - IntVector2::One());
    for (int x = first.x; x <= last.x; ++x)
        for (int y = first.y; y <= last.y; ++y) {
            // Cells lie scattered in memory, which had better be asked early.
            __builtin_prefetch(data->cellData[x][y + kMargin].Identity());
            if (const Ref<CellData>& cell = data->cellData[x][y]; cell.Identity()) action(*cell);
        }
}

static void SpawnAmbientEffect(const std::vector<Ref<GameObject>>& effects, IntVector2 cell) {
    GameObject* original = OrvikUtility::RandomElement(effects);
    if (!original) return;
    // The original's own position serves as an offset from the cell. With none, and 0.5 drawn
    // twice, cell (10, 20) gets its effect at (10.5, 20.5, 22.5).
    Vector3 offset = original->transform()->Position();
    float x = cell.x + offset.x + Random::Range(0.25f, 0.75f), y = cell.y + offset.y + Random::Range(0.25f, 0.75f);
    SpawnManager::SpawnVFX(original, {x, y, y + offset.z + 2});
}

// True when the time has come; then it begins anew.
static bool CountDown(CellVisualData& visual, float minCooldown, float maxCooldown) {
    // The call that brings the cooldown to zero or below still answers false; the next one answers
    // true and draws a new time. Pits and channels share this one field.
    if (visual.PitVFXCooldown > 0) {
        visual.PitVFXCooldown -= OrvikTime::DeltaTime();
        return false;
    }
    visual.PitVFXCooldown = Random::Range(minCooldown, maxCooldown);
    return true;
}

void Dungeon::EmitPitParticle(CellData& cell) const {
    using SparksType = GlobalSparksDoer::SparksType;
    constexpr float kEmberLifetime = 0.375f;
    cell.cellVisualData.PitParticleCooldown -= OrvikTime::DeltaTime();
    if (cell.cellVisualData.PitParticleCooldown > 0) return;
    Vector2 place = cell.position.ToVector2() + Vector2(Random::Value(), Random::Value());
    // The new wait is drawn even if nothing is emitted below, as in a boss room without lava.
    // Where a floor has lava, embers take the place of smoke.
    cell.cellVisualData.PitParticleCooldown = Random::Range(0.35f, 0.95f);
    if (RunFloor::Current().Has(FloorTrait::Lava))
        GlobalSparksDoer::DoSingleParticle(ToVector3ZisY(place), {}, {}, kEmberLifetime, {},
                                           SparksType::EMBERS_SWIRLING);
    else if (cell.parentRoom && cell.parentRoom->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS)
        GlobalSparksDoer::DoSingleParticle(ToVector3ZisY(place), {0, 1, 0}, {}, {}, {},
                                           SparksType::BLACK_PHANTOM_SMOKE);
}

Routine Dungeon::HandleAmbientPitVFX() {
    m_ambientVFXProcessingActive = true;
    const RunFloor& floor = RunFloor::Current();
    const bool isSmoking = floor.Has(FloorTrait::SmokingPits), hasLava = floor.Has(FloorTrait::Lava);
    // It captures by reference what the routine holds, which lives on between frames as long as
    // the routine does.
    auto process = [&](CellData& cell) {
        if (cell.type != CellType::PIT) return;
        auto isPit = [&](int height) { return data->isPit(cell.position.x, cell.position.y + height); };
        CellVisualData& visual = cell.cellVisualData;
        // In a pit column from y 10 to 13 the rows 10 to 12 pass, or 10 and 11 on a smoking floor.
        // The effects further down also need a pit below, which rules out row 10.
        if (cell.fallingPrevented || visual.precludeAllTileDrawing || !isPit(1) ||
            !data->GetCellSafe(cell.position + IntVector2::Down()) || (isSmoking && !isPit(2)))
            return;
        if (visual.roomVisualTypeIndex < 0 || visual.roomVisualTypeIndex >= std::ssize(roomMaterialDefinitions)) return;
        const DungeonMaterial* material = roomMaterialDefinitions[visual.roomVisualTypeIndex];
        if (!material) return;
        // On its first visit a cell draws its own waits, so that the cells of a pit don't all go
        // off together. A maximum cooldown of 10 gives a first wait between 1 and 5 seconds.
        if (!std::exchange(visual.HasTriggeredPitVFX, true)) {
            visual.PitVFXCooldown = Random::Range(1.0f, material->PitVFXMaxCooldown * 0.5f);
            visual.PitParticleCooldown = Random::Value();
        }
        if (isSmoking || (hasLava && material->usesFacewallGrids)) EmitPitParticle(cell);
        if (!material->UsePitAmbientVFX || material->AmbientPitVFX.empty() || !isPit(-1)) return;
        // The material's chance is halved: 0.5 there means that one finished countdown in four
        // spawns something.
        if (CountDown(visual, material->PitVFXMinCooldown, material->PitVFXMaxCooldown) &&
            Random::Value() < material->ChanceToSpawnPitVFXOnCooldown * 0.5f)
            SpawnAmbientEffect(material->AmbientPitVFX, cell.position);
    };
    while (m_ambientVFXProcessingActive) {
        ForEachVisibleCell(process);
        co_await NextFrame();
    }
}

static bool IsChannelLike(const CellData* cell) { return cell && (cell->cellVisualData.IsChannel || cell->doesDamage); }

bool Dungeon::IsCentralChannel(const CellData& cell) const {
    // All four direct neighbours must be channel or harmful cells, so the edge of a channel stays
    // without effects. The cell itself is tested by the caller.
    return std::ranges::all_of(IntVector2::Cardinals(),
                               [&](IntVector2 step) { return IsChannelLike((*data)[cell.position + step]); });
}

Routine Dungeon::HandleAmbientChannelVFX() {
    constexpr float kChance = 0.25f;
    m_ambientVFXProcessingActive = true;
    auto process = [&](CellData& cell) {
        CellVisualData& visual = cell.cellVisualData;
        if (!IsChannelLike(&cell) || visual.precludeAllTileDrawing || !IsCentralChannel(cell)) return;
        if (visual.roomVisualTypeIndex < 0 || visual.roomVisualTypeIndex >= std::ssize(roomMaterialDefinitions)) return;
        const DungeonMaterial* material = roomMaterialDefinitions[visual.roomVisualTypeIndex];
        if (!material || !material->UseChannelAmbientVFX || material->AmbientChannelVFX.empty()) return;
        if (CountDown(visual, material->ChannelVFXMinCooldown, material->ChannelVFXMaxCooldown) &&
            Random::Value() < kChance)
            SpawnAmbientEffect(material->AmbientChannelVFX, cell.position);
    };
    while (m_ambientVFXProcessingActive) {
        ForEachVisibleCell(process);
        co_await NextFrame();
    }
}
