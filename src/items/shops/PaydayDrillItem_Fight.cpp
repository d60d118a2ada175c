/*
 * Carries out the fight for a chest. BeginFight picks the place: beside the chest for a client
 * online, a growing copy of the room for a treasure room, or else a separate room made from a
 * prefab. Each routine withdraws the chest from its room, places the drill, goes through the waves
 * and opens the chest unless the fight was given up. The two that move the chest then wait for the
 * players and bring everything home. Since players can die or leave during a wait, IsGivenUp is
 * asked again after the waves and after the gathering.
 */
#include "actors/AIActor.h"
#include "ai/Pathfinder.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/ExtraFight.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Random.h"
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "items/shops/PaydayDrillItem.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/carts/PathBlocker.h"
#include "world/debris/DebrisObject.h"

namespace {
constexpr float kGrowth = 5.5f, kGrowthSpeed = 9;  // in cells on each side, and a second
// FindBorder looks this many cells beyond the room's area, so the floor can't spread further
// however many steps are taken. The pathfinder's region grows by the same: an area of 20 by 12
// cells becomes 30 by 22.
constexpr int kMargin = 5;
// Input has to be given back under the same key with which it was taken.
constexpr const char* kShrinkage = "shrinkage";

void Post(const char* event) { Audio::Post(event, GameManager::Instance()->gameObject()); }

// A partner online has no such room, and plays on elsewhere.
PlayerController* Hero() { return LeadingPlayer(); }

template <class Call>
void ForEachPlayer(Call call) {
    for (PlayerController* player : PlayersHere()) call(player);
}

void ShowFlash() { Pixelator::Instance()->FadeToColor(0.25f, Color::White(), true, 0.125f); }

void WarpPlayers(PlayerController* hero, Vector2 place) {
    hero->WarpToPoint(place);
    if (GameManager::IsLocalCoop())
        if (PlayerController* other = GameManager::Instance()->GetOtherPlayer(hero))
            other->ReuniteWithOtherPlayer(hero);
}

void WarpFollowers() {
    ForEachPlayer([](PlayerController* player) {
        player->WarpFollowersToPlayer();
        player->WarpCompanionsToPlayer();
    });
}

// Only an object that hangs directly under the old room's parent changes to the new one; others
// keep theirs. The body and the depth are renewed because the position was set directly.
void SettleAt(GameObject* object, Vector3 place, const RoomHandler* from, const RoomHandler* to) {
    object->transform()->SetPosition(place);
    if (object->transform()->Parent() == from->hierarchyParent) object->transform()->SetParent(to->hierarchyParent);
    if (auto* body = object->GetComponent<SpeculativeRigidbody>()) body->Reinitialize();
    if (auto* picture = object->GetComponent<spkBaseSprite>()) picture->UpdateZDepth();
}

void MoveObjectBetweenRooms(GameObject* object, const RoomHandler* from, const RoomHandler* to) {
    // The object keeps its offset within the room: from a base of (10, 10) to one of (50, 30), a
    // thing at (14, 12) goes to (54, 32). This fits only rooms of the same layout, such as a room
    // and its copy.
    Vector2 way = (to->area->basePosition - from->area->basePosition).ToVector2();
    SettleAt(object, Vector2(object->transform()->Position()) + way, from, to);
}

// What stands around a chest in a treasure room, and goes with it.
std::vector<Ref<GameObject>> FindDecoration(const RoomHandler* room) {
    std::vector<Ref<GameObject>> found;
    for (const char* name : {"Tombrel_Treasure_Dais(Clone)", "GodRay_Placeable(Clone)"})
        if (Transform* thing = room->hierarchyParent->Find(name)) found.emplace_back(thing->gameObject());
    return found;
}

// Out of the room's list, the chest can't be used through it during the fight. Each routine has to
// register it again at its end, given up or not.
void PrepareChest(Chest* chest, RoomHandler* room) {
    if (chest->majorBreakable()) chest->majorBreakable()->TemporarilyInvulnerable = true;
    room->DeregisterInteractable(chest);
}

// Its reward is the chest, for which it is fought until both come home.
void PrepareFight(RoomHandler* room) { room->CompletelyPreventLeaving = room->PreventStandardRoomReward = true; }

// Somebody died there, and lives on elsewhere, or was fetched by a partner. Nothing leads back.
bool IsGivenUp(const RoomHandler* room) {
    // With no players here at all, none_of is true and the fight counts as given up too.
    return room->visibility() == RoomHandler::VisibilityStatus::REOBSCURED ||
           std::ranges::none_of(PlayersHere(),
                                [room](const PlayerController* player) { return player->CurrentRoom() == room; });
}

// Ends the drilling without opening the chest. The drill may be gone already, as this also runs
// after FinishDrilling.
void EndDrilling(GameObject* drill, Chest* chest) {
    if (drill) drill->Destroy();
    if (chest->majorBreakable()) chest->majorBreakable()->TemporarilyInvulnerable = false;
}

// What was dropped or left for later.
std::vector<Ref<GameObject>> FindPickups(const RoomHandler* room) {
    std::vector<Ref<GameObject>> found;
    for (const Ref<DebrisObject>& debris : StaticReferenceManager::AllDebris)
        if (debris && room->ContainsPosition(IntXY(debris->transform()->Position())) &&
            debris->gameObject()->GetComponentInChildren<PickupObject>(true))
            found.emplace_back(debris->gameObject());
    return found;
}

void BringPickups(const std::vector<Ref<GameObject>>& pickups, Vector2 place, RoomHandler* from, RoomHandler* to) {
    constexpr float kDistance = 0.75f;
    for (size_t i = 0; i < pickups.size(); ++i) {
        if (!pickups[i]) continue;
        // Spreads the pickups in a ring around the place: four of them lie at 0, 90, 180 and 270
        // degrees. One that vanished meanwhile leaves its gap, since the size still counts it.
        const float angle = 360 * static_cast<float>(i) / static_cast<float>(pickups.size());
        SettleAt(pickups[i], place + OrvikMathCollege::DegreesToVector(angle, kDistance), from, to);
        for (IPlayerInteractable* part : GetInterfacesInChildren<IPlayerInteractable>(pickups[i])) {
            // Only what the old room had registered is handed over, so that players can use it in
            // the new one.
            if (!from->IsRegistered(part)) continue;
            from->DeregisterInteractable(part);
            to->RegisterInteractable(part);
        }
    }
}

void AddWave(RoomHandler& room, int count) {
    for (int i = 0; i < count; ++i)
        room.AddSpecificEnemyToRoomProcedurally(
            GameManager::Instance()->Dungeon()->GetWeightedProceduralEnemy().enemyGuid, true, {});
}

// What a guest's drill calls the host sends, to the room in which it drills.
const PlayerEvent<int> s_guestsWave("PaydayDrillItem.Wave", [](PlayerController* guest, int told) {
    constexpr int kMost = 10;
    RoomHandler* room = GameNetPortal::IsViceClient() ? nullptr : guest->CurrentRoom();
    if (!room) return;
    room->PreventStandardRoomReward = true;
    // The number comes from another machine and is held between 0 and 10: 25 adds ten enemies, -3
    // adds none.
    AddWave(*room, std::clamp(told, 0, kMost));
    if (room->HasActiveEnemies(RoomHandlerActiveEnemyType::RoomClear)) ExtraFight::ShutIn(room);
});

void Uncover(CellData* cell) {
    cell->breakable = true;
    cell->occlusionData.overrideOcclusion = cell->occlusionData.cellOcclusionDirty = true;
}
}  // namespace

void PaydayDrillItem::BeginFight(Chest* chest, PlayerController* user) {
    // The fuse is put out and kept out before any of the routines starts, since the chest has to
    // last through the whole fight.
    chest->ForceKillFuse();
    chest->PreventFuse = true;
    Dungeon* floor = GameManager::Instance()->Dungeon();
    RoomHandler* room = GetAbsoluteRoom(chest->transform()->Position());
    if (GameNetPortal::IsViceClient()) {
        floor->StartRoutine(HandleFightInPlace(this, room, chest));
        return;
    }
    bool isTreasureRoom = room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::REWARD;
    floor->StartRoutine(isTreasureRoom ? HandleSeamlessTransitionToCombatRoom(this, room, chest, user)
                                       : HandleTransitionToFallbackCombatRoom(this, room, chest, user));
}

// --- A guest's, beside the chest: the host knows no room that is dug here ---

FreeRoutine PaydayDrillItem::HandleFightInPlace(Self item, Ref<RoomHandler> room, Ref<Chest> chest) {
    PrepareChest(chest, room);
    Ref<GameObject> drill = item->PlaceDrill(chest);
    co_await Seconds(item->DelayPostExpansionPreEnemies);
    co_await HandleCombatWaves(item, room, chest);
    // FinishDrilling opens the chest, and EndDrilling then runs in either case to make it
    // vulnerable again. After a fight that was given up, it also removes the drill.
    if (!IsGivenUp(room)) item->FinishDrilling(drill, chest);
    EndDrilling(drill, chest);
    room->RegisterInteractable(chest);
}

// --- Into a copy of the treasure room, which grows ---

FreeRoutine PaydayDrillItem::HandleSeamlessTransitionToCombatRoom(Self item, Ref<RoomHandler> sourceRoom,
                                                                  Ref<Chest> chest, Ref<PlayerController> user) {
    constexpr int kTilemapMargin = 13;
    Dungeon* floor = GameManager::Instance()->Dungeon();
    PrepareChest(chest, sourceRoom);
    const CellArea& area = *sourceRoom->area;
    Ref<RoomHandler> room =
        floor->RuntimeDuplicateChunk(area.basePosition, area.dimensions, kTilemapMargin, sourceRoom, true);
    PrepareFight(room);
    // Looked up before anything moves and kept for the way home, so that the same things go back
    // by the opposite offset. The chest joins the list last.
    Things things = FindDecoration(sourceRoom);
    things.emplace_back(chest->gameObject());
    for (GameObject* thing : things) MoveObjectBetweenRooms(thing, sourceRoom, room);
    PathBlocker::BlockRigidbody(chest->specRigidbody(), false);

    Ref<GameObject> drill = item->PlaceDrill(chest);
    Vector2 home = user->transform()->Position();  // of two, the other one may stand outside
    ShowFlash();
    Pathfinder::Instance()->InitializeRegion(floor->data, room->area->basePosition, room->area->dimensions);
    // The user arrives at the same spot within the copy, so the warp isn't seen as a change of
    // place. The followers are fetched a frame later, when the players are there.
    WarpPlayers(user, home + (room->area->basePosition - area.basePosition).ToVector2());
    co_await NextFrame();
    WarpFollowers();
    co_await HandleCombatRoomExpansion(item, room, chest);
    if (!IsGivenUp(room)) item->FinishDrilling(drill, chest);
    co_await WaitForPlayers(room, chest);
    // Has to come before the shrinking, which takes cells out of the room by which the pickups are
    // found.
    const Things pickups = FindPickups(room);
    // Shared by both endings. It refers to the coroutine's own variables, so it must not be kept
    // beyond this routine.
    const auto bringHome = [&] {
        for (GameObject* thing : things)
            if (thing) MoveObjectBetweenRooms(thing, room, sourceRoom);
        sourceRoom->RegisterInteractable(chest);
        BringPickups(pickups, home, room, sourceRoom);
    };
    // The players are already elsewhere, so only the things go home: nobody is warped, and the
    // copy isn't shrunk.
    if (IsGivenUp(room)) {
        EndDrilling(drill, chest);
        bringHome();
        co_return;
    }

    CameraController* camera = GameManager::Instance()->MainCameraController();
    // The camera and the players' input are held while the walls close in. No return may come
    // between here and their release below, or they would stay held.
    camera->SetManualControl(item, true);
    camera->OverridePosition = Hero()->CenterPosition();
    ForEachPlayer([](PlayerController* player) { player->SetInputOverride(kShrinkage); });
    co_await HandleCombatRoomShrinking(item, room);
    ForEachPlayer([](PlayerController* player) { player->ClearInputOverride(kShrinkage); });
    ShowFlash();
    Post("Play_OBJ_paydaydrill_end_01");
    camera->SetManualControl(item, false, false);
    WarpPlayers(Hero(), home);
    bringHome();
}

Routine PaydayDrillItem::HandleCombatRoomExpansion(Self item, Ref<RoomHandler> room, Ref<Chest> chest) {
    co_await Seconds(item->DelayPreExpansion);
    float elapsed = 0;
    // elapsed counts cells, not seconds. At 60 frames a second it rises by 0.15 a frame, so the
    // first step comes in the first frame and the loop ends at 5.55 after six steps, for done from
    // 0 to 5. A slow frame takes several steps at once.
    for (int done = 0; elapsed < kGrowth; co_await NextFrame())
        for (elapsed += OrvikTime::DeltaTime() * kGrowthSpeed; elapsed > static_cast<float>(done); ++done) {
            item->ExpandRoom(room);
            Post("Play_OBJ_rock_break_01");
        }
    // The region set up at the start covered only the room's first size. It is renewed here,
    // before the enemies come, to take in the new floor.
    const IntVector2 margin(kMargin, kMargin);
    Pathfinder::Instance()->InitializeRegion(GameManager::Instance()->Dungeon()->data,
                                             room->area->basePosition - margin, room->area->dimensions + margin * 2);
    co_await Seconds(item->DelayPostExpansionPreEnemies);
    co_await HandleCombatWaves(item, room, chest);
}

Routine PaydayDrillItem::HandleCombatRoomShrinking(Self item, Ref<RoomHandler> room) {
    float elapsed = kGrowth;
    // left starts at 6, the 5.5 rounded up. The first frame brings elapsed to about 5.35, below 6,
    // and closes the first ring; the last one closes once elapsed is below 1. The loop can't end
    // before all six are done, and the test of left stops a seventh.
    for (int left = Mathf::CeilToInt(kGrowth); elapsed > 0; co_await NextFrame())
        for (elapsed -= OrvikTime::DeltaTime() * kGrowthSpeed; left > 0 && elapsed < static_cast<float>(left); --left)
            item->ShrinkRoom(room);
}

// --- Into a room of its own ---

FreeRoutine PaydayDrillItem::HandleTransitionToFallbackCombatRoom(Self item, Ref<RoomHandler> sourceRoom,
                                                                  Ref<Chest> chest, Ref<PlayerController> user) {
    Dungeon* floor = GameManager::Instance()->Dungeon();
    PrepareChest(chest, sourceRoom);
    Ref<RoomHandler> room =
        floor->AddRuntimeRoom(item->GenericFallbackCombatRoom, {}, DungeonDataLightGenerationStyle::FORCE_COLOR);
    PrepareFight(room);
    // This room has another layout than the source, so an offset is no use and the chest's exact
    // place is remembered.
    Vector3 chestPlace = chest->transform()->Position();
    SettleAt(chest->gameObject(), room->Epicenter.ToVector3(), sourceRoom, room);
    PathBlocker::BlockRigidbody(chest->specRigidbody(), false);

    Ref<GameObject> drill = item->PlaceDrill(chest);
    Vector2 home = user->transform()->Position();  // of two, the other one may stand outside
    ShowFlash();
    Pathfinder::Instance()->InitializeRegion(floor->data, room->area->basePosition, room->area->dimensions);
    // The chest stands at the Epicenter, and the players arrive three units below it.
    WarpPlayers(user, room->Epicenter.ToVector2() + Vector2(0, -3));
    co_await NextFrame();
    WarpFollowers();
    co_await Seconds(item->DelayPostExpansionPreEnemies);
    co_await HandleCombatWaves(item, room, chest);
    if (!IsGivenUp(room)) item->FinishDrilling(drill, chest);
    co_await WaitForPlayers(room, chest);

    if (IsGivenUp(room)) {
        EndDrilling(drill, chest);
    } else {
        ShowFlash();
        WarpPlayers(Hero(), home);
    }
    // Done in both endings. The pickups can be looked for as late as this because, unlike the
    // copy, this room doesn't shrink.
    SettleAt(chest->gameObject(), chestPlace, room, sourceRoom);
    sourceRoom->RegisterInteractable(chest);
    BringPickups(FindPickups(room), home, room, sourceRoom);
}

// --- The drill and its waves ---

GameObject* PaydayDrillItem::PlaceDrill(const Chest* chest) const {
    constexpr Vector3 kOffset{0.5f, 0.25f, 0}, kLargeOffset{0.4375f, 0.0625f, 0};
    auto has = [chest](const char* part) { return chest->Name().find(part) != std::string::npos; };
    Vector3 place = chest->transform()->Position() + kOffset;
    // The two offsets add up: for a chest at (10, 20) the drill stands at (10.5, 20.25), or at
    // (10.9375, 20.3125) if its name contains "Red" or "Black".
    if (has("Red") || has("Black")) place += kLargeOffset;
    GameObject* drill = SpawnManager::SpawnVFX(DrillVFXPrefab, place);
    auto* picture = drill->GetComponent<spkBaseSprite>();
    picture->HeightOffGround = 1;
    picture->UpdateZDepth();
    HeldSound::Begin(picture, "Play_OBJ_paydaydrill_loop_01");
    return drill;
}

void PaydayDrillItem::FinishDrilling(GameObject* drill, Chest* chest) {
    if (drill) {
        // The corner is read from the drill's sprite, so it has to be taken before the drill is
        // destroyed. The chest opens even if the drill is gone.
        Vector2 corner = drill->GetComponent<spkBaseSprite>()->WorldBottomLeft();
        DisappearDrillPoof.SpawnAtPosition(corner + Vector2(-0.0625f, 0.25f), 0, nullptr, {}, {}, 3);
        drill->Destroy();
    }
    chest->ForceUnlock();
    Post("Play_OBJ_item_spawn_01");
}

const std::vector<DrillWaveDefinition>& PaydayDrillItem::WavesFor(const Chest* chest) const {
    switch (GameManager::Instance()->RewardManager()->GetQualityFromChest(chest)) {
        case ItemQuality::C: return C_Quality_Waves;
        case ItemQuality::B: return B_Quality_Waves;
        case ItemQuality::A: return A_Quality_Waves;
        case ItemQuality::S: return S_Quality_Waves;
        default: return D_Quality_Waves;
    }
}

Routine PaydayDrillItem::HandleCombatWaves(Self item, Ref<RoomHandler> room, Ref<Chest> chest) {
    // A copy, because WavesFor returns a reference into the item and the loop waits over many
    // frames.
    const std::vector<DrillWaveDefinition> waves = item->WavesFor(chest);
    for (const DrillWaveDefinition& wave : waves) {
        if (IsGivenUp(room)) co_return;
        // The upper end is left out of the draw, hence the + 1: limits of 2 and 4 ask for Range(2,
        // 5) and give 2, 3 or 4.
        const int count = Random::Range(wave.MinEnemies, wave.MaxEnemies + 1);
        if (GameNetPortal::IsViceClient())
            s_guestsWave.Tell(count);
        else
            AddWave(*room, count);
        // The enemies need time to appear, above all when the host has to add them; asked at once,
        // the room could look cleared. After that it is checked once a second, so a wave lasts at
        // least three seconds.
        co_await Seconds(3);
        while (!IsGivenUp(room) && room->HasActiveEnemies(RoomHandlerActiveEnemyType::RoomClear)) co_await Seconds(1);
        if (GameNetPortal::IsViceClient()) continue;
        // Normal enemies that are still there, be it that they don't count for clearing the room
        // or that the fight was given up, are removed before the next wave. A client has skipped
        // this and leaves them to the host.
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandlerActiveEnemyType::All))
            if (enemy && enemy->IsNormalEnemy) enemy->EraseFromExistence(false, true);
    }
}

// Ghosts count as near, so a dead partner doesn't hold up the others. It also returns when the
// fight is given up, so callers have to ask which of the two it was.
Routine PaydayDrillItem::WaitForPlayers(Ref<RoomHandler> room, Ref<Chest> chest) {
    constexpr float kNear = 3;
    auto areAllNear = [&] {
        Vector2 center = chest->specRigidbody()->UnitCenter();
        return std::ranges::all_of(PlayersHere(), [center](const PlayerController* player) {
            return player->IsGhost || Vector2::Distance(player->CenterPosition(), center) <= kNear;
        });
    };
    while (!IsGivenUp(room) && !areAllNear()) co_await NextFrame();
}

// --- Walls ---

// The cells of one kind that have a neighbour of the other.
std::vector<IntVector2> PaydayDrillItem::FindBorder(const RoomHandler* room, bool isWall) {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    const IntVector2 first = room->area->basePosition - IntVector2(kMargin, kMargin);
    const IntVector2 end = room->area->basePosition + room->area->dimensions + IntVector2(kMargin, kMargin);
    // The ring is gathered in full before the callers change a cell. If walls fell during the
    // scan, each new floor cell would make the next wall a border too, and the whole margin could
    // open in one step.
    std::vector<IntVector2> border;
    for (int x = first.x; x < end.x; ++x)
        for (int y = first.y; y < end.y; ++y) {
            const CellData* cell = data->CheckInBoundsAndValid(x, y) ? (*data)[IntVector2(x, y)] : nullptr;
            if (cell && (cell->type == CellType::WALL) == isWall &&
                cell->HasTypeNeighbor(data, isWall ? CellType::FLOOR : CellType::WALL))
                border.emplace_back(x, y);
        }
    return border;
}

void PaydayDrillItem::ExpandRoom(RoomHandler* room) {
    constexpr float kDustChance = 0.25f;
    Post("Play_OBJ_stone_crumble_01");
    Dungeon* floor = GameManager::Instance()->Dungeon();
    spkTileMap* map = nullptr;
    for (IntVector2 place : FindBorder(room, true)) {
        Uncover((*floor->data)[place]);
        // The map is only remembered here and rebuilt once after the loop, not for each wall.
        if (spkTileMap* changed = floor->DestroyWallAtPosition(place.x, place.y, true)) map = changed;
        if (Random::Value() < kDustChance) VFXDustPoof.SpawnAtPosition(place.ToVector2() + Vector2(0.5f, 0.5f));
        // The three lists of cells have to agree, and ShrinkRoom takes the same cells out of all
        // three.
        room->roomCells.push_back(place);
        room->roomCellsWithoutExits.push_back(place);
        room->rawRoomCells.Add(place);
    }
    ShowNewWalls(room);
    if (map) floor->RebuildTilemap(map);
}

// The reverse of ExpandRoom: the floor cells that touch a wall become walls, one ring for each
// call.
void PaydayDrillItem::ShrinkRoom(RoomHandler* room) {
    Post("Play_OBJ_stone_crumble_01");
    Dungeon* floor = GameManager::Instance()->Dungeon();
    spkTileMap* map = nullptr;
    for (IntVector2 place : FindBorder(room, false)) {
        Uncover((*floor->data)[place]);
        if (spkTileMap* changed = floor->ConstructWallAtPosition(place.x, place.y, true)) map = changed;
        // Removes every entry for the place, so one that was listed twice doesn't stay behind.
        std::erase(room->roomCells, place);
        std::erase(room->roomCellsWithoutExits, place);
        room->rawRoomCells.Remove(place);
    }
    ShowNewWalls(room);
    if (map) floor->RebuildTilemap(map);
}

// Called once for each step, after the whole ring has changed, so that the view is renewed for all
// its cells together.
void PaydayDrillItem::ShowNewWalls(RoomHandler* room) {
    Pixelator::Instance()->SetOcclusionDirty();
    Pixelator::Instance()->ProcessOcclusionChange(room->Epicenter, 1, room, false);
}
