#include "player/PlayerHandController.h"

CLASS(PlayerHandController, OrvikBehaviour, handHeightFromGun);

void PlayerHandController::InitializeWithPlayer(PlayerController* player, bool isPrimary) { NotBuiltYet(); }
void PlayerHandController::ToggleRenderers(bool value) { NotBuiltYet(); }
Material* PlayerHandController::SetOverrideShader(Shader* shader) { return NotBuiltYet(); }
void PlayerHandController::ClearOverrideShader() { NotBuiltYet(); }
void PlayerHandController::WhenStarted() { NotBuiltYet(); }
void PlayerHandController::EachFrameLate() { NotBuiltYet(); }
