#include "player/PlayerController.h"

void PlayerController::ToggleOrbitals(bool value) { NotBuiltYet(); }
void PlayerController::ToggleFollowerRenderers(bool value) { NotBuiltYet(); }
void PlayerController::ToggleFollowerShow(bool isShow, bool isSync) { NotBuiltYet(); }
void PlayerController::WarpFollowersToPlayer(bool excludeCompanions) { NotBuiltYet(); }
void PlayerController::WarpCompanionsToPlayer(bool isRoomSealWarp) { NotBuiltYet(); }
