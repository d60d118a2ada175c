/*
 * Draws one frame of the game. AfterImage picks between low quality, fast scaling and the full
 * way, RenderGame_Pretty. The full way draws the world into a buffer called the core, works out
 * the lighting, stretches the core to the size of the source, joins the two, and then adds the
 * unpixelated layer, the extra passes and the fade. The steps share m_view, which FindView sets
 * first, and one stack camera, which LookAtCore or LookAtScreen must place before RenderStack
 * draws with it. Buffers are taken and given back by hand.
 */
#include "core/GameObjectExtensions.h"
#include "core/OrvikCameraUtility.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Transform.h"
#include "input/CameraController.h"
#include "modes/PunchoutController.h"
#include "player/PlayerController.h"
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
    // Without cells the frame ends here, and the target keeps what it held.
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const DungeonData* data = dungeon ? dungeon->data.Get() : nullptr;
    if (!data || data->cellData.empty())
        return Log::Warning("No dungeon data found! {0} {1} {2}", !dungeon, !data, !data || data->cellData.empty());

    const GameOptions* options = GameManager::Options();
    // The intro and the punchout get the full way whatever the options say. The title is spared
    // low quality only, and may still be drawn with fast scaling.
    bool isPretty = IsInIntro() || PunchoutController::IsActive;
    if (options->m_shaderQuality == Quality::VERY_LOW && !isPretty && !IsInTitle()) {
        PrepareLowQuality();
        return RenderGame_Combined(source, target, CoreRenderMode::LOW_QUALITY);
    }
    // Reached when low quality was not chosen. It does its work only in a frame that finds the
    // effect switched off.
    if (m_gammaEffect && !m_gammaEffect->IsEnabled()) {
        if (m_vignetteMaterial) m_vignetteMaterial->SetTexture("_OcclusionMap", m_occluder->SourceOcclusionTexture());
        m_gammaEffect->SetEnabled(true);
    }
    if (options->CurrentPreferredScalingMode() == GameOptions::PreferredScalingMode::UNIFORM_SCALING_FAST &&
        !isPretty) {
        PrepareFastScaling();
        return RenderGame_Combined(source, target, CoreRenderMode::FAST_SCALING);
    }
    // The exchange empties the backup, so the fade material is put back once and later frames
    // leave it alone.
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
    // LookAtCore and LookAtScreen move the main camera along with the stack camera, so its place
    // is kept here and restored near the end.
    const Vector3 position = m_camera->transform()->Position();
    m_view = FindView();
    DoOcclusionUpdate(m_vignetteMaterial);

    TargetRef core = RenderWorld(source, WorldLayers());
    // This also sets up m_partialCopyMaterial, so it has to come before the copy of the core
    // below. The material reads the returned mask during that copy, which is why the mask is held
    // until the end.
    TargetRef followed = RenderFollowedPlayer(core, m_partialCopyMaterial);
    TargetRef lighting = RenderTarget::Take(source->Width(), source->Height(), 0, m_renderFormat);
    RenderGBuffer(core, lighting);

    auto takeScreen = [&] { return RenderTarget::Take(source->Width(), source->Height(), kDepthBits, m_renderFormat); };
    TargetRef stretched = takeScreen(), image = takeScreen();
    Graphics::Copy(core, stretched, m_partialCopyMaterial);
    UpdateGamma();
    // Here the lighting meets the picture: the vignette material reads it while it copies the
    // stretched core.
    if (m_vignetteMaterial) m_vignetteMaterial->SetTexture("_GBuffer", lighting);
    Graphics::Copy(stretched, image, m_vignetteMaterial);

    // The steps before left the stack camera framing the core. The next layer is drawn at the size
    // of the screen, so the camera has to be moved first.
    LookAtScreen();
    RenderStack(image, Layers::Mask({Layers::Unoccluded}), CameraClearFlags::Depth);
    RunAdditionalRenderPasses(image);

    if (m_fadeMaterial) {
        m_fadeMaterial->SetFloat("_Saturation", saturation);
        m_fadeMaterial->SetFloat("_Fade", fade);
    }
    // Still needs the camera where LookAtScreen put it, so the main camera goes back only
    // afterwards.
    ShowFaded(image, target);
    MoveCamera(position);

    // The extra passes may have swapped the image for another buffer, so it is the present one
    // that goes back. The followed mask is null when nobody had to be shifted.
    for (TargetRef* buffer : {&lighting, &stretched, &image, &followed}) RenderTarget::GiveBack(*buffer);
    if (!isZooming) RenderTarget::GiveBack(core);  // while it does, nobody will ask for one of this size again
    // With a mask of 0 a camera draws no layer. RenderStack sets the stack camera's mask anew for
    // each draw.
    m_camera->cullingMask = StackCamera()->cullingMask = 0;
}

// --- Its steps ---

int Pixelator::WorldLayers() const {
    // RenderFollowedPlayer tests the player's parts against the same layers, so a layer added here
    // counts there too.
    return Layers::Mask({Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::Water, Layers::FG_Critical,
                         Layers::FG_Reflection}) |
           (m_isUnpixelatedInWorld ? Layers::Mask({Layers::Unpixelated}) : 0);
}

void Pixelator::MoveCamera(Vector3 position) { m_camera->transform()->SetPosition(position); }

// The main camera moves first, because the stack camera is then copied from it. Height and rect
// come after the copy, which would overwrite them.
void Pixelator::PlaceStackCamera(Vector3 position, float height) {
    MoveCamera(position);
    Camera* camera = StackCamera();
    camera->CopyFrom(m_camera);
    camera->orthographicSize = height;
    camera->rect = {0, 0, 1, 1};
}

void Pixelator::LookAtCore() { PlaceStackCamera(m_view.corePosition, m_view.coreHeight); }
void Pixelator::LookAtScreen() { PlaceStackCamera(m_view.position, m_camera->orthographicSize); }

// Draws from wherever the camera was last placed. The background matters only when the flags clear
// to a solid colour. The target is taken off again, so that the camera does not hold on to a
// buffer its caller gives back.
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

// The shaders find the buffer through a global name, so it has to live until the world is drawn;
// RenderWorld then gives it back.
Pixelator::TargetRef Pixelator::RenderPreBackground(const RenderTarget* source) {
    if (!AdditionalPreBGCamera) return nullptr;
    TargetRef buffer = RenderTarget::Take(source->Width(), source->Height(), kDepthBits, m_renderFormat);
    RenderBackground(AdditionalPreBGCamera, buffer);
    GlobalShaderValues().SetTexture("_PreBackgroundTex", buffer);
    return buffer;
}

Pixelator::TargetRef Pixelator::RenderWorld(const RenderTarget* source, int worldLayers) {
    auto take = [&] { return RenderTarget::Take(m_view.coreSize.x, m_view.coreSize.y, kDepthBits, m_renderFormat); };
    LookAtCore();
    TargetRef preBackground = RenderPreBackground(source), core = take();
    if (AdditionalBGCamera) RenderBackground(AdditionalBGCamera, core);
    // A background camera has already filled the core, and clearing would lose its picture.
    // Without one, this draw has to clear the buffer to black itself.
    RenderStack(core, Layers::Mask({Layers::BG_Nonsense, Layers::BG_Critical}),
                AdditionalBGCamera ? CameraClearFlags::Nothing : CameraClearFlags::SolidColor, Color::Black());
    // Clearing the depth alone puts the world over the background, however near the background
    // lies.
    RenderStack(core, worldLayers, CameraClearFlags::Depth);
    if (AdditionalCoreStackRenderPass) {
        // The core keeps its depth, which the masks below need.
        TargetRef passed = take();
        Graphics::Copy(core, passed, AdditionalCoreStackRenderPass);
        Graphics::Copy(passed, core);
        RenderTarget::GiveBack(passed);
    }
    RenderTarget::GiveBack(preBackground);
    return core;
}

// The one whom the camera follows would tremble on the screen if he moved by whole pixels only, while the view moves by
// less. So the material learns where he was drawn in the core, and by how much to shift him.
Pixelator::TargetRef Pixelator::RenderFollowedPlayer(RenderTarget* core, Material* material) {
    static const ShaderProperty kShown = "_UVRange", kArea = "_FollowedArea", kShift = "_FollowedShift",
                                kMask = "_FollowedTex";
    // The copy of the core needs the shown range even without a player. The area is emptied as
    // well, or an early return would leave the one from the last frame in the material.
    material->SetVector(kShown, m_view.shown);
    material->SetVector(kArea, {});
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    Vector2 shift = player ? player->SmoothedCameraCenter() - player->CenterPosition() : Vector2();
    std::vector<Renderer*> parts;
    if (shift != Vector2()) parts = player->gameObject()->GetComponentsInChildren<Renderer>();
    if (parts.empty()) return nullptr;

    Bounds bounds = parts[0]->GetBounds();
    // On a layer of their own the parts can be drawn without the rest of the world.
    TemporaryLayer layer(Layers::PlayerAndProjectiles);
    for (Renderer* part : parts) {
        // Tests one bit: for a part on layer 4 the mask is shifted right by 4 and its lowest bit
        // is read. Parts that the core does not show stay out of the mask.
        if (!(WorldLayers() >> part->gameObject()->Layer() & 1)) continue;
        bounds.Encapsulate(part->GetBounds());
        layer.Add(part->gameObject());
    }
    LookAtCore();
    TargetRef mask = RenderTarget::Take(core->Width(), core->Height());
    // With the core's depth, what the world hides of the player stays out of the mask. Nothing may
    // be cleared in this draw, since the sprite mask of the lighting needs the same depth later.
    StackCamera()->depthTarget = core;
    RenderStack(mask, Layers::Mask({Layers::PlayerAndProjectiles}), CameraClearFlags::Nothing);
    StackCamera()->depthTarget = nullptr;

    // Widens the area by kPixel on each side, so that its edge does not cut the player.
    const Vector3 margin(kPixel, kPixel);
    Vector2 min = m_view.InCore(bounds.Min() - margin), max = m_view.InCore(bounds.Max() + margin);
    material->SetVector(kArea, {min.x, min.y, max.x, max.y});
    // From world units to pixels of the core: at a tile scale of 2 the factor is 8, and a shift of
    // 0.25 becomes 2 pixels. The cast keeps the fraction at scales that do not divide 16.
    Vector2 pixels = shift * (16 / static_cast<float>(overrideTileScale));
    material->SetVector(kShift, {pixels.x, pixels.y, 0, 0});
    material->SetTexture(kMask, mask);
    return mask;
}

// A higher option gives a lower value: with no adjustment, 1 stays 1 and 1.25 becomes 0.75. While
// the gamma is locked, the material keeps its last value.
void Pixelator::UpdateGamma() {
    static const ShaderProperty kGamma = "_GammaGamma";
    if (m_gammaEffect && !m_gammaLocked)
        m_gammaEffect->ActiveMaterial()->SetFloat(kGamma, m_gammaAdjustment + 2 - GameManager::Options()->m_gamma);
}

// The layer "Unfaded" goes over the picture.
void Pixelator::ShowFaded(RenderTarget* image, RenderTarget* target) {
    constexpr int kUnfaded = Layers::Mask({Layers::Unfaded});
    bool hasUnfaded = DoFinalNonFadedLayer && m_fadeMaterial;
    if (!hasUnfaded || !CompositePixelatedUnfadedLayer) {
        Graphics::Copy(image, target, m_fadeMaterial);
        if (hasUnfaded) RenderStack(target, kUnfaded, CameraClearFlags::Depth);
        return;
    }
    if (!m_compositor) m_compositor = New<Material>(ShaderCache::Acquire("Hidden/SimpleCompositor"));
    // The compositor reads the faded picture while it writes the target, so the two cannot be the
    // same buffer.
    TargetRef faded = RenderTarget::Take(target->Width(), target->Height());
    TargetRef layer = RenderTarget::Take(m_view.coreSize.x, m_view.coreSize.y, kDepthBits);
    Graphics::Copy(image, faded, m_fadeMaterial);
    LookAtCore();
    // Cleared to transparent, so that the layer holds nothing but its own sprites when it is laid
    // over the picture.
    RenderStack(layer, kUnfaded, CameraClearFlags::SolidColor, Color::Clear());
    LookAtScreen();
    m_compositor->SetTexture("_BaseTex", faded);
    m_compositor->SetVector("_UVRange", m_view.shown);
    Graphics::Copy(layer, target, m_compositor);
    RenderTarget::GiveBack(faded);
    RenderTarget::GiveBack(layer);
}

bool Pixelator::DoBloom() const {
    Quality quality = GameManager::Options()->m_shaderQuality;
    return ManualDoBloom && quality != Quality::LOW && quality != Quality::VERY_LOW;
}

// Sets the state every frame, so a change made to it elsewhere lasts until the next full frame at
// most.
void Pixelator::UpdateBloom() {
    if (!m_bloom) return;
    const Foyer* hub = Foyer::FoyerExist() ? Foyer::Instance() : nullptr;
    bool isIntroPlaying = hub && hub->IntroDoer && hub->IntroDoer->IsDoingIntro;
    m_bloom->SetEnabled(DoBloom() && !isIntroPlaying);
}

// --- The materials of effects ---

void Pixelator::RegisterAdditionalRenderPass(Material* pass) {
    // A material already in the list is not added twice, so it runs once a frame.
    auto isPass = [&](const RenderPass& entry) { return entry.material == pass; };
    if (std::ranges::none_of(m_additionalRenderPasses, isPass)) m_additionalRenderPasses.push_back({pass});
}

void Pixelator::DeregisterAdditionalRenderPass(Material* pass) {
    std::erase_if(m_additionalRenderPasses, [&](const RenderPass& entry) { return entry.material == pass; });
}

// Each pass reads what the one before it made, in the order of registration. The image is a
// reference because a pass may replace the caller's buffer.
void Pixelator::RunAdditionalRenderPasses(TargetRef& image) {
    for (RenderPass& pass : m_additionalRenderPasses) {
        TargetRef next = RenderTarget::Take(image->Width(), image->Height(), image->DepthBits(), image->Format());
        Graphics::Copy(image, next, pass.material);
        // The first frame only makes the device ready for it.
        if (std::exchange(pass.isInitialized, true)) std::swap(image, next);
        RenderTarget::GiveBack(next);
    }
}
