/*
 * Shows the picture of the map's camera on a quad in the GUI, small in the upper right corner or
 * over the whole view. The quad is moved out of its parent once, at creation. After that each late
 * update places it, picks its mask and border, and makes sure that the camera draws into the
 * texture that the quad's material shows. The GUI's camera is fetched at the start, and the
 * placing depends on it.
 */
#include "ui/MinimapRenderer.h"

#include "core/GameObjectExtensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvGUIManager.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"

CLASS(MinimapRenderer, Component, QuadTransform, MapMaskFullscreen, MapMaskSmallscreen);

static constexpr float kWide = 16.0f / 9;

Rect MinimapRenderer::MapRect() {
    const Minimap* map = Minimap::Instance();
    // Parts of the view, with y counted upwards: factors of 0.25 give the square from 0.75 to 1
    // both ways, and factors of 1 give the whole view.
    Rect rect(1 - map->currentXRectFactor, 1 - map->currentYRectFactor, map->currentXRectFactor,
              map->currentYRectFactor);
    GameManager* manager = GameManager::Instance();
    if (!GameManager::IsLocalCoop() || map->IsFullscreen() || manager->IsLoadingLevel()) return rect;
    // Above it is what the second player has.
    const PlayerController* second = manager->SecondaryPlayer();
    if (second && !second->IsGhost && !GameUIRoot::Instance()->HasRoomForFingers()) rect.y -= 0.0875f;
    return rect;
}

void MinimapRenderer::WhenCreated() {
    m_camera = GetComponent<Camera>();
    m_quadMaterial = QuadTransform->GetComponent<Renderer>()->OwnMaterial();
    QuadTransform->SetParent(QuadTransform->Parent()->Parent());
    SetLayerRecursively(QuadTransform->gameObject(), Layers::GUI);
}

void MinimapRenderer::WhenStarted() { m_uiCamera = GameUIRoot::Instance()->Manager()->RenderCamera(); }

void MinimapRenderer::EachFrameLate() {
    if (!GameManager::HasInstance()) return;
    static const ShaderProperty kMask = "_MaskTex", kBorder = "_Border";
    constexpr float kSmallBorder = 0.02f;
    const bool isLarge = Minimap::Instance()->IsFullscreen();
    PlaceQuad();
    m_quadMaterial->SetTexture(kMask, isLarge ? MapMaskFullscreen : MapMaskSmallscreen);
    m_quadMaterial->SetFloat(kBorder, isLarge ? 0 : kSmallBorder);
    UpdateTarget();
}

void MinimapRenderer::PlaceQuad() const {
    Rect rect = MapRect();
    float size = m_uiCamera->orthographicSize, aspect = m_uiCamera->Aspect();
    Vector3 camera = m_uiCamera->transform()->Position();
    // The width follows 16:9 whatever the screen's aspect, as the texture does, while the position
    // below uses the real aspect. With a full rect the terms cancel and the quad stands at the
    // camera's centre.
    Vector3 scale(rect.width * 2 * size * kWide, rect.height * 2 * size, 1);
    float margin = Minimap::Instance()->IsFullscreen() ? 0 : 0.2f * size;
    QuadTransform->SetLocalScale(scale);
    QuadTransform->SetPosition(
        {camera.x + (2 * rect.x - 1) * size * aspect + scale.x * (aspect / kWide) * 0.5f - margin,
         camera.y + (2 * rect.y - 1) * size + scale.y * 0.5f, 3});
}

void MinimapRenderer::UpdateTarget() {
    bool isFine = GameManager::Options()->m_shaderQuality == GameOptions::GenericHighMedLowOption::HIGH;
    int width = isFine ? 1920 : 960, height = isFine ? 1080 : 540;
    // A change of quality shows as a change of width. The old texture goes back first, and a new
    // one is taken only when the field is null.
    if (m_currentQuadRenderTexture && m_currentQuadRenderTexture->Width() != width)
        RenderTarget::GiveBack(m_currentQuadRenderTexture);
    if (!m_currentQuadRenderTexture) {
        m_currentQuadRenderTexture = RenderTarget::Take(width, height, 24);
        m_quadMaterial->SetMainTexture(m_currentQuadRenderTexture);
    }
    m_camera->target = m_currentQuadRenderTexture;
}

void MinimapRenderer::WhenDestroyed() { RenderTarget::GiveBack(m_currentQuadRenderTexture); }
