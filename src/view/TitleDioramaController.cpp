/*
 * Runs the scene behind the title: it holds the main camera there, uncovers the picture through
 * the threshold of FadeQuad's material and keeps the figure moving. Begin waits for the intro,
 * then starts Core and HandleDizeIdlePhase side by side; ManualTrigger starts the same two without
 * the menu. Core starts HandleReveal and watches for presses, which reach the reveal through the
 * shared m_rushed. Once m_isRevealed is set, EachFrame keeps FadeQuad off. The figure's phases
 * start one another in turn.
 */
#include "view/TitleDioramaController.h"

#include "core/OrvikCameraUtility.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

CLASS(TitleDioramaController, Component, DizeArmAnimator, DizeBodyAnimator, DizeCapeAnimator, Eyeholes, FadeQuad,
      PastIslandSprite, SkyRenderer, m_fadeCamera, VFX_BulletImpact, VFX_Splash, VFX_TrailParticles, CloudsPrefab,
      BackupCloudsPrefab, dizeZFix, overridePositionFor23333, overrideScaleFor23333, dizePosYFor23333,
      overridePositionFor17777, overrideScaleFor17777, dizePosYFor17777, overridePositionFor1, overrideScaleFor1,
      dizePosYFor1);
WORLD_STATIC(TitleDioramaController::IsPassAning);

static const ShaderProperty kThreshold = "_Threshold", kUseAddlTex = "_UseAddlTex", kAddlTex = "_AddlTex",
                            kEmissivePower = "_EmissivePower";
// The reveal starts from this threshold, goes to 1, up a little to 1.05 and then down to 0, where
// the scene is open.
static constexpr float kHidden = 1.25f;
static constexpr const char* kPast = "TombrelPastDiorama(Clone)";

// --- What others ask ---

bool TitleDioramaController::IsRevealed(bool doReveal) {
    // This only shortens the reveal. The answer is still the state of this moment, so a caller who
    // hurries it has to ask again later.
    if (doReveal) m_rushed = true;
    return m_isRevealed;
}

void TitleDioramaController::ManualTrigger() {
    // Set before Core starts, because Core(false) keeps the camera only while this is true.
    m_manualTrigger = true;
    StartRoutine(Core(false));
    StartRoutine(HandleDizeIdlePhase());
}

void TitleDioramaController::SetThreshold(float value) {
    if (FadeQuad) FadeQuad->OwnMaterial()->SetFloat(kThreshold, value);
}

void TitleDioramaController::ForceHideFadeQuad() {
    if (!FadeQuad) return;
    SetThreshold(0);
    FadeQuad->SetEnabled(false);
}

void TitleDioramaController::CacheFrameToFadeBuffer(Camera*) {
    // FadeQuad and a Pixelator have to exist here. HandleReveal takes the texture out again when
    // it begins.
    Material* fade = FadeQuad->OwnMaterial();
    fade->SetFloat(kUseAddlTex, 1);
    fade->SetTexture(kAddlTex, Pixelator::Instance()->GetCachedFrame());
}

bool TitleDioramaController::ShouldUseLQ() {
    using Quality = GameOptions::GenericHighMedLowOption;
    // Either condition is enough: where the recommended quality isn't HIGH, the plain clouds are
    // used whatever shader quality was chosen.
    return GameManager::Options()->m_shaderQuality == Quality::VERY_LOW ||
           GameManager::Options()->GetDefaultRecommendedGraphicalQuality() != Quality::HIGH;
}

// --- Its life ---

void TitleDioramaController::WhenEnabled() {
    if (Name() == kPast) IsPassAning = true;
}

void TitleDioramaController::WhenDestroyed() {
    Release();
    // Cleared on destruction and not on disabling, so a past diorama that is merely switched off
    // still counts as there.
    if (Name() == kPast) IsPassAning = false;
}

void TitleDioramaController::Release() { m_cachedFadeBuffer = nullptr; }

void TitleDioramaController::WhenStarted() { StartRoutine(Begin()); }

Routine TitleDioramaController::Begin() {
    m_shouldDoTapCheck = false;
    while (Foyer::DoIntroSequence) co_await NextFrame();
    if (m_fadeCamera) OrvikCameraUtility::MaintainCameraAspect(m_fadeCamera);
    if (Foyer::DoMainMenu() && !PastIslandSprite) {
        const bool isPlain = ShouldUseLQ();
        if (CloudsPrefab) CloudsPrefab->SetActive(!isPlain);
        if (BackupCloudsPrefab) BackupCloudsPrefab->SetActive(isPlain);
        StartRoutine(Core(true));
        StartRoutine(HandleDizeIdlePhase());
    } else if (FadeQuad) {
        // No reveal will run in this case, so the quad must not stay in front of the scene.
        FadeQuad->SetEnabled(false);
    }
}

void TitleDioramaController::EachFrame() {
    if (m_fadeCamera) OrvikCameraUtility::MaintainCameraAspect(m_fadeCamera);
    const bool isPlain = ShouldUseLQ();
    // Looks for clouds that no longer fit, as the quality option can change while the title is
    // shown. Where neither kind is active, both stay off.
    GameObject* wrongClouds = isPlain ? CloudsPrefab : BackupCloudsPrefab;
    if (wrongClouds && wrongClouds->IsActive()) {
        wrongClouds->SetActive(false);
        if (GameObject* clouds = isPlain ? BackupCloudsPrefab : CloudsPrefab) clouds->SetActive(true);
    }
    if (m_isRevealed && FadeQuad) FadeQuad->SetEnabled(false);
    if (m_shouldDoTapCheck) PlaceByAspect();
}

// The figure comes to the front a moment after every change, so that nothing cuts it meanwhile.
void TitleDioramaController::PlaceByAspect() {
    // kFromWideOn lies just below kUsual, so that a 16:9 screen falls into the wide branch with a
    // part of almost 0, which gives the usual values.
    constexpr float kDepth = 10, kDepthSpeed = 20, kWide = 2.3333f, kUsual = 1.7777f, kFromWideOn = 1.7776f;
    Transform* figure = DizeArmAnimator ? DizeArmAnimator->transform()->Parent() : nullptr;
    auto placeFigure = [figure](float Vector3::* axis, float value) {
        if (!figure) return;
        Vector3 place = figure->LocalPosition();
        place.*axis = value;
        figure->SetLocalPosition(place);
    };
    // From 5 to 10 at 20 a second takes a quarter of a second. This stands before the return
    // below, because it has to go on while the aspect stays the same.
    if (dizeZFix < kDepth) {
        dizeZFix = std::min(kDepth, dizeZFix + kDepthSpeed * Time::DeltaTime());
        placeFigure(&Vector3::z, dizeZFix);
    }
    const float aspect = static_cast<float>(Display::Width()) / static_cast<float>(Display::Height());
    if (Mathf::Approximately(aspect, lastRenderScale)) return;
    lastRenderScale = aspect;
    dizeZFix = 5;

    const bool isWide = aspect >= kFromWideOn;
    // An aspect of 2 gives (2 - 1.7776) / (2.3333 - 1.7776), about 0.4 of the way from usual to
    // wide. 4:3 gives about 0.43 of the way from square to usual. Beyond both ends the part is
    // clamped.
    const float part = isWide ? Mathf::Clamp01(Mathf::InverseLerp(kFromWideOn, kWide, aspect))
                              : Mathf::Clamp01(Mathf::InverseLerp(1, kUsual, aspect));
    auto choose = [&](auto square, auto usual, auto wide) {
        return isWide ? usual + (wide - usual) * part : square + (usual - square) * part;
    };
    transform()->SetPosition(choose(overridePositionFor1, overridePositionFor17777, overridePositionFor23333));
    const float scale = choose(overrideScaleFor1, overrideScaleFor17777, overrideScaleFor23333);
    transform()->SetLocalScale({scale, scale, transform()->LocalScale().z});
    placeFigure(&Vector3::y, choose(dizePosYFor1, dizePosYFor17777, dizePosYFor23333));
}

// --- The title is shown ---

Routine TitleDioramaController::Core(bool isFoyer) {
    constexpr float kZoom = 0.5f;
    Ref<CameraController> camera = GameManager::Instance()->MainCameraController();
    camera->SetManualControl(this, true, false);
    // Read before PlaceByAspect is allowed to run. The camera keeps this place when the scene is
    // shifted later, so the shift is visible on the screen.
    camera->OverridePosition = transform()->Position();
    m_shouldDoTapCheck = true;
    // The zoom is held under the same holder as the camera, and both are given back with it after
    // the loop.
    camera->HoldZoom(this, kZoom);
    camera->SetZoomScaleImmediate();
    if (Pixelator* picture = Pixelator::Instance())
        picture->DoOcclusionLayer = picture->DoFinalNonFadedLayer = picture->CompositePixelatedUnfadedLayer = false;
    if (isFoyer && FadeQuad)
        StartRoutine(HandleReveal());
    else
        SetThreshold(0);

    while (isFoyer ? Foyer::DoMainMenu() : m_manualTrigger) {
        co_await NextFrame();
        if (Presses::OfAll(OverlayPlace::Cover).HasAnything()) m_rushed = true;
    }
    m_rushed = true;  // who goes on doesn't wait for the rest
    if (Pixelator* picture = Pixelator::Instance()) picture->DoOcclusionLayer = true;
    // The camera may have gone while the loop was waiting, so the reference is checked again.
    if (camera) {
        camera->HoldZoom(this, 1);
        camera->SetZoomScaleImmediate();
        camera->SetManualControl(this, false, false);
    }
    SetThreshold(0);
    Release();
}

Routine TitleDioramaController::WaitUnlessRushed(float duration) {
    // The condition is asked while waiting, so a press in the middle ends the wait early.
    co_await During(duration, InvariantTime, [&] { return !m_rushed; });
}

// First the eyes, then all the rest.
Routine TitleDioramaController::HandleReveal() {
    if (Foyer::FixBug) {  // whoever has just chosen a mode has seen it open, and it stays
        m_isRevealed = true;
        co_return ForceHideFadeQuad();
    }
    FadeQuad->SetEnabled(true);
    SetThreshold(kHidden);
    FadeQuad->OwnMaterial()->SetTexture(kAddlTex, nullptr);
    // Unhurried, the reveal takes about 4.45 seconds: 0.25 of waiting, 1.75 down to 1, 0.75 of
    // waiting, 1.1 for the eyes and 0.6 for the rest. When rushed, the steps up to the eyes are
    // cut short or left out, and the last takes 0.3.
    co_await WaitUnlessRushed(0.25f);
    if (!m_rushed) co_await LerpFadeValue(kHidden, 1, 1.75f, false);
    co_await WaitUnlessRushed(0.75f);
    if (!m_rushed) {
        StartRoutine(LerpFadeValue(1, 1.05f, 1.25f, false));
        co_await LerpEyehole(kEmissivePower, 200, 1800, 1.1f, false);
    }
    // Not awaited, since the eyes go on glowing during the last fade and after it.
    StartRoutine(HandleFinalEyeholeEmission());
    // With linearStep true this fade can't be broken off, so the threshold gets to 0 before
    // m_isRevealed is set.
    co_await LerpFadeValue(1.05f, 0, m_rushed ? 0.3f : 0.6f, true);
    m_isRevealed = true;
}

// linearStep decides two things: the part is eased by HermiteInterpolation, and rushing is
// ignored. Without it the change is even and stops where it is as soon as m_rushed is set.
Routine TitleDioramaController::LerpFadeValue(float startValue, float endValue, float duration, bool linearStep) {
    co_await Over(duration, [&](float part) {
        SetThreshold(
            Mathf::Lerp(startValue, endValue, linearStep ? OrvikMathCollege::HermiteInterpolation(part) : part));
        if (m_rushed && !linearStep) return false;
        return true;
    });
}

Routine TitleDioramaController::LerpEyehole(ShaderProperty property, float startValue, float endValue, float duration,
                                            bool really) {
    if (!Eyeholes) co_return;
    Eyeholes->SetUsesOverrideMaterial(true);
    co_await Over(duration, [&](float part) {
        Eyeholes->GetComponent<Renderer>()->OwnMaterial()->SetFloat(property, Mathf::Lerp(startValue, endValue, part));
        // With really set, the change runs to its end even when rushed.
        if (m_rushed && !really) return false;
        return true;
    });
}

Routine TitleDioramaController::HandleFinalEyeholeEmission() {
    co_await LerpEyehole(kEmissivePower, 1800, 2400, 0.2f, true);
    co_await LerpEyehole(kEmissivePower, 2400, 200, 0.5f, true);
    // Eyeholes has to be part of the condition: without them LerpEyehole returns at once, and the
    // loop would spin without waiting for a frame. With them the glow swings between 200 and 300
    // every two seconds.
    while (Foyer::DoMainMenu() && Eyeholes) {
        co_await LerpEyehole(kEmissivePower, 200, 300, 1, true);
        co_await LerpEyehole(kEmissivePower, 300, 200, 1, true);
    }
}

// --- What the figure does meanwhile ---

void TitleDioramaController::PlayFigure(const char* arm, const char* body, const char* cape) {
    // Null leaves the arm as it is, for the fiddle phase, which plays the arm's clip itself.
    if (arm) DizeArmAnimator->Play(arm);
    DizeBodyAnimator->Play(body);
    DizeCapeAnimator->Play(cape);
}

Routine TitleDioramaController::HandleDizeIdlePhase() {
    // The arm stands for the whole figure here; body and cape are used without a check of their
    // own.
    if (!DizeArmAnimator) co_return;
    PlayFigure("dize_arm_idle", "dize_body_idle", "dize_cape_idle");
    co_await Seconds(Random::Range(1.0f, 3.0f));
    // The next phase is started and not awaited, so this routine ends and the chain doesn't nest
    // deeper with each round.
    StartRoutine(Random::Value() < 0.5f ? HandleDizeFiddlePhase() : HandleDizeCapePhase());
}

Routine TitleDioramaController::HandleDizeFiddlePhase() {
    static constexpr const char* kFiddle = "dize_arm_fiddle";
    const int count = Random::Range(1, 5);
    PlayFigure(nullptr, "dize_body_idle", "dize_cape_idle");
    for (int i = 0; i < count; ++i) {
        DizeArmAnimator->Play(kFiddle);
        while (DizeArmAnimator->IsPlaying(kFiddle)) co_await NextFrame();
    }
    StartRoutine(HandleDizeIdlePhase());
}

Routine TitleDioramaController::HandleDizeCapePhase() {
    static constexpr const char* kCalmDown = "dize_cape_out";
    const float duration = Random::Range(8.0f, 16.0f);
    PlayFigure("dize_arm_windy", "dize_body_windy", "dize_cape_in");
    co_await Seconds(duration);
    // The cape's closing clip is played out before the idle phase, which would cut it off by
    // playing its own.
    DizeCapeAnimator->Play(kCalmDown);
    while (DizeCapeAnimator->IsPlaying(kCalmDown)) co_await NextFrame();
    StartRoutine(HandleDizeIdlePhase());
}
