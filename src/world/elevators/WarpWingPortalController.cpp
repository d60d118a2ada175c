/*
 * Moves a player from one portal to its pair, and in the rat's level rewires the portals first, so
 * that a chain of rooms goes on only through the exits of the solution. Begin does the rewiring
 * and then attaches the trigger; portals without a trigger zone are used through Interact. Both
 * ways meet in DoTeleport, which chooses the exit, plays the animations and starts the block
 * against going straight back. That block is a contest over m_justUsed: EachFrame clears it, and
 * BlockFor keeps raising it again.
 */
#include "world/elevators/WarpWingPortalController.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(WarpWingPortalController, OrvikBehaviour, UsesTriggerZone, pairedPortal, FailChance, failPortal);

// --- Through it ---

void WarpWingPortalController::WhenStarted() { StartRoutine(Begin()); }

Routine WarpWingPortalController::Begin() {
    // SetUpRatWay reads parentRoom, parentExit and the portals of other rooms, which must be in
    // place by then.
    co_await NextFrame();
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::THIEVING_RAT)
        SetUpRatWay();
    sprite()->UpdateZDepth();
    if (UsesTriggerZone) specRigidbody()->OnEnterTrigger.Add<&WarpWingPortalController::HandleTriggerEntered>(this);
}

void WarpWingPortalController::HandleTriggerEntered(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    auto* player = m_justUsed ? nullptr : body->GetComponent<PlayerController>();
    if (player && !player->IsRemotePlayer()) DoTeleport(player);  // a partner's copy follows him by itself
}

void WarpWingPortalController::DoTeleport(PlayerController* player) {
    // The trigger does not pass through IsInReach, so a dead portal has to be refused here as
    // well.
    if (IsDead()) return;
    // The dice are thrown only if there is a failPortal. With a chance of 0.25, a throw of 0.1
    // leads there and one of 0.6 to the pair.
    WarpWingPortalController* destination = failPortal && Random::Value() < FailChance ? failPortal : pairedPortal;
    spriteAnimator()->Play("thieving_rat_teleport_out");
    StartRoutine(PlayArrival(destination));
    StartRoutine(BlockFor(2));
    // With his feet on it: he can leave to any side, and it takes him again only when he has stepped off.
    const Vector2 feet = player->specRigidbody()->UnitCenter() - Vector2(player->transform()->Position());
    player->TeleportToPoint(destination->specRigidbody()->UnitCenter() - feet, true);
}

Routine WarpWingPortalController::PlayArrival(Ref<WarpWingPortalController> destination) {
    co_await Seconds(0.6f);
    if (destination) destination->spriteAnimator()->Play("thieving_rat_teleport_in");
}

// Of all that come out of it, and of those who would go straight back.
Routine WarpWingPortalController::BlockFor(float seconds) {
    co_await During(seconds, [&] {
        m_justUsed = true;
        // The pair is blocked even when the trip went to failPortal. AttachFailRoom pairs that one
        // with itself, so it is dead and needs no block.
        if (!pairedPortal) return;
        pairedPortal->m_justUsed = true;
        pairedPortal->specRigidbody()->RecheckTriggers = true;  // to notice both of two who come out of it
    });
}

// --- The rat's lair ---

constexpr std::string_view kChainRoom = "RedudizaruzIvu_ChainRoom_0", kFailRoom = "RedudizaruzIvu_FailRoom";

RoomHandler* WarpWingPortalController::FindRoom(std::string_view name) {
    const auto& rooms = GameManager::Instance()->Dungeon()->data->rooms;
    auto found = std::ranges::find_if(rooms, [name](const RoomHandler* room) { return room->GetRoomName() == name; });
    return found != rooms.end() ? found->Get() : nullptr;
}

// The last west exit with its portal wins. Null if the room or such an exit is missing, and a
// portal paired with null is dead.
WarpWingPortalController* WarpWingPortalController::FindWestPortal(std::string_view roomName) {
    const RoomHandler* room = FindRoom(roomName);
    WarpWingPortalController* portal = nullptr;
    if (!room) return portal;
    for (PrototypeRoomExit* exit : room->area->instanceUsedExits)
        if (exit->exitDirection == DungeonDataDirection::WEST)
            portal = room->area->exitToLocalDataMap[exit]->warpWingPortal;
    return portal;
}

void WarpWingPortalController::SetUpRatWay() {
    std::string name = parentRoom ? parentRoom->GetRoomName() : "";
    const std::string first = Format("{0}{1}", kChainRoom, 2);
    if (name == kFailRoom) {
        AttachFailRoom();
        // If room 2 cannot be found, the present pair is kept.
        if (WarpWingPortalController* back = FindWestPortal(first)) pairedPortal = back;
        return;
    }
    // Takes exactly one character after the prefix: "RedudizaruzIvu_ChainRoom_03" gives 3. Other
    // names give 0, and a character that is no digit falls outside 1 to 6, so both leave below.
    int number = name.size() == kChainRoom.size() + 1 && name.starts_with(kChainRoom) ? name.back() - '0' : 0;
    if (number < 1 || number > 6) return;
    // Rooms count from 1 and the solution from 0, so room 1 reads entry 0.
    if (parentExit->referencedExit->exitDirection == GameManager::GetRedudizaruzIvuSolution()[number - 1]) {
        // The right exit of room 3 leads to room 4, and that of room 6 to the foyer.
        pairedPortal = FindWestPortal(number == 6 ? "Boss Foyer" : Format("{0}{1}", kChainRoom, number + 1));
    } else {
        AttachFailRoom();
        pairedPortal = FindWestPortal(first);
    }
}

// One time in four a wrong way ends in the room from which there is none.
void WarpWingPortalController::AttachFailRoom() {
    const RoomHandler* room = FindRoom("RedudizaruzIvu_FailExit");
    if (!room) return;
    for (PrototypeRoomExit* exit : room->area->instanceUsedExits) {
        WarpWingPortalController* portal = room->area->exitToLocalDataMap[exit]->warpWingPortal;
        if (!portal) continue;
        // Paired with itself it counts as dead, so whoever comes out of it cannot go back through
        // it.
        portal->pairedPortal = portal;
        failPortal = portal;
        FailChance = 0.25f;
        return;
    }
}
