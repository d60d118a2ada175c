/*
 * Chooses how a frame is drawn, draws it the full way, and holds the steps that all ways share.
 * AfterImage picks the path from the options and the state of the game; RenderGame_Pretty then
 * renders the world into a core buffer, lights it, enlarges it to the size of the source and only
 * there adds the upper layers, extra passes and the fade. One stack camera does most of the
 * drawing: it has to be placed by LookAtCore, LookAtScreen or PlaceStackCamera before RenderStack
 * is called. These also move the main camera, so each path saves its position first and restores
 * it last. A buffer that a step returns belongs to the caller, who gives it back to the pool.
 */
#include "core/GameObjectExtensions.h"
#include "core/OrvikCameraUtility.h"
#include "core/PictureShade.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Transform.h"
#include "modes/PunchoutController.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "view/BloomEffect.h"
#include "view/GenericFullscreenEffect.h"
#include "view/OcclusionLayer.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

using Quality = GameOptions::GenericHighMedLowOption;

// --- One frame ---

void Pixelator::AfterImage(RenderTarget* source, RenderTarget* target) {
    // Without dungeon data the method warns and returns, and nothing is drawn into target.
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const DungeonData* data = dungeon ? dungeon->data.Get() : nullptr;
    if (!data || data->cellData.empty())
        return Log::Warning("No dungeon data found! {0} {1} {2}", !dungeon, !data, !data || data->cellData.empty());

    const GameOptions* options = GameManager::Options();
    // Intro and punchout get the full path whatever the options say. The title is spared only the
    // lowest quality; fast scaling still applies to it.
    bool isPretty = IsInIntro() || PunchoutController::IsActive;
    if (options->m_shaderQuality == Quality::VERY_LOW && !isPretty && !IsInTitle()) {
        PrepareLowQuality();
        return RenderGame_Combined(source, target, CoreRenderMode::LOW_QUALITY);
    }
    // The effect is off if the low quality path ran before. It takes over the gamma again, and the
    // occlusion map goes back to the vignette material, which the full path lights with.
    if (m_gammaEffect && !m_gammaEffect->IsEnabled()) {
        if (m_vignetteMaterial) m_vignetteMaterial->SetTexture("_OcclusionMap", m_occluder->SourceOcclusionTexture());
        m_gammaEffect->SetEnabled(true);
    }
    if (options->CurrentPreferredScalingMode() == GameOptions::PreferredScalingMode::UNIFORM_SCALING_FAST &&
        !isPretty) {
        PrepareFastScaling();
        return RenderGame_Combined(source, target, CoreRenderMode::FAST_SCALING);
    }
    // Undoes PutFadeMaterialAside. Emptying the backup matters as much as restoring the material,
    // since a filled one would keep the next change to a cheap path from happening.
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
    const Vector3 position = m_camera->transform()->Position();
    m_view = FindView();
    DoOcclusionUpdate(m_vignetteMaterial);

    TargetRef core = RenderWorld(source, WorldLayers());
    Followed followed = RenderFollowedPlayer(core);
    // The lighting is handed over for good: LightCore gives its buffers back.
    TargetRef lit = LightCore(core, RenderGBuffer(core), m_vignetteMaterial, m_renderFormat);
    // From here on the picture has the size of the source, so the Unoccluded layer and the extra
    // passes work on screen pixels, not on those of the core.
    TargetRef image = RenderTarget::Take(source->Width(), source->Height(), kDepthBits, m_renderFormat);
    Enlarge(lit, followed, image, WholeOf(image), m_partialCopyMaterial, 0);
    UpdateGamma();

    LookAtScreen();
    RenderStack(image, Layers::Mask({Layers::Unoccluded}), CameraClearFlags::Depth);
    // May replace image by another buffer, so a copy of the reference taken earlier would be out
    // of date.
    RunAdditionalRenderPasses(image);

    if (m_fadeMaterial) PictureShade::ApplyTo(*m_fadeMaterial, saturation, fade);
    ShowFaded(target, [&](RenderTarget* into) { Graphics::Copy(image, into, m_fadeMaterial); });
    MoveCamera(position);

    for (TargetRef* buffer : {&lit, &image, &followed.mask}) RenderTarget::GiveBack(*buffer);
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

// The main camera is moved first because the stack camera copies it. Size and rect are set after
// CopyFrom, which would otherwise overwrite them. The main camera stays where it was put until
// somebody calls MoveCamera.
void Pixelator::PlaceStackCamera(Vector3 position, float height) {
    MoveCamera(position);
    Camera* camera = StackCamera();
    camera->CopyFrom(m_camera);
    camera->orthographicSize = height;
    camera->rect = {0, 0, 1, 1};
}

void Pixelator::LookAtCore() { PlaceStackCamera(m_view.corePosition, m_view.coreHeight); }
void Pixelator::LookAtScreen() { PlaceStackCamera(m_view.position, m_camera->orthographicSize); }

// Draws from wherever the stack camera was last placed. The target is taken off again, so that no
// reference to a pooled buffer remains.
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

// Null if there is no such camera. Otherwise the buffer stays bound as a global texture, so
// RenderWorld gives it back only after the world has been drawn.
Pixelator::TargetRef Pixelator::RenderPreBackground(const RenderTarget* source) {
    if (!AdditionalPreBGCamera) return nullptr;
    TargetRef buffer = RenderTarget::Take(source->Width(), source->Height(), kDepthBits, m_renderFormat);
    RenderBackground(AdditionalPreBGCamera, buffer);
    GlobalShaderValues().SetTexture("_PreBackgroundTex", buffer);
    return buffer;
}

// Draws from back to front: the early background into a buffer of its own, then the background
// camera, the background layers and the world into the core. The caller owns the result, whose
// size is m_view.coreSize.
Pixelator::TargetRef Pixelator::RenderWorld(const RenderTarget* source, int worldLayers) {
    auto take = [&] { return RenderTarget::Take(m_view.coreSize.x, m_view.coreSize.y, kDepthBits, m_renderFormat); };
    LookAtCore();
    TargetRef preBackground = RenderPreBackground(source), core = take();
    if (AdditionalBGCamera) RenderBackground(AdditionalBGCamera, core);
    // If the background camera has already filled the core, clearing would wipe out its picture.
    RenderStack(core, Layers::Mask({Layers::BG_Nonsense, Layers::BG_Critical}),
                AdditionalBGCamera ? CameraClearFlags::Nothing : CameraClearFlags::SolidColor, Color::Black());
    // Only the depth is cleared, so the world covers the background however near that was drawn.
    RenderStack(core, worldLayers, CameraClearFlags::Depth);
    if (AdditionalCoreStackRenderPass) {
        // The core keeps its depth, which the masks below need.
        TargetRef passed = take();
        // A buffer cannot be read and written in the same copy, hence the way out and back.
        Graphics::Copy(core, passed, AdditionalCoreStackRenderPass);
        Graphics::Copy(passed, core);
        RenderTarget::GiveBack(passed);
    }
    RenderTarget::GiveBack(preBackground);
    return core;
}

// The one whom the camera follows would tremble on the screen if he moved by whole pixels only, while the view moves by
// less. So we find out where he was drawn in the core, and by how much to shift him.
Pixelator::Followed Pixelator::RenderFollowedPlayer(RenderTarget* core) {
    // The shift is the smoothed centre minus the real one: 10.30 against 10.25 gives 0.05. Without
    // a leading player, or with no shift at all, the result is empty and Enlarge draws no second
    // pass.
    const PlayerController* player = LeadingPlayer();
    Vector2 shift = player ? player->SmoothedCameraCenter() - player->CenterPosition() : Vector2();
    std::vector<Renderer*> parts;
    if (shift != Vector2()) parts = player->gameObject()->GetComponentsInChildren<Renderer>();
    if (parts.empty()) return {};

    // Begins with the first part whatever its layer, so the box can be larger than what is drawn
    // but not smaller.
    Bounds bounds = parts[0]->GetBounds();
    // Gathers the parts on one layer that the camera can draw by itself, and so has to live until
    // the mask is rendered.
    TemporaryLayer layer(Layers::PlayerAndProjectiles);
    for (Renderer* part : parts) {
        // The bit of the part's layer is shifted down to the lowest place and tested there. Parts
        // outside WorldLayers are left out of the mask and of the box.
        if (!(WorldLayers() >> part->gameObject()->Layer() & 1)) continue;
        bounds.Encapsulate(part->GetBounds());
        layer.Add(part->gameObject());
    }
    LookAtCore();
    Followed followed{.mask = RenderTarget::Take(core->Width(), core->Height())};
    // The mask is tested against the depth of the world, so parts of the player behind something
    // stay out of it. For the same reason nothing is cleared in the draw below.
    StackCamera()->depthTarget = core;
    RenderStack(followed.mask, Layers::Mask({Layers::PlayerAndProjectiles}), CameraClearFlags::Nothing);
    // Later draws must use the depth of their own targets again.
    StackCamera()->depthTarget = nullptr;

    // One kPixel of room on each side, so that the figure still fits the rectangle after a shift
    // of up to that much.
    const Vector3 margin(kPixel, kPixel);
    followed.min = m_view.OnScreen(m_view.InCore(bounds.Min() - margin));
    followed.max = m_view.OnScreen(m_view.InCore(bounds.Max() + margin));
    // From world units to pixels of the core: at a tile scale of 1, a shift of 0.05 becomes 0.05 *
    // 16 = 0.8 pixels.
    followed.shift = shift * (16 / static_cast<float>(overrideTileScale));
    return followed;
}

// Tells the material which part of world is shown and how large its pixels become. right and up
// are the steps in texture coordinates from one screen pixel to the next; aside moves the whole
// range by that share of a step.
void Pixelator::SetEnlargement(Material* material, RenderTarget* world, IntVector2 screen, float aside) const {
    static const ShaderProperty kShown = "_UVRange", kGrowth = "_PixelGrowth", kSize = "_PictureSize";
    const auto width = static_cast<float>(world->Width()), height = static_cast<float>(world->Height());
    const Vector4& shown = m_view.shown;
    const float right = (shown.z - shown.x) / static_cast<float>(screen.x),
                up = (shown.w - shown.y) / static_cast<float>(screen.y);
    // Where all pixels grow alike, there are quicker ways to the same picture.
    auto isWhole = [](float number) { return std::abs(number - std::round(number)) < 0.01f; };
    // With a world 480 wide, all of it shown on 1920 pixels, each pixel grows by 1920 / 480 = 4,
    // which is even; on 1600 it would be 3.33, which is not. The edges of the shown range must
    // fall on whole screen pixels as well, or the outermost pixels would be cut.
    const bool isEven = isWhole(1 / (width * right)) && isWhole(1 / (height * up)) && isWhole(shown.x / right) &&
                        isWhole(shown.y / up) && isWhole(shown.z / right) && isWhole(shown.w / up);
    // The filter belongs to the texture and the keyword to the material, and both outlast this
    // call, so each is set in either case.
    world->filter = isEven ? TextureFilter::Point : TextureFilter::Linear;
    isEven ? material->EnableKeyword("EVEN_PIXELS") : material->DisableKeyword("EVEN_PIXELS");
    material->SetVector(kShown,
                        {shown.x + right * aside, shown.y + up * aside, shown.z + right * aside, shown.w + up * aside});
    material->SetVector(kSize, {width, height, 1 / width, 1 / height});
    material->SetVector(kGrowth, {1 / (width * right), 1 / (height * up), 0, 0});
}

PixelArea Pixelator::WholeOf(const RenderTarget* target) { return {0, 0, target->Width(), target->Height()}; }

// The material needs two passes in a row: pass draws the whole world, and pass + 1 draws the
// followed player, shifted, within his rectangle. With the combined material these are 1 and 2,
// with the plain copy 0 and 1.
void Pixelator::Enlarge(RenderTarget* world, const Followed& followed, RenderTarget* target, const PixelArea& part,
                        Material* material, int pass) {
    static const ShaderProperty kShift = "_FollowedShift", kMask = "_FollowedTex";
    // The size is that of the part to be filled, not of the target, which may be larger.
    SetEnlargement(material, world, {part.width, part.height});
    Graphics::CopyPart(world, WholeOf(world), target, part, material, pass);
    if (!followed.mask) return;
    material->SetVector(kShift, {followed.shift.x, followed.shift.y, 0, 0});
    material->SetTexture(kMask, followed.mask);
    Graphics::CopyWithin(world, target, part, followed.min, followed.max, material, pass + 1);
}

// Takes over the buffers in lighting and gives them back, so the caller must not use them
// afterwards. Core stays the caller's, and so does the buffer returned.
Pixelator::TargetRef Pixelator::LightCore(RenderTarget* core, Lighting lighting, Material* material,
                                          TargetFormat format) {
    static const ShaderProperty kShown = "_UVRange", kLights = "_GBuffer", kMask = "_LightMaskTex";
    // One pixel with full red, bound when there is no mask, so that the shader reads the same
    // value everywhere.
    static const Ref<Texture> s_everything = New<Texture>(1, 1, std::vector{Color32(255, 0, 0, 255)});
    TargetRef lit = RenderTarget::Take(core->Width(), core->Height(), 0, format);
    // Without a material the core is copied unlit.
    if (material) {
        material->SetVector(kShown, m_view.shown);
        material->SetTexture(kLights, lighting.lights);
        material->SetTexture(kMask, lighting.mask ? lighting.mask.Get() : s_everything.Get());
    }
    Graphics::Copy(core, lit, material);
    RenderTarget::GiveBack(lighting.lights);
    RenderTarget::GiveBack(lighting.mask);
    return lit;
}

// An option of 1.2 with no adjustment gives 0 + 2 - 1.2 = 0.8, so a higher setting means a lower
// exponent. While RunPastFadeIn holds m_gammaLocked, it writes this value itself.
void Pixelator::UpdateGamma() {
    static const ShaderProperty kGamma = "_GammaGamma";
    if (m_gammaEffect && !m_gammaLocked)
        m_gammaEffect->ActiveMaterial()->SetFloat(kGamma, m_gammaAdjustment + 2 - GameManager::Options()->m_gamma);
}

// The layer "Unfaded" goes over the picture.
void Pixelator::ShowFaded(RenderTarget* target, const std::function<void(RenderTarget*)>& drawFaded) {
    constexpr int kUnfaded = Layers::Mask({Layers::Unfaded});
    bool hasUnfaded = DoFinalNonFadedLayer && m_fadeMaterial;
    // The short way fades straight into target and draws the unfaded layer there in screen pixels.
    // The long way draws that layer at the size of the core and has the compositor enlarge it over
    // the faded picture.
    if (!hasUnfaded || !CompositePixelatedUnfadedLayer) {
        drawFaded(target);
        if (hasUnfaded) RenderStack(target, kUnfaded, CameraClearFlags::Depth);
        return;
    }
    if (!m_compositor) m_compositor = New<Material>(ShaderCache::Acquire("Hidden/SimpleCompositor"));
    TargetRef faded = RenderTarget::Take(target->Width(), target->Height());
    TargetRef layer = RenderTarget::Take(m_view.coreSize.x, m_view.coreSize.y, kDepthBits);
    drawFaded(faded);
    // Captions stand still while the world glides below them: their pixels are the camera's, not the world's.
    PlaceStackCamera(m_view.camera, m_view.coreHeight);
    RenderStack(layer, kUnfaded, CameraClearFlags::SolidColor, Color::Clear());
    // RenderGame_Combined goes on to draw the Unoccluded layer without placing the camera again,
    // so it has to be back at the screen's position.
    LookAtScreen();
    m_compositor->SetTexture("_BaseTex", faded);
    m_compositor->SetVector("_UVRange", m_view.ShownAlong());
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
    m_bloom->SetEnabled(DoBloom() && !Foyer::IsIntroPlaying());
}

// --- The materials of effects ---

void Pixelator::RegisterAdditionalRenderPass(Material* pass) {
    // A material is entered once, however often it is registered. After being deregistered it
    // counts as new, and its first result is thrown away again.
    auto isPass = [&](const RenderPass& entry) { return entry.material == pass; };
    if (std::ranges::none_of(m_additionalRenderPasses, isPass)) m_additionalRenderPasses.push_back({pass});
}

void Pixelator::DeregisterAdditionalRenderPass(Material* pass) {
    std::erase_if(m_additionalRenderPasses, [&](const RenderPass& entry) { return entry.material == pass; });
}

void Pixelator::RunAdditionalRenderPasses(TargetRef& image) {
    for (RenderPass& pass : m_additionalRenderPasses) {
        // Same size, depth and format, since this buffer may take the place of image.
        TargetRef next = RenderTarget::Take(image->Width(), image->Height(), image->DepthBits(), image->Format());
        Graphics::Copy(image, next, pass.material);
        // The first frame only makes the device ready for it.
        if (std::exchange(pass.isInitialized, true)) std::swap(image, next);
        // After a swap this is the former image, otherwise the unused result. Either way just one
        // of the two goes back, and image stays valid for the caller.
        RenderTarget::GiveBack(next);
    }
}
