/*
 * Hides a pit under a cover of floor, and opens it to rooms dug below. The inner cells are pits
 * that hold whoever walks on them. Goop and steps raise single texels of the mask
 * m_blendTexColors, while explosions and blanks raise RevealPercentage, the least that every texel
 * counts for. EachFrameLate starts the full reveal when the mean is high enough, then releases the
 * lock, and calls Open once that is unlocked. Open digs the rooms, points the cells at them and,
 * after a moment, lets the cells drop people.
 */
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/SecretRoomUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "items/ItemState.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "world/InteractableLock.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(RedudizaruzIvuMinesHiddenTrapdoor, DungeonPlaceableBehaviour, TargetMinecartRoom, FirstSecretRoom,
      SecondSecretRoom, OverridePitGrid, BlendMaterial, LockBlendMaterial, Lock, StoneFloorTex, DirtFloorTex,
      ExplosionReactDistance, FlightCollider, RevealPercentage, MinimapIcon);

STATE(RedudizaruzIvuMinesHiddenTrapdoor, RevealPercentage, WoodenChestsBefore);

static constexpr float kTexelsPerUnit = 16;
static constexpr const char* kDustUp = "VFX_RatDoor_DustUp";

static GameManager& Game() { return *GameManager::Instance(); }

// --- Its place ---

void RedudizaruzIvuMinesHiddenTrapdoor::ForInnerCells(
    const std::function<void(CellData& cell, IntVector2 place)>& doThis) const {
    // The outer ring is left out: a placeable of 4 by 4 yields the places 1 and 2 in each
    // direction, four cells in all. Places without a cell are skipped.
    const IntVector2 corner = IntXY(transform()->Position());
    for (int x = 1; x < placeableWidth - 1; ++x)
        for (int y = 1; y < placeableHeight - 1; ++y)
            if (CellData* cell = Game().Dungeon()->data->GetCellSafe(corner + IntVector2(x, y))) doThis(*cell, {x, y});
}

void RedudizaruzIvuMinesHiddenTrapdoor::ConfigureOnPlacement(RoomHandler*) {
    ForInnerCells([this](CellData& cell, IntVector2 place) {
        CellVisualData& visual = cell.cellVisualData;
        // With two inner cells each way, every one is a corner of the pit, so comparing with 1 is
        // enough: (1, 1) takes the bottom left tiles, (2, 1) the bottom right ones.
        if (const TileIndexGrid* tiles = OverridePitGrid)
            visual.pitOverrideIndex =
                (place.x == 1 ? (place.y == 1 ? tiles->bottomLeftIndices : tiles->topLeftIndices)
                              : (place.y == 1 ? tiles->bottomRightIndices : tiles->topRightIndices))
                    .GetIndexByWeight();
        cell.forceAllowGoop = true;
        cell.type = CellType::PIT;
        // The pit has to bear people while it is hidden. HandleFlaggingCells takes this back after
        // the opening.
        cell.fallingPrevented = true;
        visual.containsWallSpaceStamp = visual.containsObjectSpaceStamp = true;
        visual.hasStampedPath = true;  // no shadow may betray it
    });
}

void RedudizaruzIvuMinesHiddenTrapdoor::WhenStarted() {
    const RoomHandler* room = GetAbsoluteParentRoom();
    m_blendTexColors.assign(kTexels * kTexels, 0.0f);
    m_blendTex = New<Texture>(kTexels, kTexels, Color32{0, 0, 0, 255});
    const Vector3 place = transform()->Position();
    // Both materials share the one mask texture, so a single upload in UploadMask serves the floor
    // and the lock.
    for (Material* material : {BlendMaterial.Get(), LockBlendMaterial.Get()}) {
        if (!material) continue;
        material->SetTexture("_BlendTex", m_blendTex);
        material->SetVector("_BaseWorldPosition", {place.x, place.y, place.z, 0});
        material->SetTexture("_SubTex", room && room->RoomVisualSubtype == 1 ? DirtFloorTex : StoneFloorTex);
    }
    // The value doesn't change here, but the call hands it to the materials as _BlendMin.
    SetRevealPercentage(RevealPercentage);
    StaticReferenceManager::AllRatTrapdoors.emplace_back(this);
    StartRoutine(WaitForFloor());
}

Routine RedudizaruzIvuMinesHiddenTrapdoor::WaitForFloor() {
    constexpr int kRats = 3;
    while (Dungeon::IsGenerating) co_await NextFrame();
    if (FlightCollider)
        FlightCollider->OnTriggerCollision.Add<&RedudizaruzIvuMinesHiddenTrapdoor::HandleFlightCollider>(this);
    const std::string& rat = Game().Dungeon()->NormalRatGUID;
    RoomHandler* room = GetAbsoluteParentRoom();
    // Without a known enemy or a room no rats are added; the handler for flying players is in
    // place by then.
    if (rat.empty() || !room) co_return;
    for (int i = 0; i < kRats; ++i) room->AddSpecificEnemyToRoomProcedurally(rat, false, {});
}

// Somebody may have been taken away from it.
void RedudizaruzIvuMinesHiddenTrapdoor::WhenDisabled() {
    // Game() dereferences the instance, which may already be gone when this is called.
    if (GameManager::HasInstance()) ClearPlayerDustups();
}

void RedudizaruzIvuMinesHiddenTrapdoor::WhenDestroyed() {
    std::erase(StaticReferenceManager::AllRatTrapdoors, this);
    DungeonPlaceableBehaviour::WhenDestroyed();
}

// --- What uncovers it ---

void RedudizaruzIvuMinesHiddenTrapdoor::EachFrameLate() {
    constexpr float kEnough = 0.33f;
    // The phases follow one another. Below 1 the cover is worked on; at 1 a suppressed lock is
    // released, in a frame of its own; in later frames an unlocked lock opens the pit.
    if (RevealPercentage < 1) {
        UpdateGoopedCells();
        UpdatePlayerPositions();
        if (!m_revealing && CalcAvgRevealedness() > kEnough) Reveal(true);
        // The flag is cleared as it is read, so the mask is uploaded once a frame at most, however
        // many spots and steps have changed it.
        if (std::exchange(m_blendTexDirty, false)) UploadMask();
    } else if (Lock && Lock->Suppress) {
        Lock->Suppress = false;
        if (MinimapIcon && FloorMap::HasInstance())
            FloorMap::Instance()->RegisterRoomIcon(GetAbsoluteParentRoom(), MinimapIcon);
    } else if (!m_hasCreatedRoom && Lock && !Lock->IsLocked) {
        Open(true);
    }
}

void RedudizaruzIvuMinesHiddenTrapdoor::UpdateGoopedCells() {
    constexpr int kSpots = 16, kTexelsPerSpot = kTexels / kSpots;
    const Vector2 corner = transform()->Position();
    for (int x = 0; x < kSpots; ++x) {
        for (int y = 0; y < kSpots; ++y) {
            const float grid = DeadlyDeadlyGoopManager::GOOP_GRID_SIZE;
            // The 16 by 16 spots lie a quarter of a unit apart and span 4 units each way. The
            // division turns a place in the world into an index of the goop grid.
            const Vector2 spot = (corner + Vector2(x, y) * 0.25f) / grid;
            const IntVector2 goop(Mathf::FloorToInt(spot.x), Mathf::FloorToInt(spot.y));
            // A goop position counts once. Its texels stay uncovered even if the goop disappears
            // later.
            if (m_goopedSpots.Contains(goop) || !DeadlyDeadlyGoopManager::allGoopPositionMap.Contains(goop)) continue;
            m_goopedSpots.Add(goop);
            // The texels are stored row by row. Spot (2, 1) starts in row kTexelsPerSpot, at
            // column 2 * kTexelsPerSpot, and each pass fills its part of one row.
            for (int row = 0; row < kTexelsPerSpot; ++row)
                std::fill_n(m_blendTexColors.begin() + (y * kTexelsPerSpot + row) * kTexels + x * kTexelsPerSpot,
                            kTexelsPerSpot, 1.0f);
            m_blendTexDirty = true;
        }
    }
}

static bool HasDustUp(const PlayerController& player) {
    // The effect is recognized by its name, so that one from elsewhere isn't removed when a player
    // is off the trapdoor.
    return player.OverrideDustUp && player.OverrideDustUp->Name().starts_with(kDustUp);
}

bool RedudizaruzIvuMinesHiddenTrapdoor::IsWalkedOnBy(const PlayerController& player) const {
    const Vector2 place = XY(player.SpriteBottomCenter() - transform()->Position());
    const float size = kTexels / kTexelsPerUnit;
    // Flying players uncover the floor too; ghosts and those who are neither grounded nor flying
    // don't.
    return place.x > 0 && place.y > 0 && place.x < size && place.y < size &&
           (player.IsGrounded() || player.IsFlying()) && !player.IsGhost;
}

void RedudizaruzIvuMinesHiddenTrapdoor::UpdatePlayerPositions() {
    constexpr int kRadius = 10;
    constexpr float kSpeed = 2;
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player) continue;
        if (!IsWalkedOnBy(*player)) {
            if (HasDustUp(*player)) player->OverrideDustUp = nullptr;
            continue;
        }
        player->OverrideDustUp = OrvikResources::Load(std::string("Global VFX/") + kDustUp);
        // Somebody who stands still keeps the dust effect but uncovers nothing. The speed itself
        // doesn't matter, only that there is one.
        if (player->specRigidbody()->Velocity.Magnitude() <= 0) continue;
        const Vector2 place = XY(player->SpriteBottomCenter() - transform()->Position()) * kTexelsPerUnit;
        // At the centre a texel gains 2 per second, so half a second of walking on the spot
        // uncovers it completely.
        SoftUpdateRadius({Mathf::FloorToInt(place.x), Mathf::FloorToInt(place.y)}, kRadius, kSpeed * Time::DeltaTime());
    }
}

// The outermost texels below and to the left stay covered.
bool RedudizaruzIvuMinesHiddenTrapdoor::SoftUpdateRadius(IntVector2 pxCenter, int radius, float amount) {
    bool hasChanged = false;
    for (int x = std::max(1, pxCenter.x - radius); x < std::min(kTexels, pxCenter.x + radius); ++x) {
        for (int y = std::max(1, pxCenter.y - radius); y < std::min(kTexels, pxCenter.y + radius); ++y) {
            const float distance = Vector2::Distance(pxCenter.ToVector2(), Vector2(x, y));
            float& texel = m_blendTexColors[x + kTexels * y];
            const float old = texel;
            // The gain falls off with the distance: with a radius of 10, a texel 5 away gets half
            // the amount and one 10 away nothing, which makes the mark round although the loops
            // cover a square. A texel that is already at 1 doesn't change and so causes no upload.
            texel = Mathf::Clamp01(texel + Mathf::Clamp01((radius - distance) / radius) * amount);
            hasChanged |= texel != old;
        }
    }
    m_blendTexDirty |= hasChanged;
    return hasChanged;
}

float RedudizaruzIvuMinesHiddenTrapdoor::CalcAvgRevealedness() const {
    float sum = 0;
    // RevealPercentage is the floor for each texel. If it is 0.3 and a tenth of the texels are at
    // 1, the mean is 0.1 + 0.27 = 0.37, which is over the 0.33 that EachFrameLate asks for.
    for (float texel : m_blendTexColors) sum += std::max(texel, RevealPercentage);
    return sum / (kTexels * kTexels);
}

void RedudizaruzIvuMinesHiddenTrapdoor::UploadMask() {
    std::vector<Color32> pixels;
    pixels.reserve(m_blendTexColors.size());
    // Only the red channel carries the mask. The texels stay between 0 and 1, so the product fits
    // a byte; 0.5 becomes 127.
    for (float texel : m_blendTexColors) pixels.push_back({static_cast<uint8_t>(texel * 255), 0, 0, 255});
    m_blendTex->SetPixels(pixels);
}

void RedudizaruzIvuMinesHiddenTrapdoor::SetRevealPercentage(float value) {
    RevealPercentage = value;
    // From 1 on EachFrameLate no longer calls UpdatePlayerPositions, so nobody else would take the
    // dust effect from those who stand here.
    if (RevealPercentage >= 1) ClearPlayerDustups();
    for (Material* material : {BlendMaterial.Get(), LockBlendMaterial.Get()})
        if (material) material->SetFloat("_BlendMin", RevealPercentage);
}

void RedudizaruzIvuMinesHiddenTrapdoor::ClearPlayerDustups() {
    for (PlayerController* player : Game().AllPlayers())
        if (player && HasDustUp(*player)) player->OverrideDustUp = nullptr;
}

// Neither of these is enough by itself.
static float RevealedBy(float revealed, float step) {
    constexpr float kMost = 0.3f;
    // Explosions lead from 0 to 0.125, 0.25 and then 0.3, a blank from 0 to 0.3 at once. The outer
    // max keeps a value that is already higher, such as 0.7 during the reveal, from falling back.
    return std::max(revealed, std::min(kMost, revealed + step));
}

void RedudizaruzIvuMinesHiddenTrapdoor::OnNearbyExplosion(Vector3 center) {
    const Vector2 middle = XY(transform()->Position()) + Vector2(2, 2);
    if (Vector2::Distance(middle, center) < ExplosionReactDistance)
        SetRevealPercentage(RevealedBy(RevealPercentage, 0.125f));
}

void RedudizaruzIvuMinesHiddenTrapdoor::OnBlank() {
    const PlayerController* player = Game().BestActivePlayer();
    if (player && player->CurrentRoom() == GetAbsoluteParentRoom())
        SetRevealPercentage(RevealedBy(RevealPercentage, 0.5f));
}

// The room may fall asleep meanwhile.
void RedudizaruzIvuMinesHiddenTrapdoor::Reveal(bool needSync) {
    Game().Dungeon()->StartRoutine(this, GraduallyReveal(needSync));
}

Routine RedudizaruzIvuMinesHiddenTrapdoor::GraduallyReveal(bool needSync) {
    const Ref self = this;
    // The flag stays set, so a second call ends here, and TellReveal isn't repeated.
    if (std::exchange(m_revealing, true)) co_return;
    if (needSync) TellReveal();
    // The value grows by 1 per second, so from 0.3 it takes 0.7 seconds. The dungeon runs this
    // routine, which can therefore outlive the trapdoor; self is tested before the members are
    // used.
    while (self && RevealPercentage < 1) {
        SetRevealPercentage(Mathf::Clamp01(RevealPercentage + Time::DeltaTime()));
        co_await NextFrame();
    }
}

// The value is set to itself because the call also updates the materials and, when all is
// revealed, removes the dust effects.
void RedudizaruzIvuMinesHiddenTrapdoor::GoOnAsRemembered() { SetRevealPercentage(RevealPercentage); }

// --- The way down ---

void RedudizaruzIvuMinesHiddenTrapdoor::Open(bool needSync) {
    if (m_hasCreatedRoom) return;
    if (needSync) TellOpen();
    CreateRoom();
}

void RedudizaruzIvuMinesHiddenTrapdoor::CreateRoom() {
    if (!m_hasCreatedRoom) DigRooms();
    // If no room was made, the cells go on holding people, since there is nowhere to fall to.
    if (!m_createdRoom) return;
    AssignPitfallRoom(m_createdRoom);
    spriteAnimator()->Play(spriteAnimator()->DefaultClip());
    Game().Dungeon()->StartRoutine(this, HandleFlaggingCells());
}

void RedudizaruzIvuMinesHiddenTrapdoor::DigRooms() {
    m_hasCreatedRoom = true;
    const ChanceOfPlace chance("below the trapdoor", ChanceOnline::Shared);  // the same ones when a saved run goes on
    PrototypeDungeonRoom* const rooms[] = {TargetMinecartRoom, FirstSecretRoom, SecondSecretRoom};
    const IntVector2 places[] = {{0, 0}, {73, 17}, {73, 36}};
    int& chests = StaticReferenceManager::DChestsSpawnedInTotal;
    const int now = chests;
    // The count of chests is put back for the digging to what it was the first time, so that a
    // saved run gets the same rooms. If it was 3 then and is 5 now, it is 3 while the rooms are
    // made and 5 again afterwards. The first time, with a negative WoodenChestsBefore, the count
    // is noted, and whatever the digging adds to it stays.
    const bool isDugAgain = WoodenChestsBefore >= 0;
    if (!isDugAgain) WoodenChestsBefore = now;
    chests = WoodenChestsBefore;
    const std::vector<RoomHandler*> made = Game().Dungeon()->AddRuntimeRoomCluster(
        rooms, places, [this](RoomHandler* room) { ActuallyMakeAllTheFacewallsLookTheSameInTheRightSpots(room); },
        DungeonDataLightGenerationStyle::RAT_HALLWAY);
    if (isDugAgain) chests = now;
    for (RoomHandler* room : made) room->PreventMinimapUpdates = true;
    // The fall leads to the first room made, so TargetMinecartRoom has to stay at the front of the
    // list above.
    if (!made.empty()) m_createdRoom = made.front();
}

bool RedudizaruzIvuMinesHiddenTrapdoor::LeadsTo(const RoomHandler& room) {
    const auto* trapdoor = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
    return trapdoor && trapdoor->TargetMinecartRoom &&
           room.area->PrototypeRoomName == trapdoor->TargetMinecartRoom->Name();
}

void RedudizaruzIvuMinesHiddenTrapdoor::AssignPitfallRoom(RoomHandler* target) {
    const IntVector2 corner = IntXY(transform()->Position());
    for (int x = 0; x < placeableWidth; ++x) {
        // Unlike ForInnerCells this includes the outer ring and two rows below the corner: 24
        // cells for a placeable of 4 by 4. All of them get the target before any cell lets go.
        for (int y = -2; y < placeableHeight; ++y) {
            CellData* cell = Game().Dungeon()->data->GetCellSafe(corner + IntVector2(x, y));
            if (!cell) continue;
            cell->targetPitfallRoom = target;
            cell->forceAllowGoop = false;
        }
    }
}

Routine RedudizaruzIvuMinesHiddenTrapdoor::HandleFlaggingCells() {
    const Ref self = this;
    // The goop goes at once, but the cells hold for another 0.4 seconds while the opening
    // animation starts. The trapdoor may be gone after the wait, hence self.
    ForInnerCells([](CellData& cell, IntVector2) { DeadlyDeadlyGoopManager::ForceClearGoopsInCell(cell.position); });
    co_await Seconds(0.4f);
    if (self) ForInnerCells([](CellData& cell, IntVector2) { cell.fallingPrevented = false; });
}

void RedudizaruzIvuMinesHiddenTrapdoor::ActuallyMakeAllTheFacewallsLookTheSameInTheRightSpots(
    RoomHandler* target) const {
    using enum TilesetIndexMetadataTilesetFlagType;
    const CellArea& area = *target->area;
    // This is called for the rooms of the whole cluster, but only the one people fall into is
    // changed.
    if (area.prototypeRoom() != TargetMinecartRoom) return;
    for (int x = 0; x < area.dimensions.x; ++x) {
        // The two extra rows reach the face walls above the room's own area.
        for (int y = 0; y < area.dimensions.y + 2; ++y) {
            CellData* cell = Game().Dungeon()->data->GetCellSafe(area.basePosition + IntVector2(x, y));
            if (!cell || !cell->IsAnyFaceWall()) continue;
            cell->cellVisualData.faceWallOverrideIndex = SecretRoomUtility::GetIndexFromTupleArray(
                cell,
                SecretRoomUtility::metadataLookupTableRef[cell->IsLowerFaceWall() ? FACEWALL_LOWER : FACEWALL_UPPER],
                cell->cellVisualData.roomVisualTypeIndex, 0);
        }
    }
}

// Who flies over the hole falls, too, in the end.
void RedudizaruzIvuMinesHiddenTrapdoor::HandleFlightCollider(SpeculativeRigidbody* body, SpeculativeRigidbody*,
                                                             CollisionData*) {
    constexpr float kPatience = 1;
    // As long as the lock holds or the rooms haven't been dug, hovering doesn't count.
    if (Game().IsLoadingLevel() || !Lock || Lock->IsLocked || !m_hasCreatedRoom) return;
    auto* player = body->GetComponent<PlayerController>();
    if (!player || player->IsGhost || !player->IsFlying()) return;
    // The time adds up over separate visits, because leaving doesn't reset it: two passes of 0.6
    // seconds bring the fall. After that it starts again from zero.
    m_timeHovering += OrvikTime::DeltaTime();
    if (m_timeHovering <= kPatience) return;
    m_timeHovering = 0;
    player->ForceFall();
}
