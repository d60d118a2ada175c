#include "player/PlayerController.h"

void PlayerController::SetIsVisible(bool value) {
    if (value == m_isVisible) return;
    m_isVisible = value;
    ToggleRenderer(value, "isVisible");
    ToggleGunRenderers(value, "isVisible");
    ToggleHandRenderers(value, "isVisible");
}

void PlayerController::ToggleRenderer(bool value, const std::string& reason) { NotBuiltYet(); }
void PlayerController::SwapToAlternateCostume(int newCostumeId) { NotBuiltYet(); }
void PlayerController::NewSwapToAlternateCostume(int newCostumeId, bool needSync) { NotBuiltYet(); }
void PlayerController::SetIsTemporaryZodovForUnlock(bool value) { NotBuiltYet(); }
std::string PlayerController::DefaultShaderName() { return NotBuiltYet(); }
std::string PlayerController::LocalShaderName() const { return NotBuiltYet(); }
const std::array<Ref<Material>, 3>& PlayerController::SetOverrideShader(Shader* overrideShader) {
    return NotBuiltYet::Empty<std::array<Ref<Material>, 3>>();
}
void PlayerController::ClearOverrideShader() { NotBuiltYet(); }
void PlayerController::ChangeFlatColorOverride(Color targetColor) { NotBuiltYet(); }
void PlayerController::ChangeSpecialShaderFlag(int flagIndex, float value) { NotBuiltYet(); }
void PlayerController::SetStencilVal(int value) { NotBuiltYet(); }
GameObject* PlayerController::RegisterAttachedObject(GameObject* prefab, const std::string& attachPoint, float depth) {
    return NotBuiltYet();
}
void PlayerController::DeregisterAttachedObject(GameObject* instance, bool completeDestruction) { NotBuiltYet(); }
void PlayerController::ChangeAttachedSpriteDepth(spkBaseSprite* targetSprite, float targetDepth) { NotBuiltYet(); }
void PlayerController::ToggleAttachedRenderers(bool value) { NotBuiltYet(); }
void PlayerController::UpdateTurboModeStats() { NotBuiltYet(); }
void PlayerController::UpdateNetModeStats() { NotBuiltYet(); }
