/*
 * Puts the picture of a second camera into the image that this object's own camera has just
 * rendered. AfterImage brings m_renderTarget to the right size, lets slaveCamera render into it,
 * and joins both pictures in a temporary buffer that goes to the target through m_renderMaterial.
 * WhenStarted has to come first, as Initialize makes the materials and keeps the culling mask that
 * RenderSlaveCamera needs. Without a Pixelator there is no m_renderTarget, and the source is
 * copied straight to the target.
 */
#include "view/Pixelator_Simple.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Transform.h"
#include "guikit/qvGUICamera.h"
#include "guikit/qvGUIManager.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

CLASS(Pixelator_Simple, Component, renderShader, upsideDownShader, slaveCamera);

static bool NeedsFineText() {
    using Language = GameOptions::TombrelSupportedLanguages;
    Language language = GameManager::Options()->m_currentLanguage;
    return language == Language::JAPANESE || language == Language::CHINESE || language == Language::KOREAN ||
           language == Language::RUSSIAN;
}

void Pixelator_Simple::SetRenderMaterial(Material* material) { m_renderMaterial = material; }

void Pixelator_Simple::WhenStarted() {
    if (auto* guiCamera = slaveCamera->GetComponent<qvGUICamera>())
        if (Transform* parent = guiCamera->transform()->Parent())
            if (auto* manager = parent->GetComponent<qvGUIManager>()) manager->overrideCamera = true;
    Initialize();
}

void Pixelator_Simple::Initialize() {
    // A second call changes nothing, so a material set afterwards through SetRenderMaterial stays.
    if (m_initialized) return;
    m_initialized = true;
    if (renderShader) m_renderMaterial = New<Material>(renderShader.Get());
    if (upsideDownShader) m_upsideDownMaterial = New<Material>(upsideDownShader.Get());
    // RenderSlaveCamera puts this mask back after CopyFrom, which takes over the settings of the
    // other camera.
    m_cachedCullingMask = slaveCamera->cullingMask;
}

void Pixelator_Simple::RebuildRenderTarget(const RenderTarget* source) {
    Pixelator* pixelator = Pixelator::Instance();
    if (!pixelator) {
        m_renderTarget = nullptr;
        return;
    }
    // The part of the window that shows the game has its pixels, and the whole window as many more as it is larger.
    const Rect part = pixelator->GetComponent<Camera>()->rect;
    bool isFine = NeedsFineText();
    // With a macro resolution 480 wide and a part of 0.8, the target is 600 wide.
    int width = isFine ? source->Width() : Mathf::RoundToInt(pixelator->CurrentMacroResolutionX / part.width);
    int height = isFine ? source->Height() : Mathf::RoundToInt(pixelator->CurrentMacroResolutionY / part.height);
    if (!m_renderTarget || m_renderTarget->Width() != width || m_renderTarget->Height() != height)
        m_renderTarget = New<RenderTarget>(width, height, 16);
}

void Pixelator_Simple::RenderSlaveCamera(RenderTarget* into) {
    Transform* place = slaveCamera->transform();
    const Rect part = slaveCamera->rect;
    // The copy comes first, so that the camera's own mask and rect and the transparent background
    // are set on top of it.
    slaveCamera->CopyFrom(m_camera);
    place->SetPosition(place->Position() + CameraController::PLATFORM_CAMERA_OFFSET);
    slaveCamera->cullingMask = m_cachedCullingMask;
    slaveCamera->rect = part;
    slaveCamera->clearFlags = CameraClearFlags::SolidColor;
    slaveCamera->backgroundColor = Color::Clear();
    slaveCamera->target = into;
    slaveCamera->Render();
    slaveCamera->target = nullptr;
    place->SetPosition(place->Position() - CameraController::PLATFORM_CAMERA_OFFSET);
}

void Pixelator_Simple::AfterImage(RenderTarget* source, RenderTarget* target) {
    if (!m_camera) m_camera = GetComponent<Camera>();
    RebuildRenderTarget(source);
    if (!m_renderTarget) return Graphics::Copy(source, target, m_renderMaterial);

    // In the pixels of the game at once, so that letters keep all their strokes.
    RenderSlaveCamera(m_renderTarget);
    // Taken for this one image and given back below, whichever branch runs.
    Ref<RenderTarget> buffer = RenderTarget::Take(source->Width(), source->Height(), source->DepthBits());
    if (m_renderMaterial) {
        Graphics::Copy(source, buffer);
        // The source is already in the buffer, so m_renderMaterial then works on both pictures
        // together.
        Graphics::Copy(m_renderTarget, buffer, m_upsideDownMaterial);
        Graphics::Copy(buffer, target, m_renderMaterial);
    } else {
        Log::Error("Failing...");
        Graphics::Copy(source, target);
    }
    RenderTarget::GiveBack(buffer);
}
