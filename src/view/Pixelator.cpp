/*
 * Sets up the drawing of the world and works out its sizes. On creation it finds the components
 * beside it and applies the options; on start it makes the materials and the occlusion layer, then
 * sizes the picture if there is a dungeon to measure. FindView turns the camera's place and height
 * into the size of the core and the part of it that is shown, and the View methods place world
 * points within these.
 */
#include "view/Pixelator.h"

#include "core/GameWindows.h"
#include "core/OrvikCameraUtility.h"
#include "core/OrvikUtility.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvGame.h"
#include "modes/PunchoutController.h"
#include "render/ShaderCache.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "view/BloomEffect.h"
#include "view/GenericFullscreenEffect.h"
#include "view/OcclusionLayer.h"
#include "view/TitleDioramaController.h"
#include "view/lights/AdditionalOrvikLight.h"

CLASS(Pixelator, Component, slavedCameras, extraPixels, occlusionRevealSpeed, occlusionTransitionFadeMultiplier,
      pointLightMultiplier, occludedColor, vignettePower, vignetteColor, ouchTexture, vignetteShader, fadeShader,
      sourceOcclusionTexture, UseTexturedOcclusion);
// HasInstance doesn't search the scene as Instance does, so 3 is the answer until an instance is
// known.
ANSWER(qvGame::PixelSize, [] { return Pixelator::HasInstance() ? Pixelator::Instance()->ScaleTileScale : 3.0f; });
// With the default scales of 3 and 4 this gives 0.75.
ANSWER(qvGame::Zoom, [] {
    const Pixelator* renderer = Pixelator::Instance();
    return renderer ? renderer->CurrentTileScale / renderer->ScaleTileScale : 1.0f;
});
WORLD_STATIC(Pixelator::cameraScale);

using Quality = GameOptions::GenericHighMedLowOption;

// Defined here because the header only declares OcclusionLayer, and the unique_ptr to it needs the
// whole type to destroy it.
Pixelator::Pixelator() = default;
Pixelator::~Pixelator() = default;

Pixelator* Pixelator::Instance() {
    if (!s_instance) s_instance = FindFirst<Pixelator>();
    return s_instance;
}

static bool IsInHub() {
    return GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER;
}
bool Pixelator::IsInIntro() { return IsInHub() && Foyer::DoIntroSequence; }
bool Pixelator::IsInTitle() { return IsInHub() && Foyer::DoMainMenu(); }

// --- Set-up ---

void Pixelator::WhenCreated() {
    s_instance = this;
    // WhenDestroyed must remove this again, or the event would call an object that is gone.
    Display::OnDrawingAgain.Add<&Pixelator::SetOcclusionDirty>(this);
    for (AudioListener* listener : gameObject()->GetComponents<AudioListener>()) GameObject::Destroy(listener);
    m_camera = GetComponent<Camera>();
    m_gammaEffect = GetComponent<GenericFullscreenEffect>();
    m_bloom = GetComponent<BloomEffect>();
    if (!RenderTarget::Supports(m_renderFormat)) m_renderFormat = TargetFormat::Default;
    OrvikCameraUtility::MaintainCameraAspect(m_camera);

    const GameOptions* options = GameManager::Options();
    OnChangedMotionEnhancementMode(options->MotionEnhancementMode());
    OnChangedLightingQuality(options->m_lightingQuality);
    OnChangedShaderQuality(options->m_shaderQuality);
}

void Pixelator::WhenStarted() {
    if (!IsInIntro() && FloorMap::Instance()) minimapCameraRef = FloorMap::Instance()->cameraRef;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Only ever switches it on, so a value of true set on the component stays on other floors too.
    if (RunFloor::Current().Has(FloorTrait::Facades)) UseTexturedOcclusion = true;
    MakeMaterials();
    m_occluder = std::make_unique<OcclusionLayer>(sourceOcclusionTexture);
    overrideTileScale = 1;
    // CheckSize reads the dungeon's height without a test for null, hence the conditions.
    if (GameStatsManager::HasInstance() && dungeon && dungeon->data) CheckSize();
    StartRoutine(BackgroundCoroutineProcessor());

    SetLumaGain(RunFloor::Made().Has(FloorTrait::Offices) ? 0.1f : 0);
}

void Pixelator::MakeMaterials() {
    auto make = [](const char* name) { return New<Material>(ShaderCache::Acquire(name)); };
    auto setEdges = [this](Material* material) {
        material->SetFloat("_VignettePower", vignettePower);
        material->SetColor("_VignetteColor", vignetteColor);
        if (ouchTexture) material->SetTexture("_DamagedTex", ouchTexture);
    };
    // Without its shader this material stays null, as does the fade material below.
    if (vignetteShader) {
        m_vignetteMaterial = New<Material>(vignetteShader.Get());
        m_vignetteMaterial->SetColor("_OcclusionFallbackColor", occludedColor);
    }
    // Kept if it exists already, while the other materials are made anew by each call.
    if (!m_combinedVignetteFadeMaterial) {
        m_combinedVignetteFadeMaterial = make("Orvik/CameraEffects/Pixelator_VignetteFade");
        m_combinedVignetteFadeMaterial->SetColor("_OcclusionFallbackColor", occludedColor);
        setEdges(m_combinedVignetteFadeMaterial);
        if (const Dungeon* dungeon = GameManager::Instance()->BestGenerationDungeonPrefab())
            m_combinedVignetteFadeMaterial->SetVector("_LowlightColor",
                                                      dungeon->decoSettings.lowQualityCheapLightVector);
    }
    if (fadeShader) {
        m_fadeMaterial = New<Material>(fadeShader.Get());
        setEdges(m_fadeMaterial);
    }
    m_lightMaterial = make("Orvik/Internal/GBuffer_LightRenderer");
    m_fastLightMaterial = make("Orvik/Internal/GBuffer_LightRenderer_Fast");
    m_partialCopyMaterial = make("Orvik/Internal/PartialCopy");
    m_glowAndGammaMaterial = make("Orvik/CameraEffects/GlowAndGamma");
}

void Pixelator::WhenDestroyed() {
    Display::OnDrawingAgain.Remove<&Pixelator::SetOcclusionDirty>(this);
    ReleaseReflectionMap();
}

// Any quality but these two turns the lights' buffer off.
void Pixelator::OnChangedShaderQuality(Quality shaderQuality) {
    DoRenderGBuffer = shaderQuality == Quality::MEDIUM || shaderQuality == Quality::HIGH;
}

void Pixelator::OnChangedLightingQuality(Quality lightingQuality) {
    bool isLow = lightingQuality == Quality::LOW || lightingQuality == Quality::VERY_LOW;
    m_gammaAdjustment = isLow ? -0.1f : 0;
}

void Pixelator::OnChangedMotionEnhancementMode(GameOptions::PixelatorMotionEnhancementMode newMode) {
    bool isCheap = newMode == GameOptions::PixelatorMotionEnhancementMode::UNENHANCED_CHEAP;
    // While AllowPS4MotionEnhancement is false, the chosen mode makes no difference and this is
    // true.
    m_isUnpixelatedInWorld = isCheap || !AllowPS4MotionEnhancement;
}

// The lookup adds an empty entry for a new shader, which the next line fills. Callers with the
// same shader share one material, so a property set by one shows for the others.
Material* Pixelator::GetMaterial(Shader* shader) {
    Ref<Material>& material = m_materials[shader];
    if (!material) material = New<Material>(shader);
    return material;
}

// --- Sizes ---

void Pixelator::CheckSize() {
    auto dungeonHeight = static_cast<float>(GameManager::Instance()->Dungeon()->Height());
    // Only raised, never lowered: a dungeon 200 high turns a far clip of 100 into 250, but leaves
    // one of 200 alone.
    if (m_camera->farClip < dungeonHeight) m_camera->farClip = dungeonHeight + 50;
    CurrentTileScale = 3;
    CurrentMacroResolutionX = NUM_MACRO_PIXELS_HORIZONTAL;
    CurrentMacroResolutionY = NUM_MACRO_PIXELS_VERTICAL;
    // A camera that fills a screen 1080 pixels high gets 4, one at 1440 gets 5.33. The lower limit
    // keeps later divisions by the scale away from 0.
    ScaleTileScale = Mathf::Clamp(m_camera->rect.height * static_cast<float>(Display::Height()) / 270, 1.0f, 20.0f);
    OrvikCameraUtility::MaintainCameraAspect(m_camera);
    for (Camera* camera : slavedCameras) OrvikCameraUtility::MaintainCameraAspect(camera);
    // The factor is 1/32: 16 pixels make a unit, and the orthographic size is half the height. 270
    // pixels thus give 8.4375.
    m_camera->orthographicSize = static_cast<float>(NUM_MACRO_PIXELS_VERTICAL) * MacroPixelExcess * 0.03125f;
    if (!m_backgroundCamera) m_backgroundCamera = OrvikCameraUtility::GenerateBackgroundCamera();
    if (!IsInIntro()) Hud::OnPictureScaled();
}

// An override of 2 makes 240 by 135 out of 480 by 270. It must not be 0.
IntVector2 Pixelator::CoreSize() const {
    return IntVector2(CurrentMacroResolutionX, CurrentMacroResolutionY) / overrideTileScale;
}

Pixelator::View Pixelator::FindView() const {
    const float pixel = kPixel * static_cast<float>(overrideTileScale), height = m_camera->orthographicSize * 2;
    // An even number keeps the pixels on the grid.
    auto withRest = [&](float size) { return Mathf::CeilToInt(size / pixel / 2 - 0.01f) * 2 + extraPixels; };
    View view;
    view.camera = m_camera->transform()->Position();
    // Rounded twice, to the fine grid and then to the coarse one: at a scale of 4 these have 64
    // and 16 steps to a unit. What lies between the two results moves the shown part within the
    // core.
    view.position = OrvikUtility::QuantizeVector(view.camera, ScaleTileScale / kPixel);
    view.corePosition = OrvikUtility::QuantizeVector(view.position, 1 / pixel);
    // A height of 16.875 units is 270 pixels, and the rest makes it 272. The 0.01 taken off keeps
    // a tiny rounding error from adding two more. An odd extraPixels would make the sum odd.
    view.coreSize = {withRest(height * m_camera->Aspect()), withRest(height)};
    view.coreHeight = static_cast<float>(view.coreSize.y) * pixel / 2;
    Vector2 half = Vector2(m_camera->Aspect(), 1) * (height / 2), position = view.position;
    Vector2 min = view.InCore(position - half), max = view.InCore(position + half);
    // With 272 rows and both positions equal, the shown part runs from 1/272 to 271/272, one spare
    // pixel on each side.
    view.shown = {min.x, min.y, max.x, max.y};
    return view;
}

// Keeps the size of the shown part but centres it on 0.5, which drops the shift between the two
// grids.
Vector4 Pixelator::View::ShownAlong() const {
    const Vector2 half(0.5f * (shown.z - shown.x), 0.5f * (shown.w - shown.y));
    return {0.5f - half.x, 0.5f - half.y, 0.5f + half.x, 0.5f + half.y};
}

// Both extents are halves, hence the division by 2; the core's own centre comes out as 0.5.
Vector2 Pixelator::View::InCore(Vector2 place) const {
    Vector2 fromCenter = place - Vector2(corePosition);
    float width = coreHeight * static_cast<float>(coreSize.x) / static_cast<float>(coreSize.y);
    return {fromCenter.x / width / 2 + 0.5f, fromCenter.y / coreHeight / 2 + 0.5f};
}

// The corners of the shown part become 0 and 1, and places in the spare pixels fall outside that
// range.
Vector2 Pixelator::View::OnScreen(Vector2 placeInCore) const {
    return {(placeInCore.x - shown.x) / (shown.z - shown.x), (placeInCore.y - shown.y) / (shown.w - shown.y)};
}

// Leaves the stored option untouched, so the zoom is back as soon as none of these states holds.
float Pixelator::CameraScale() {
    bool isWindowOpen = GameWindows::IsOpen(UIWindowId::ModeSelect) || GameWindows::IsOpen(UIWindowId::LoginMenu);
    bool isPlain = isWindowOpen || GameManager::IsReturningToMain || IsInTitle() || TitleDioramaController::IsPassAning;
    return isPlain ? 1 : cameraScale;
}

Vector2 Pixelator::CameraOrigin() const { return m_camera->ViewportToWorld({}); }
Rect Pixelator::CurrentCameraRect() const { return m_camera->rect; }

// An x of 3.3 becomes 52.8 sixteenths, rounded to 53, so 3.3125.
Vector3 Pixelator::QuantizedCameraPosition() const {
    Vector3 position = m_camera->transform()->Position() * 16;
    return Vector3(Mathf::Round(position.x), Mathf::Round(position.y), Mathf::Round(position.z)) / 16;
}

// Negative where the position was rounded up: 3.3 gives -0.0125. It stays within half a large
// pixel, 1/32 of a unit, either way.
Vector2 Pixelator::GetCurrentSmoothCameraOffset() const {
    return m_camera->transform()->Position() - QuantizedCameraPosition();
}

// At a scale of 4, an offset of -0.0125 is -0.8 of the screen's pixels, rounded to -1.
IntVector2 Pixelator::GetCurrentMicropixelOffset() const {
    Vector2 pixels = GetCurrentSmoothCameraOffset() * (16 * ScaleTileScale);
    return {Mathf::RoundToInt(pixels.x), Mathf::RoundToInt(pixels.y)};
}
