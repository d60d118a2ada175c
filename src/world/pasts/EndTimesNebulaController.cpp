/*
 * Switches one nebula camera between two uses. At first it draws into a texture that the portal
 * material and the global shader values share, and it runs only while a registered visual is in
 * sight. BecomeActive gives that texture back and hands the camera to the Pixelator as an
 * additional background camera. m_isActive tells EachFrame which of the two holds, and so whether
 * the camera is still switched by visibility or the background quad is fitted to the screen.
 */
#include "world/pasts/EndTimesNebulaController.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"

CLASS(EndTimesNebulaController, Component, NebulaCamera, NebulaClouds, BGQuad);

void EndTimesNebulaController::WhenStarted() { StartRoutine(Prepare()); }

Routine EndTimesNebulaController::Prepare() {
    co_await NextFrame();
    BecomePartiallyActive();
    co_await Seconds(0.5f);
    NebulaCamera->SetEnabled(false);
}

void EndTimesNebulaController::BecomePartiallyActive() {
    // Gives back the target of an earlier call before another is taken, so that no two are held.
    ClearRT();
    const Pixelator* pixelator = Pixelator::Instance();
    m_partiallyActiveRenderTarget =
        RenderTarget::Take(pixelator->CurrentMacroResolutionX, pixelator->CurrentMacroResolutionY);
    NebulaCamera->SetEnabled(true);
    NebulaCamera->target = m_partiallyActiveRenderTarget;
    m_portalMaterial = OrvikResources::Load<Material>("Shaders/DarkPortalMaterial");
    if (m_portalMaterial) m_portalMaterial->SetTexture("_PortalTex", m_partiallyActiveRenderTarget);
    GlobalShaderValues().SetTexture("_EndTimesVortex", m_partiallyActiveRenderTarget);
    if (NebulaClouds) NebulaClouds->Destroy();
}

void EndTimesNebulaController::BecomeActive() {
    // From here on EachFrame leaves out UpdateCamera, which could switch the camera off again.
    m_isActive = true;
    NebulaCamera->SetEnabled(true);
    ClearRT();
    Pixelator::Instance()->AdditionalBGCamera = NebulaCamera;
}

void EndTimesNebulaController::BecomeInactive(bool destroy) {
    m_isActive = false;
    // If another camera has taken the slot since, it stays there.
    if (Pixelator::HasInstance() && Pixelator::Instance()->AdditionalBGCamera == NebulaCamera)
        Pixelator::Instance()->AdditionalBGCamera = nullptr;
    if (destroy) gameObject()->Destroy();
}

void EndTimesNebulaController::ClearRT() {
    if (!m_partiallyActiveRenderTarget) return;
    // This also runs on destruction, when the camera may already be gone. A target that is not
    // ours is left on it.
    if (NebulaCamera && NebulaCamera->target == m_partiallyActiveRenderTarget) NebulaCamera->target = nullptr;
    RenderTarget::GiveBack(m_partiallyActiveRenderTarget);
}

void EndTimesNebulaController::EachFrame() {
    if (!m_isActive && !GameManager::Instance()->IsLoadingLevel()) UpdateCamera();
    // The height stays 9 and the width follows the aspect: 16 at 16:9, 12 at 4:3.
    if (m_isActive && BGQuad) BGQuad->SetLocalScale({16 * OrvikCameraUtility::ASPECT() / (16.0f / 9), 9, 1});
    if (m_portalMaterial) TellPortalsOfPlayers();
}

// While there are no players and the quality is high enough, the camera stays as it was.
void EndTimesNebulaController::UpdateCamera() {
    using Quality = GameOptions::GenericHighMedLowOption;
    const Quality quality = GameManager::Options()->m_shaderQuality;
    if (quality == Quality::LOW || quality == Quality::VERY_LOW)
        NebulaCamera->SetEnabled(false);
    else if (!GameManager::Instance()->AllPlayers().empty())
        NebulaCamera->SetEnabled(m_partiallyActiveRenderTarget &&  // without it the nebula would cover the screen
                                 std::ranges::any_of(NebulaRegisteredVisuals, [](const Ref<Renderer>& visual) {
                                     return visual && visual->IsVisible();
                                 }));
}

void EndTimesNebulaController::TellPortalsOfPlayers() {
    GameManager* game = GameManager::Instance();
    const PlayerController* first = game->PrimaryPlayer();
    if (!first) return;
    const bool isCoop = GameManager::IsLocalCoop();
    const PlayerController* second = isCoop ? game->SecondaryPlayer() : nullptr;
    // Both players share one vector, first in x and y, second in z and w. Without a second player
    // the latter two are zero.
    const Vector2 a = first->CenterPosition(), b = second ? second->CenterPosition() : Vector2();
    static const ShaderProperty kPlayerPos = "_PlayerPos";
    m_portalMaterial->SetVector(kPlayerPos, {a.x, a.y, b.x, b.y});
}
