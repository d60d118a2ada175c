/*
 * Keeps a hand's sprite and its outline at the attach point of a gun, once per late frame, and
 * hides both when that point is missing or inactive. Start-up records the resting place and the
 * shader, on which the later frames and the end of a shader override depend. The drawing height is
 * worked out anew each frame from the gun's state.
 */
#include "player/PlayerHandController.h"

#include "combat/guns/Gun.h"
#include "core/OrvikUtility.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/DepthLookupManager.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

CLASS(PlayerHandController, OrvikBehaviour, handHeightFromGun);

void PlayerHandController::InitializeWithPlayer(PlayerController* player, bool isPrimary) {
    m_ownerPlayer = player;
    IsPlayerPrimary = isPrimary;
}

void PlayerHandController::WhenStarted() {
    m_startPosition = transform()->LocalPosition();
    sprite()->HeightOffGround = handHeightFromGun;
    DepthLookupManager::ProcessRenderer(renderer());
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), OUTLINE_DEPTH);
    m_cachedShader = renderer()->SharedMaterial()->shader;
}

void PlayerHandController::ToggleRenderers(bool value) {
    renderer()->SetEnabled(value);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), value);
}

Material* PlayerHandController::SetOverrideShader(Shader* shader) {
    Material* material = renderer()->OwnMaterial();
    material->shader = shader;
    return material;
}

void PlayerHandController::ClearOverrideShader() {
    // Only the shader goes back: values set on the material stay. Before WhenStarted has run there
    // is nothing to restore.
    if (m_cachedShader) SetOverrideShader(m_cachedShader);
}

void PlayerHandController::EachFrameLate() {
    if (attachPoint && attachPoint->gameObject()->IsActive()) {
        // Whatever else called ToggleRenderers is overruled here each frame, so lasting hiding
        // needs ForceRenderersOff; the hand still follows the gun meanwhile.
        ToggleRenderers(!ForceRenderersOff);
        transform()->SetPosition(OrvikUtility::QuantizeVector(attachPoint->Position()));
    } else {
        ToggleRenderers(false);
        transform()->SetLocalPosition(m_startPosition);
    }
    // Starts from the base height, so that lifts don't add up over frames.
    sprite()->HeightOffGround = handHeightFromGun + Lift();
    sprite()->UpdateZDepth();
}

// Some guns are drawn before the hands only while they fire.
float PlayerHandController::Lift() const {
    const Gun* gun = m_ownerPlayer ? m_ownerPlayer->CurrentGun() : nullptr;
    if (!gun || !gun->OnlyUsesIdleInWeaponBox || !gun->IsFiring()) return 0;
    bool isUp = gun->gunAngle >= GameActor::BACKFACING_ANGLE_MIN && gun->gunAngle <= GameActor::BACKFACING_ANGLE_MAX;
    // With the default 0.05, a primary player's hand reaches 0.55, another's 1.55.
    return isUp ? 0 : IsPlayerPrimary ? 0.5f : 1.5f;
}
