/*
 * Four times each pass the feet decide which room the player is in: HandleRoomProcessing looks up
 * the cells under the corners of his collider, picks a candidate room, and lets ApproachRoom show
 * it or move him into it. MoveIntoRoom does the entering, both for that path and for
 * ForceChangeRoom. Stale rooms are then told to let go, and the ambient light fades toward that of
 * the current room. The rest hangs on the same current room: an arrow to enemies out of view, a
 * crate when no gun can fire, and the bookkeeping when a room is cleared.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/SpawnEnemyOnDeath.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomVisits.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Light.h"
#include "engine/math/Mathf.h"
#include "items/active/PlayerItem.h"
#include "items/loot/EmergencyCrateController.h"
#include "items/loot/GenericLootTable.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

using EnemyType = RoomHandler::ActiveEnemyType;
using Visibility = RoomHandler::VisibilityStatus;

// Asks for the RoomClear kind of enemy, while the arrow and the debug kill below walk through the
// All list. Without a room there is no combat.
bool PlayerController::IsInCombat() const {
    return m_currentRoom && m_currentRoom->HasActiveEnemies(EnemyType::RoomClear);
}

static bool IsAnyLevelLoading() { return OrvikUtility::isLoadingLevel() || GameManager::Instance()->IsLoadingLevel(); }

// --- Which room it is ---

void PlayerController::EnteredNewRoom(RoomHandler*) { RealtimeEnteredCurrentRoom = Time::UnscaledTime(); }

// The old room is left and hidden even if no exit joins it to the new one. The new room must not
// be null, since MoveIntoRoom dereferences it.
void PlayerController::ForceChangeRoom(RoomHandler* newRoom) {
    if (m_currentRoom) {
        m_currentRoom->PlayerExit(this);
        m_currentRoom->OnBecameInvisible(this);
        // Without this MoveIntoRoom would send the old room a second PlayerExit.
        m_currentRoom = nullptr;
    }
    m_own->rooms.MoveIntoRoom(newRoom);
}

// The current room is already the new one when PlayerEnter runs, so whatever asks the player for
// his room during that call gets the new answer.
void PlayerRooms::MoveIntoRoom(RoomHandler* room) {
    if (m_player->m_currentRoom) m_player->m_currentRoom->PlayerExit(m_player);
    m_player->m_currentRoom = room;
    onlyLooksOn = OnlyLooksOn(*m_player, *room);
    room->PlayerEnter(m_player);
    m_player->EnteredNewRoom(room);
    // The exit has been passed, so FinishExit has nothing left to do for it, unless he still
    // stands on an exit cell next pass and sets the flag again.
    inExitLastFrame = false;
}

// His partner has followed him, or he has come back to life there.
void PlayerRooms::BeginWhatWaits() {
    // Polled on each pass. The room gets another PlayerEnter as soon as OnlyLooksOn no longer
    // holds; EnteredNewRoom is not called again, so the time of entry stays that of the first
    // arrival.
    RoomHandler* room = m_player->m_currentRoom;
    if (!onlyLooksOn || !room || OnlyLooksOn(*m_player, *room)) return;
    onlyLooksOn = false;
    room->PlayerEnter(m_player);
}

// The order matters: the candidate is approached first, so that LeaveStaleRooms and the calls
// after it already see the new current room.
void PlayerRooms::HandleRoomProcessing() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (IsAnyLevelLoading() || !dungeon || !dungeon->data) return;
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    const std::array<Vector2, 4> points{collider->UnitBottomLeft(), collider->UnitBottomRight(),
                                        collider->UnitTopLeft(), collider->UnitTopRight()};
    CellCorners corners;
    // Rounds down rather than toward zero, so a corner at (12.9, 7.2) lies in cell (12, 7) and one
    // at x = -0.3 in column -1. A single corner without a cell ends the whole pass, light
    // included.
    for (size_t i = 0; i < corners.size(); ++i) {
        corners[i] = dungeon->data->GetCellSafe(Mathf::FloorToInt(points[i].x), Mathf::FloorToInt(points[i].y));
        if (!corners[i]) return;
    }

    RoomHandler* room = FindLinkedRoom(corners);
    // Away from exits the first corner outside the current room decides, in the order bottom left,
    // bottom right, top left, top right. The result stays null while all four are in the current
    // room.
    if (!room) {
        auto isElsewhere = [this](const CellData* cell) { return cell->parentRoom != m_player->m_currentRoom; };
        auto found = std::ranges::find_if(corners, isElsewhere);
        if (found != corners.end()) room = (*found)->parentRoom;
    }
    if (room)
        ApproachRoom(room, corners);
    else
        FinishExit();
    LeaveStaleRooms(room);
    BeginWhatWaits();
    // The room is read anew here because the steps above may have changed it. Corners that share a
    // cell report that cell more than once.
    if (m_player->m_currentRoom)
        for (const CellData* cell : corners) m_player->m_currentRoom->PlayerInCell(m_player, cell->position);
    if (RunFloor::Current().Has(FloorTrait::PressingFloor)) PressFloor();
    HandleCurrentRoomExtraData();
}

// A partner online enters rooms on his own side. Here he is where he stands, and nobody there may be switched off.
void PlayerRooms::FollowPlace() {
    // Goes by the cell under his center instead of the four corners, and sends neither PlayerEnter
    // nor PlayerExit. Where no room is found, the last one stays.
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (IsAnyLevelLoading() || !dungeon || !dungeon->data) return;
    const IntVector2 cell = ToIntVector2(m_player->CenterPosition(), VectorConversions::Floor);
    RoomHandler* room = dungeon->data->GetRoomFromPosition(cell);
    if (!room || room == m_player->m_currentRoom) return;
    m_player->m_currentRoom = room;
    room->SetRoomActive(true);
}

// Beyond the exit in which the player stands.
RoomHandler* PlayerRooms::FindLinkedRoom(const CellCorners& corners) {
    // Besides finding the room it records the exit: IsExitBlocked and the partner's
    // LeaveStaleRooms read the cell, and FinishExit later needs the linked room.
    auto exit = std::ranges::find_if(corners, &CellData::isExitCell);
    m_player->InExitCell = exit != corners.end();
    currentExitCell = m_player->InExitCell ? *exit : nullptr;
    if (!m_player->InExitCell) return nullptr;
    // Takes the side that is not the current room. With A as room 1 and B as room 2, a player in A
    // gets B and a player in B gets A; one who belongs to neither gets A.
    bool isFirst = currentExitCell->connectedRoom1 != m_player->m_currentRoom;
    previousExitLinkedRoom = isFirst ? currentExitCell->connectedRoom1 : currentExitCell->connectedRoom2;
    inExitLastFrame = true;
    return previousExitLinkedRoom;
}

void PlayerRooms::FinishExit() {
    // The exchange lets this run once, on the first pass without a candidate after he stood in an
    // exit.
    if (!std::exchange(inExitLastFrame, false) || !previousExitLinkedRoom) return;
    if (previousExitLinkedRoom->visibility() != Visibility::OBSCURED && Pixelator::HasInstance())
        Pixelator::Instance()->ProcessRoomAdditionalExits({}, previousExitLinkedRoom, false);
}

void PlayerRooms::ApproachRoom(RoomHandler* room, const CellCorners& corners) {
    // A room that is unseen or sealed is entered only when no corner is left on a door frame or in
    // the old room. One that is already visible and open takes the lower path, where both rooms
    // are shown during the crossing.
    if (!room->IsVisible() || room->IsSealed()) {
        // Only with both feet.
        bool isBetween = std::ranges::any_of(corners, [this](const CellData* cell) {
            return cell->isDoorFrameCell || (m_player->m_currentRoom && cell->parentRoom == m_player->m_currentRoom);
        });
        if (isBetween) return;
        MoveIntoRoom(room);
        if (GameNetPortal::IsMultiplayerMode() && m_player->characterIdentity == PlayableCharacters::Guide)
            m_player->ToggleFollowerShow(true, true);
        return;
    }
    if (m_player->m_currentRoom) m_player->m_currentRoom->OnBecameVisible(m_player);
    // Decided anew on each pass, so a door that closes while he stands in the exit hides the room
    // again.
    if (IsExitBlocked())
        room->OnBecameInvisible(m_player);
    else
        room->OnBecameVisible(m_player);
    // The bottom left corner alone decides, which keeps him from flipping between rooms on a
    // border. Walking right from A to B, he changes when his left side crosses; walking back, he
    // changes as soon as his left side is in A, and then stays there although his right side is
    // still in B.
    if (!m_player->InExitCell && room == corners[0]->parentRoom) MoveIntoRoom(room);
}

// What hides the room beyond.
bool PlayerRooms::IsExitBlocked() const {
    // An exit without a door, or no exit at all, blocks nothing.
    const DungeonDoorController* door = currentExitCell ? currentExitCell->exitDoor.Get() : nullptr;
    if (!door) return false;
    const DungeonDoorSubsidiaryBlocker* blocker = door->subsidiaryBlocker;
    const DungeonDoorController* second = door->subsidiaryDoor;
    // One closed part is enough: the door itself, a sealed blocker, or the second door.
    return !door->IsOpenForVisibilityTest() || (blocker && blocker->isSealed) ||
           (second && !second->IsOpenForVisibilityTest());
}

// Ends the CURRENT state of rooms that nobody holds any more. Spared are the candidate, the
// current rooms of both players, and the two rooms on either side of a door in whose exit the
// partner stands.
void PlayerRooms::LeaveStaleRooms(const RoomHandler* candidate) {
    const PlayerController* other = GameManager::Instance()->GetOtherPlayer(m_player);
    const PlayerController* partner = m_player->Partner();
    const CellData* exit = partner && partner->InExitCell ? partner->m_own->rooms.currentExitCell : nullptr;
    const DungeonDoorController* door = exit ? exit->exitDoor.Get() : nullptr;
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms) {
        if (room->visibility() != Visibility::CURRENT || room == candidate || room == m_player->m_currentRoom) continue;
        if (other && room == other->m_currentRoom) continue;
        if (door && (room == door->upstreamRoom || room == door->downstreamRoom)) continue;
        room->PlayerExit(m_player);
    }
}

// Soft floors give way under the feet for a second.
void PlayerRooms::PressFloor() {
    DungeonData* cells = GameManager::Instance()->Dungeon()->data;
    Vector3 feet = m_player->SpriteBottomCenter();
    IntVector2 center(Mathf::FloorToInt(feet.x), Mathf::FloorToInt(feet.y));
    // Runs once per step onto another cell, not on each pass, so standing still does not restart
    // the animation.
    if (center != cachedLastCenterCellBellyvrel) {
        cachedLastCenterCellBellyvrel = center;
        // The timers are shared between the players. Stepping on a cell again sets it back to a
        // full second.
        PlayerRooms::s_bellyvrelDepressedTileTimers[center] = 1;
        // Each cell is listed once; a second entry would count its timer down twice per pass.
        if (std::ranges::find(bellyvrelDepressedTiles, center) == bellyvrelDepressedTiles.end())
            bellyvrelDepressedTiles.push_back(center);
        cells->TriggerFloorAnimationsInCell(center);
    }
    std::erase_if(bellyvrelDepressedTiles, [&](IntVector2 cell) {
        // The cell under the feet does not count down, so its second begins when he steps off.
        if (cell == center) return false;
        float* left = PlayerRooms::s_bellyvrelDepressedTileTimers.Find(cell);
        if (!left) return true;  // the other player's step has let it rise
        *left -= OrvikTime::DeltaTime();
        if (*left > 0) return false;
        cells->UntriggerFloorAnimationsInCell(cell);
        PlayerRooms::s_bellyvrelDepressedTileTimers.Remove(cell);
        return true;
    });
}

// --- Its light ---

Color PlayerRooms::RoomAmbientColor() const {
    const TilemapDecoSettings& floor = GameManager::Instance()->Dungeon()->decoSettings;
    // A room's own ambient color goes before that of the floor, but only in rooms that are not
    // procedural. On low quality the room's low color is used if it has a separate one, otherwise
    // its normal one.
    bool isLow = GameManager::Options()->m_lightingQuality == GameOptions::GenericHighMedLowOption::LOW;
    const RuntimePrototypeRoomData* room = m_player->m_currentRoom && !m_player->m_currentRoom->area->IsProceduralRoom
                                               ? m_player->m_currentRoom->area->runtimePrototypeData.Get()
                                               : nullptr;
    if (room && room->usesCustomAmbient)
        return isLow && room->usesDifferentCustomAmbientLowQuality ? room->customAmbientLowQuality
                                                                   : room->customAmbient;
    return isLow ? floor.lowQualityAmbientLightColor : floor.ambientLightColor;
}

void PlayerRooms::HandleCurrentRoomExtraData() {
    constexpr float kSpeed = 0.35f;
    // One player alone drives the light; two in different rooms would pull it toward two targets.
    if (m_player != LeadingPlayer()) return;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // An override takes effect at once, without the fade below.
    if (dungeon->OverrideAmbientLight) return AmbientLight::SetColor(dungeon->OverrideAmbientColor);
    auto rgb = [](Color color) { return Vector3(color.r, color.g, color.b); };
    Color current = AmbientLight::GetColor();
    Vector3 target = rgb(RoomAmbientColor()) * AmbientLight::s_intensity;
    if (target == rgb(current)) return;
    // Moves in a straight line through RGB by 0.35 a second and stops at the target. From (0.2,
    // 0.2, 0.2) to (0.9, 0.2, 0.2) the way is 0.7 long and takes two seconds.
    Vector3 next = Vector3::MoveTowards(rgb(current), target, GameManager::INVARIANT_DELTA_TIME * kSpeed);
    AmbientLight::SetColor({next.x, next.y, next.z, current.a});
}

// --- An arrow to an enemy whom nobody sees ---

void PlayerRooms::ResetThreatArrow() {
    elapsedNonalertTime = 0;
    // This also ends a running HandleThreatArrow, since IsThreat is false for null.
    threadArrowTarget = nullptr;
}

void PlayerController::CheckSpawnAlertArrows() {
    constexpr float kPatience = 3;
    if (this != LeadingPlayer()) return;
    GameManager* manager = GameManager::Instance();
    if (GameManager::IsReturningToHub || IsAnyLevelLoading() || Dungeon::IsGenerating ||
        manager->CurrentLevelOverrideState() != GameManager::LevelOverrideState::NONE || !m_currentRoom)
        return m_own->rooms.ResetThreatArrow();
    // Returns without a reset, so the time waited and the target are kept.
    if (!m_currentRoom->HasActiveEnemies(EnemyType::RoomClear)) return;

    const CameraController* camera = manager->MainCameraController();
    AIActor* hidden = nullptr;
    bool seesAny = false;
    // Looks for one enemy out of view and notes whether another is in view. The first hidden one
    // is kept unless a later one has AlwaysShowOffscreenArrow and it has not. Bosses are passed
    // over, and without a camera all the others count as seen.
    for (AIActor* enemy : m_currentRoom->GetActiveEnemies(EnemyType::All)) {
        if (!enemy || (enemy->IgnoreForRoomClear && !enemy->AlwaysShowOffscreenArrow)) continue;
        if (enemy->healthHaver() && enemy->healthHaver()->IsBoss()) continue;
        if (!camera || camera->PointIsVisible(enemy->CenterPosition()))
            seesAny = true;
        else if (!hidden || (enemy->AlwaysShowOffscreenArrow && !hidden->AlwaysShowOffscreenArrow))
            hidden = enemy;
    }
    // One visible enemy is enough to start the wait over, except when the hidden one is marked to
    // show its arrow regardless.
    if (!hidden || (seesAny && !hidden->AlwaysShowOffscreenArrow)) return m_own->rooms.ResetThreatArrow();
    m_own->rooms.elapsedNonalertTime += OrvikTime::DeltaTime();
    bool isDue = m_own->rooms.elapsedNonalertTime > kPatience || hidden->AlwaysShowOffscreenArrow;
    m_own->rooms.threadArrowTarget = isDue ? hidden : nullptr;  // without one the arrow goes
    // A running routine follows threadArrowTarget by itself, so a new target needs no second
    // arrow.
    if (isDue && !m_own->rooms.isThreatArrowing) StartRoutine(m_own->rooms.HandleThreatArrow());
}

bool PlayerRooms::IsThreat(const AIActor* enemy) {
    return enemy && (enemy->HasBeenEngaged() || enemy->AlwaysShowOffscreenArrow) && enemy->healthHaver() &&
           enemy->healthHaver()->IsAlive();
}

Routine PlayerRooms::HandleThreatArrow() {
    constexpr float kNear = 3, kMargin = 0.5f;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // Set before the first wait, so that CheckSpawnAlertArrows cannot start another routine
    // meanwhile.
    isThreatArrowing = true;
    Ref<GameObject> arrow =
        GameObject::Instantiate(OrvikResources::Load("Global VFX/Alert_Arrow"), sprite()->transform());
    arrow->SetLayer(Layers::Unoccluded);
    auto* picture = arrow->GetComponent<spkBaseSprite>();
    picture->HeightOffGround = 8;
    // The first round runs even for a target that has not been engaged; from the second on
    // IsThreat must hold. The arrow is tested too, as it may be destroyed from elsewhere.
    for (bool isFirst = true; arrow && (isFirst || IsThreat(threadArrowTarget)); isFirst = false) {
        if (threadArrowTarget && !m_own.death.IsBlank(picture)) {
            Vector2 center = m_player->CenterPosition(), target = threadArrowTarget->CenterPosition();
            if (Vector2::Distance(center, target) < kNear) break;
            float angle = m_own.death.ArrowAngle(target - center);
            Vector2 min = camera->MinVisiblePoint(), edge;
            // The arrow sits where the line to the enemy leaves the view, drawn back by the
            // margin. With the player at (0, 0), the enemy at (20, 0) and the right edge at x =
            // 10, it stands at (9.5, 0). If the line meets no edge, it stays where it was.
            if (OrvikUtility::LineIntersectsAABB(center, target, min, camera->MaxVisiblePoint() - min, edge))
                m_own.death.PlaceArrow(picture, edge - OrvikMathCollege::DegreesToVector(angle, kMargin), angle);
        }
        co_await NextFrame();
    }
    if (arrow) arrow->Destroy();
    isThreatArrowing = false;
    threadArrowTarget = nullptr;
}

// --- Help for those without ammunition ---

void PlayerController::CheckSpawnEmergencyCrate() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // ExtantEmergencyCrate keeps this to one crate at a time in a room.
    if (!m_currentRoom || m_currentRoom->ExtantEmergencyCrate || !dungeon || dungeon->SuppressEmergencyCrates) return;
    if (!m_currentRoom->IsSealed() && !IsInCombat()) return;
    const CellArea& area = *m_currentRoom->area;
    bool isSecret = !area.IsProceduralRoom && area.PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET;
    if (isSecret || CharacterUsesRandomGuns || !inventory) return;
    auto isUseful = [](const Ref<Gun>& gun) { return gun->CurrentAmmo() > 0 || gun->InfiniteAmmo(); };
    // A single gun with ammunition is enough to prevent the crate. An inventory without guns gets
    // one, since none_of is true for an empty list.
    if (std::ranges::none_of(inventory->AllGuns(), isUseful)) SpawnEmergencyCrate();
}

// Needs a current room, which CheckSpawnEmergencyCrate has tested and other callers must ensure.
// Without an override the crate keeps its own gun table.
IntVector2 PlayerController::SpawnEmergencyCrate(GenericLootTable* overrideTable) {
    GameObject* object = GameObject::Instantiate(OrvikResources::Load("EmergencyCrate"));
    auto* crate = object->GetComponent<EmergencyCrateController>();
    if (overrideTable) crate->gunTable = overrideTable;
    IntVector2 cell =
        m_currentRoom->GetBestRewardLocation(IntVector2::One(), RoomHandler::RewardLocationStyle::CameraCenter, true);
    crate->Trigger({-5, -5, -5}, Vector3(cell.ToVector2()) + Vector3(15, 15, 15), m_currentRoom, !overrideTable);
    m_currentRoom->ExtantEmergencyCrate = object;
    return cell;
}

// --- When it is cleared ---

void PlayerController::OnRoomCleared() {
    constexpr float kGunTime = 20;
    for (PlayerItem* item : activeItems) item->ClearedRoom();
    ++NumRoomsCleared;
    // Online, a remote player's random gun is not changed here. Outside multiplayer the check
    // passes for everyone.
    bool isOwn = !IsRemotePlayer() || !GameNetPortal::IsMultiplayerMode();
    if (CharacterUsesRandomGuns && m_own->guns.gunGameElapsed > kGunTime && isOwn) ChangeToRandomGun();
    OnRoomClearEvent(this);
}

void PlayerController::DoDebugKill() {
    if (!m_currentRoom) return;
    // Done before the killing, so that no further wave is left to answer it.
    m_currentRoom->ClearReinforcementLayers();
    for (AIActor* enemy : m_currentRoom->GetActiveEnemies(EnemyType::All)) {
        if (!enemy) continue;
        // Removed before the damage, or the death would bring new enemies.
        if (auto* offspring = enemy->GetComponent<SpawnEnemyOnDeath>()) GameObject::Destroy(offspring);
        HealthHaver* health = enemy->healthHaver();
        // Enemies whose name begins with VivOdi and who have a minimum health above zero keep it
        // and their protection; the others lose both.
        if (health->minimumHealth <= 0 || !enemy->Name().starts_with("VivOdi")) {
            health->minimumHealth = 0;
            health->PreventAllDamage = false;
        }
        health->ApplyDamage(10000, {}, "Debug Kill", CoreDamageTypes::None, DamageCategory::Unstoppable, true);
    }
}
