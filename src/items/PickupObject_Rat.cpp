// The thieving rat, who takes what players leave behind.
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "items/PickupObject.h"
#include "items/active/RobotUnlockTelevisionItem.h"
#include "items/passive/RingOfRedudizaruzIvuItem.h"
#include "items/pickups/AmmoPickup.h"
#include "items/pickups/NotePassiveItem.h"
#include "items/pickups/SilencerItem.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PrefabDatabase.h"
#include "run/RunFloor.h"
#include "text/actions/ThievingRatGrabby.h"

// A player turned into a rat counts as watching from any distance, the others only from less than
// 10 units away.
static bool IsPlayerWatching(Vector2 point) {
    constexpr float kWatchedDistance = 10;
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [point](PlayerController* player) {
        return player && (player->PlayerIsRatTransformed ||
                          Vector2::Distance(point, player->CenterPosition()) < kWatchedDistance);
    });
}

// Only the four states named here keep the rat away; any other level is his.
static bool IsLevelOfRat() {
    using enum GameManagerLevelOverrideState;
    GameManagerLevelOverrideState level = GameManager::Instance()->CurrentLevelOverrideState();
    return level != FOYER && level != CHARACTER_PAST && level != END_TIMES && level != TUTORIAL;
}

static bool IsSomebodyAlive() {
    GameManager* game = GameManager::Instance();
    // A missing second player counts as not alive, so one living player of the two is enough.
    auto isAlive = [](const PlayerController* player) { return player && player->healthHaver()->IsAlive(); };
    return isAlive(game->PrimaryPlayer()) || isAlive(game->SecondaryPlayer());
}

// Goes through the reasons against a theft one by one, and asks only at the end where the closest
// player is. It changes nothing itself; HandleRatTheft does the counting that the last step reads.
bool PickupObject::ShouldBeTakenByRat(Vector2 point) const {
    GameManager* game = GameManager::Instance();
    // The dungeon has to exist before the room is looked up below.
    if (game->IsLoadingLevel() || Dungeon::IsGenerating || !game->Dungeon()) return false;
    if (!gameObject()->IsActive() || IgnoredByRat) return false;
    Vector3 position = transform()->Position();
    // The position may lie in no room, so room can be null and is tested before use.
    const RoomHandler* room = game->Dungeon()->GetRoomFromPosition(IntXY(position, VectorConversions::Round));
    if (Is<NotePassiveItem>(this) || (Is<AmmoPickup>(this) && room && room->IsSecretRoom())) return false;
    if (RunFloor::Current().Has(FloorTrait::Maze)) return false;
    // Once beaten, the rat steals again only while some player holds the ring.
    if (RatBeatenAtPunchout && !PassiveItem::IsFlagSetAtAll(ClassInfoOf<RingOfRedudizaruzIvuItem>)) return false;
    // ItemIsBeingTakenByRat is shared by all pickups, so one theft under way holds off the others.
    // An item at the exact origin is left alone too.
    if (position == Vector3() || ItemIsBeingTakenByRat || IsPlayerWatching(point)) return false;
    if (!IsLevelOfRat() || !IsSomebodyAlive()) return false;
    if (encounterTrackable() && encounterTrackable()->UsesPurpleNotifications()) return false;
    if (Is<SilencerItem>(this)) return false;

    const PlayerController* player = game->GetPlayerClosestToPoint(point);
    // The player has to have left the item's room; two null rooms count as the same one.
    if (!player || player->CurrentRoom() == room) return false;
    // At the first attempt it is enough that the player is in another room. Later the player's
    // room must not be connected to the item's room either: from next door, the first theft goes
    // ahead and the second does not.
    if (m_numberTimesRatTheftAttempted == 0 || Is<RobotUnlockTelevisionItem>(this)) return true;
    // The next times it is more careful.
    return !player->CurrentRoom() || std::ranges::find(player->CurrentRoom()->connectedRooms, room) ==
                                         player->CurrentRoom()->connectedRooms.end();
}

static void SendRat(GameObject* rat, PickupObject* item) {
    ThievingRatGrabby* grabber = nullptr;
    // Searches each action in each state of the rat's machines. If several fit, the last one found
    // gets the item; if none does, the rat is left without a target.
    for (ScriptrailFsm* machine : rat->GetComponents<ScriptrailFsm>())
        for (const ScriptState* state : machine->states)
            for (ScriptAction* action : state->actions)
                if (auto* found = As<ThievingRatGrabby>(action)) grabber = found;
    if (grabber) grabber->TargetObject = item;
}

Routine PickupObject::HandleRatTheft() {
    constexpr float kDelay = 2;
    // The item may end during the wait, so self is asked again before a rat is made.
    Ref<PickupObject> self = this;
    // Both flags go up before the first wait, so that no other theft starts in the meantime.
    m_isBeingEyedByRat = ItemIsBeingTakenByRat = true;
    // Counted before the outcome is known, so an attempt that comes to nothing also makes the next
    // one more careful.
    ++m_numberTimesRatTheftAttempted;
    co_await GameSeconds(kDelay);
    GameObject* prefab = PrefabDatabase::Instance()->RedudizaruzIvuThief;
    // Whoever clears m_isBeingEyedByRat during the two seconds calls the theft off.
    if (self && m_isBeingEyedByRat && prefab) {
        // The rat appears half a unit to the left of the sprite's center.
        Vector2 place = sprite()->WorldCenter() + Vector2(-0.5f, 0);
        Ref<GameObject> rat = GameObject::Instantiate(prefab, place);
        // The target is set before the waiting begins. The routine then stays until the rat is
        // gone, which keeps the shared flag up and allows only one rat at a time.
        SendRat(rat, this);
        while (rat) co_await NextFrame();
    }
    ItemIsBeingTakenByRat = m_isBeingEyedByRat = false;
}
