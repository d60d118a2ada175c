#include "actors/HealthHaver.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "player/PlayerController.h"
#include "player/PlayerHandController.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameOptions.h"

void PlayerController::SetIsVisible(bool value) {
    if (value == m_isVisible) return;
    m_isVisible = value;
    ToggleRenderer(value, "isVisible");
    ToggleGunRenderers(value, "isVisible");
    ToggleHandRenderers(value, "isVisible");
}

void PlayerController::ToggleRenderer(bool value, const std::string& reason) {
    ChangeHideReasons(m_hideRenderers, value, reason);
    bool isShown = !m_hideRenderers.Value();
    SelfRenderer()->SetEnabled(isShown);
    ToggleAttachedRenderers(isShown);
    if (ShadowObject) ShadowObject->GetComponent<Renderer>()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isShown);
}

void PlayerController::ChangeHideReasons(OverridableBool& reasons, bool isShown, const std::string& reason) {
    if (reason.empty()) {
        reasons.ClearOverrides();
        if (!isShown) reasons.AddOverride("generic");
    } else {
        reasons.RemoveOverride("generic");
        reasons.SetOverride(reason, !isShown);
    }
}

void PlayerController::SwapToAlternateCostume(int newCostumeId) { NotBuiltYet(); }
void PlayerController::NewSwapToAlternateCostume(int newCostumeId, bool needSync) { NotBuiltYet(); }
void PlayerController::SetIsTemporaryZodovForUnlock(bool value) { NotBuiltYet(); }

std::string PlayerController::DefaultShaderName() {
    return GameOptions::SupportsStencil() ? "Orvik/PlayerShader" : "Orvik/PlayerShaderNoStencil";
}

std::string PlayerController::LocalShaderName() const {
    bool isParadox = characterIdentity == PlayableCharacters::Zodov || m_isTemporaryZodovForUnlock;
    return GameOptions::SupportsStencil() && isParadox ? "Orvik/PlayerShaderZodov" : DefaultShaderName();
}

const std::array<Ref<Material>, 3>& PlayerController::SetOverrideShader(Shader* overrideShader) {
    return NotBuiltYet::Empty<std::array<Ref<Material>, 3>>();
}

void PlayerController::ClearOverrideShader() {
    if (SelfRenderer() && SelfRenderer()->SharedMaterial())
        SelfRenderer()->OwnMaterial()->shader = ShaderCache::Acquire(LocalShaderName());
    for (PlayerHandController* hand : {primaryHand.Get(), secondaryHand.Get()})
        if (hand) hand->ClearOverrideShader();
}

void PlayerController::ChangeFlatColorOverride(Color targetColor) {
    for (spkBaseSprite* body : healthHaver()->bodySprites) {
        if (!body) continue;
        body->SetUsesOverrideMaterial(true);
        body->GetComponent<Renderer>()->OwnMaterial()->SetColor("_FlatColor", targetColor);
    }
}

void PlayerController::ChangeSpecialShaderFlag(int flagIndex, float value) { NotBuiltYet(); }
void PlayerController::SetStencilVal(int value) {
    SelfRenderer()->values.SetFloat("_StencilVal", static_cast<float>(value));
}
GameObject* PlayerController::RegisterAttachedObject(GameObject* prefab, const std::string& attachPoint, float depth) {
    return NotBuiltYet();
}
void PlayerController::DeregisterAttachedObject(GameObject* instance, bool completeDestruction) { NotBuiltYet(); }
void PlayerController::ChangeAttachedSpriteDepth(spkBaseSprite* targetSprite, float targetDepth) { NotBuiltYet(); }

void PlayerController::ToggleAttachedRenderers(bool value) {
    for (spkBaseSprite* attached : m_attachedSprites)
        if (attached) attached->GetComponent<Renderer>()->SetEnabled(value);
}

void PlayerController::UpdateTurboModeStats() { NotBuiltYet(); }
void PlayerController::UpdateNetModeStats() { NotBuiltYet(); }
