/*
 * Picks which of two players the picture goes by, for his place and his room, and tells when the
 * partner's fight is not its concern. Nothing is kept between calls, so an answer changes as soon
 * as a player falls or a room is sealed.
 */
#include "view/camera/FollowedPlayer.h"

#include "actors/HealthHaver.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

bool CountsInView(const PlayerController* player) {
    return player && !player->IsGhost && player->healthHaver()->IsAlive();
}

PlayerController* FollowedPlayer() {
    PlayerController* first = GameManager::Instance()->PrimaryPlayer();
    if (!GameManager::IsLocalCoop() || !first || CountsInView(first)) return first;
    PlayerController* second = GameManager::Instance()->SecondaryPlayer();
    // When neither of the two counts it is still the first, so the result is null only without a
    // primary player.
    return CountsInView(second) ? second : first;
}

static bool IsShutIn(const PlayerController* player) {
    return CountsInView(player) && player->CurrentRoom() && player->CurrentRoom()->IsSealed();
}

PlayerController* PlayerWhoseRoomIsShown() {
    PlayerController* followed = FollowedPlayer();
    PlayerController* partner =
        GameManager::IsLocalCoop() ? GameManager::Instance()->GetOtherPlayer(followed) : nullptr;
    // IsShutIn is false for null, so without a partner, or with both shut in, it stays with the
    // followed one.
    return !IsShutIn(followed) && IsShutIn(partner) ? partner : followed;
}

bool IsFightElsewhere() {
    if (!GameNetPortal::IsMultiplayerMode()) return false;
    const PlayerController* own = GameManager::Instance()->PrimaryPlayer();
    const PlayerController* partner = GameManager::Instance()->SecondaryPlayer();
    const RoomHandler* fight = partner ? partner->CurrentRoom() : nullptr;
    // False in the same room, and while either has no room.
    return fight && fight->HaveBoss() && own && own->CurrentRoom() && own->CurrentRoom() != fight;
}

Vector2 PlaceInView(const PlayerController& player) {
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    if (camera && player.IsPrimaryPlayer() && camera->UseOverridePlayerOnePosition)
        return camera->OverridePlayerOnePosition;
    if (camera && !player.IsPrimaryPlayer() && camera->UseOverridePlayerTwoPosition)
        return camera->OverridePlayerTwoPosition;
    return player.SmoothedCameraCenter();
}
