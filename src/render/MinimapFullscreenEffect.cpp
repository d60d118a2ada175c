/*
 * Draws the map with a second camera into a temporary target and joins it with the picture through
 * a material. WhenCreated takes the culling mask away from the component's own camera, and
 * AfterImage lends it to the slave camera, so that what it selects is drawn there instead. In the
 * foyer the picture is passed on unchanged.
 */
#include "render/MinimapFullscreenEffect.h"

#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "render/MinimapRenderer.h"
#include "run/GameManager.h"

CLASS(MinimapFullscreenEffect, Component, shader, materialInstance, slaveCamera);

// Takes effect at the next AfterImage. A material set before WhenCreated is replaced there.
void MinimapFullscreenEffect::SetMaterial(Material* material) { m_material = material; }

void MinimapFullscreenEffect::WhenCreated() {
    m_camera = GetComponent<Camera>();
    // The exchange keeps the old mask and leaves 0, so this camera draws no objects itself. The
    // mask is read only here, so later changes to it do not reach the map.
    m_cachedCullingMask = std::exchange(m_camera->cullingMask, 0);
    // The shader is needed only when no materialInstance is given.
    m_material = materialInstance ? materialInstance : New<Material>(shader.Get());
}

void MinimapFullscreenEffect::AfterImage(RenderTarget* source, RenderTarget* target) {
    if (GameManager::Instance()->IsFoyer()) return Graphics::Copy(source, target);
    Ref<RenderTarget> map = RenderTarget::Take(source->Width(), source->Height(), 24);
    // Has to come before the settings below, which it would otherwise overwrite, the mask with the
    // emptied one.
    slaveCamera->CopyFrom(m_camera);
    slaveCamera->clearFlags = CameraClearFlags::SolidColor;
    slaveCamera->cullingMask = m_cachedCullingMask;
    slaveCamera->target = map;
    slaveCamera->Render();
    // Let go before the target is given back, so that the slave camera does not hold one that
    // others may take.
    slaveCamera->target = nullptr;

    Rect rect = MinimapRenderer::MapRect(), view = OrvikCameraUtility::GetRect();
    m_material->SetTexture("_BGTex", map);
    m_material->SetVector("_BGTexUV", {rect.x, rect.y, rect.width, rect.height});
    // Offsets are added and sizes multiplied: a map rect of (0.5, 0.5, 0.25, 0.25) and a view of
    // (0.1, 0, 0.8, 1) give (0.6, 0.5, 0.2, 0.25).
    m_material->SetVector("_CameraRect",
                          {rect.x + view.x, rect.y + view.y, rect.width * view.width, rect.height * view.height});
    Graphics::Copy(source, target, m_material);
    RenderTarget::GiveBack(map);
}
