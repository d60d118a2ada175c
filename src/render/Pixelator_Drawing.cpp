#include "core/OrvikCameraUtility.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/scene/Transform.h"
#include "input/CameraController.h"
#include "modes/PunchoutController.h"
#include "render/BloomEffect.h"
#include "render/GenericFullscreenEffect.h"
#include "render/OcclusionLayer.h"
#include "render/Pixelator.h"
#include "render/ShaderCache.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/FinalIntroSequenceManager.h"

using Quality = GameOptions::GenericHighMedLowOption;

// --- One frame ---

void Pixelator::AfterImage(RenderTarget* source, RenderTarget* target) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const DungeonData* data = dungeon ? dungeon->data.Get() : nullptr;
    if (!data || data->cellData.empty())
        return Log::Warning("No dungeon data found! {0} {1} {2}", !dungeon, !data, !data || data->cellData.empty());

    const GameOptions* options = GameManager::Options();
    bool isPretty = IsInIntro() || PunchoutController::IsActive;
    if (options->m_shaderQuality == Quality::VERY_LOW && !isPretty && !IsInTitle()) {
        PrepareLowQuality();
        return RenderGame_Combined(source, target, CoreRenderMode::LOW_QUALITY);
    }
    if (m_gammaEffect && !m_gammaEffect->IsEnabled()) {
        if (m_vignetteMaterial) m_vignetteMaterial->SetTexture("_OcclusionMap", m_occluder->SourceOcclusionTexture());
        m_gammaEffect->SetEnabled(true);
    }
    if (options->CurrentPreferredScalingMode() == GameOptions::PreferredScalingMode::UNIFORM_SCALING_FAST &&
        !isPretty) {
        PrepareFastScaling();
        return RenderGame_Combined(source, target, CoreRenderMode::FAST_SCALING);
    }
    if (m_backupFadeMaterial) m_fadeMaterial = std::exchange(m_backupFadeMaterial, nullptr);
    RenderGame_Pretty(source, target);
}

void Pixelator::RenderGame_Pretty(RenderTarget* source, RenderTarget* target) {
    const CameraController* controller = GameManager::Instance()->MainCameraController();
    bool isZooming = controller && controller->IsCurrentlyZoomIntermediate();
    HideHandsForCachedFrame();
    RenderOptionalMaps();
    UpdateBloom();
    CheckSize();
    DoOcclusionUpdate(m_vignetteMaterial);

    // The world is drawn from a place on the grid of its pixels, with some more around; what is shown of it follows the
    // camera's real place.
    const Vector3 cachedPosition = m_camera->transform()->Position();
    const Vector3 quantizedPosition = QuantizedCameraPosition() - Vector3(kPixel, kPixel);
    const IntVector2 seen = CoreSize(), size = seen + IntVector2(extraPixels, extraPixels);
    const float plainSize = m_camera->orthographicSize;
    const float scaledSize = plainSize * static_cast<float>(size.y) * static_cast<float>(overrideTileScale) /
                             static_cast<float>(CurrentMacroResolutionY);
    MoveCamera(quantizedPosition);
    SetUpStackCamera(scaledSize);

    TargetRef preBackground = RenderPreBackground(source);
    TargetRef core = RenderTarget::Take(size.x, size.y, kDepthBits, m_renderFormat);
    RenderWorld(core, WorldLayers());
    TargetRef depth = core;
    if (AdditionalCoreStackRenderPass) {
        core = RenderTarget::Take(size.x, size.y, kDepthBits, m_renderFormat);
        Graphics::Copy(depth, core, AdditionalCoreStackRenderPass);
    }
    RenderTarget::GiveBack(preBackground);
    CalculateDepixelatedOffset(cachedPosition, quantizedPosition, core);

    TargetRef lighting = RenderTarget::Take(source->Width(), source->Height(), 0, m_renderFormat);
    RenderGBuffer(depth, lighting);
    if (depth != core) RenderTarget::GiveBack(depth);
    StackCamera()->orthographicSize = plainSize;

    auto takeScreen = [&] { return RenderTarget::Take(source->Width(), source->Height(), kDepthBits, m_renderFormat); };
    TargetRef stretched = takeScreen(), image = takeScreen();
    Graphics::Copy(core, stretched, m_partialCopyMaterial);
    UpdateGamma();
    if (m_vignetteMaterial) m_vignetteMaterial->SetTexture("_GBuffer", lighting);
    Graphics::Copy(stretched, image, m_vignetteMaterial);

    MoveToScreenPixel(cachedPosition);
    RenderStack(image, Layers::Mask({Layers::Unoccluded}), CameraClearFlags::Depth);
    MoveCamera(cachedPosition);
    RunAdditionalRenderPasses(image);

    if (m_fadeMaterial) {
        m_fadeMaterial->SetFloat("_Saturation", saturation);
        m_fadeMaterial->SetFloat("_Fade", fade);
    }
    if (CompositePixelatedUnfadedLayer)
        MoveCamera(cachedPosition - Vector3(kPixel, kPixel));
    else
        MoveToScreenPixel(cachedPosition);
    ShowFaded(image, target);
    MoveCamera(cachedPosition);

    for (TargetRef* buffer : {&lighting, &stretched, &image}) RenderTarget::GiveBack(*buffer);
    if (!isZooming) RenderTarget::GiveBack(core);  // while it does, nobody will ask for one of this size again
    m_camera->cullingMask = StackCamera()->cullingMask = 0;
}

// --- Its steps ---

int Pixelator::WorldLayers() const {
    return Layers::Mask({Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::Water, Layers::FG_Critical,
                         Layers::FG_Reflection}) |
           (m_isUnpixelatedInWorld ? Layers::Mask({Layers::Unpixelated}) : 0);
}

void Pixelator::MoveCamera(Vector3 position) { m_camera->transform()->SetPosition(position); }

// For what is drawn in the screen's own pixels. The world is shown one large pixel to the lower left as well.
void Pixelator::MoveToScreenPixel(Vector3 position) {
    float pixelsPerUnit = 16 * ScaleTileScale;
    auto snap = [&](float v) { return std::floor(v * pixelsPerUnit) / pixelsPerUnit; };
    MoveCamera({snap(position.x) - kPixel, snap(position.y) - kPixel, snap(position.z)});
}

void Pixelator::SetUpStackCamera(float orthographicSize) {
    Camera* camera = StackCamera();
    camera->CopyFrom(m_camera);
    camera->orthographicSize = orthographicSize;
    camera->rect = {0, 0, 1, 1};
}

void Pixelator::RenderStack(RenderTarget* target, int cullingMask, CameraClearFlags clearFlags, Color background) {
    Camera* camera = StackCamera();
    camera->target = target;
    camera->cullingMask = cullingMask;
    camera->clearFlags = clearFlags;
    camera->backgroundColor = background;
    camera->Render();
    camera->target = nullptr;
}

// By a camera of its own, which draws at no other time.
static void RenderBackground(Camera* camera, RenderTarget* target) {
    camera->SetEnabled(false);
    camera->clearFlags = CameraClearFlags::SolidColor;
    camera->backgroundColor = Color::Black();
    camera->target = target;
    camera->Render();
    camera->target = nullptr;
}

Pixelator::TargetRef Pixelator::RenderPreBackground(const RenderTarget* source) {
    if (!AdditionalPreBGCamera) return nullptr;
    TargetRef buffer = RenderTarget::Take(source->Width(), source->Height(), kDepthBits, m_renderFormat);
    RenderBackground(AdditionalPreBGCamera, buffer);
    GlobalShaderValues().SetTexture("_PreBackgroundTex", buffer);
    return buffer;
}

void Pixelator::RenderWorld(RenderTarget* core, int worldLayers) {
    if (AdditionalBGCamera) RenderBackground(AdditionalBGCamera, core);
    RenderStack(core, Layers::Mask({Layers::BG_Nonsense, Layers::BG_Critical}),
                AdditionalBGCamera ? CameraClearFlags::Nothing : CameraClearFlags::SolidColor, Color::Black());
    RenderStack(core, worldLayers, CameraClearFlags::Depth);
}

void Pixelator::CalculateDepixelatedOffset(Vector3 cachedPosition, Vector3 quantizedPosition,
                                           const RenderTarget* core) {
    IntVector2 seen = CoreSize();
    auto width = static_cast<float>(core->Width()), height = static_cast<float>(core->Height());
    Vector2 offset = (cachedPosition - quantizedPosition) * 16;
    Vector4 range(offset.x / width, offset.y / height, (offset.x + static_cast<float>(seen.x)) / width,
                  (offset.y + static_cast<float>(seen.y)) / height);
    m_partialCopyMaterial->SetVector("_UVRange", range);
    m_maskCombinerMaterial->SetVector("_UVRange", range);
}

void Pixelator::UpdateGamma() {
    if (m_gammaEffect && !m_gammaLocked)
        m_gammaEffect->ActiveMaterial()->SetFloat("_GammaGamma",
                                                  m_gammaAdjustment + 2 - GameManager::Options()->m_gamma);
}

// The layer "Unfaded" goes over the picture, from where the camera stands now.
void Pixelator::ShowFaded(RenderTarget* image, RenderTarget* target) {
    constexpr int kUnfaded = Layers::Mask({Layers::Unfaded});
    bool hasUnfaded = DoFinalNonFadedLayer && m_fadeMaterial;
    if (!hasUnfaded || !CompositePixelatedUnfadedLayer) {
        Graphics::Copy(image, target, m_fadeMaterial);
        if (hasUnfaded) RenderStack(target, kUnfaded, CameraClearFlags::Depth);
        return;
    }
    if (!m_compositor) m_compositor = New<Material>(ShaderCache::Acquire("Hidden/SimpleCompositor"));
    TargetRef faded = RenderTarget::Take(target->Width(), target->Height());
    TargetRef layer = RenderTarget::Take(OrvikCameraUtility::H_PIXELS(), OrvikCameraUtility::V_PIXELS(), kDepthBits);
    Graphics::Copy(image, faded, m_fadeMaterial);
    RenderStack(layer, kUnfaded, CameraClearFlags::SolidColor, {1, 0, 0, 0});
    m_compositor->SetTexture("_BaseTex", faded);
    m_compositor->SetTexture("_LayerTex", layer);
    Graphics::Copy(layer, target, m_compositor);
    RenderTarget::GiveBack(faded);
    RenderTarget::GiveBack(layer);
}

bool Pixelator::DoBloom() const {
    Quality quality = GameManager::Options()->m_shaderQuality;
    return ManualDoBloom && quality != Quality::LOW && quality != Quality::VERY_LOW;
}

void Pixelator::UpdateBloom() {
    if (!m_bloom) return;
    const Foyer* hub = Foyer::FoyerExist() ? Foyer::Instance() : nullptr;
    bool isIntroPlaying = hub && hub->IntroDoer && hub->IntroDoer->IsDoingIntro;
    m_bloom->SetEnabled(DoBloom() && !isIntroPlaying);
}

// --- The materials of effects ---

void Pixelator::RegisterAdditionalRenderPass(Material* pass) {
    auto isPass = [&](const RenderPass& entry) { return entry.material == pass; };
    if (std::ranges::none_of(m_additionalRenderPasses, isPass)) m_additionalRenderPasses.push_back({pass});
}

void Pixelator::DeregisterAdditionalRenderPass(Material* pass) {
    std::erase_if(m_additionalRenderPasses, [&](const RenderPass& entry) { return entry.material == pass; });
}

void Pixelator::RunAdditionalRenderPasses(TargetRef& image) {
    for (RenderPass& pass : m_additionalRenderPasses) {
        TargetRef next = RenderTarget::Take(image->Width(), image->Height(), image->DepthBits(), image->Format());
        Graphics::Copy(image, next, pass.material);
        // The first frame only makes the device ready for it.
        if (std::exchange(pass.isInitialized, true)) std::swap(image, next);
        RenderTarget::GiveBack(next);
    }
}
