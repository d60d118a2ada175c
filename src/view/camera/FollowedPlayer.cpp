#include "view/camera/FollowedPlayer.h"

#include "player/PlayerController.h"
#include "run/GameManager.h"

PlayerController* FollowedPlayer() {
    PlayerController* first = GameManager::Instance()->PrimaryPlayer();
    if (!GameManager::IsLocalCoop() || !first || !first->IsGhost) return first;
    PlayerController* second = GameManager::Instance()->SecondaryPlayer();
    return second && !second->IsGhost ? second : first;
}
