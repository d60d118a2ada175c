/*
 * Changes the look of the picture over time: fades and flashes, frozen grey pictures, damage edges
 * and bars. Public methods start routines that advance once a frame and write to fade, saturation,
 * m_gammaAdjustment or the fade material; the drawing code reads these on its next frame. fade is
 * 1 for the whole picture and 0 for nothing but the fade colour. Two locks keep writers apart:
 * m_fadeLocked makes FadeToColor do nothing during a fade to or from black, and m_gammaLocked
 * keeps UpdateGamma from overwriting the gamma of a past's beginning. Most routines run on
 * InvariantTime, the beginning of a past on OrvikTime.
 */
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "engine/scene/WorldStatic.h"
#include "input/InputManagerEx.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "view/GenericFullscreenEffect.h"
#include "view/Pixelator.h"

static const ShaderProperty kFadeColor = "_FadeColor", kSaturation = "_Saturation",
                            kSaturationColor = "_SaturationColor", kKeptRed = "_KeptRed", kGamma = "_GammaGamma",
                            kLetterbox = "_LetterboxFrac";

// --- To a colour and back ---

namespace {
// Shared by all flashes. With a start of -1 even a flash at time 0 is far enough from the last
// one.
struct LastFlash {
    static inline float start = -1, end = -1;
};
bool s_hidesInterface = false;  // a white picture, until it fades back
}  // namespace
WORLD_STATIC(LastFlash::start);
WORLD_STATIC(LastFlash::end);
WORLD_STATIC(s_hidesInterface);

Color Pixelator::FadeColor() const { return m_fadeMaterial ? m_fadeMaterial->GetColor(kFadeColor) : Color(); }

void Pixelator::ChangeFadeColor(Color color) {
    if (m_fadeMaterial) m_fadeMaterial->SetColor(kFadeColor, color);
}

// Alpha is the strength of the colour and fade its opposite: an alpha of 0.3 leaves a fade of 0.7.
void Pixelator::SetFadeColor(Color color) {
    ChangeFadeColor(color);
    fade = 1 - color.a;
}

// A fade in reverse that begins with the whole picture is a flash. There are never more than three in a second, which
// would harm some people, and in a fight one sees the bullets through them.
static bool MayFlash(float duration, Color& color) {
    // Flashes that begin at 0, 0.35 and 0.70 are let through, and the next can come at 1.05 at the
    // earliest.
    constexpr float kBetweenFlashes = 0.35f, kStrengthInFight = 0.3f;
    const float now = Time::UnscaledTime();
    if (now - LastFlash::start < kBetweenFlashes) return false;
    // Set only for a flash that is let through, so refused ones do not put off the next.
    LastFlash::start = now;
    LastFlash::end = now + duration;
    // Full strength is cut to 0.3, so the picture is never less than 0.7 visible.
    if (IsAnybodyFighting()) color.a = std::min(color.a, kStrengthInFight);
    return true;
}

// Coming back from a white picture is no flash, and neither is a reverse fade from a picture
// already dimmed, unless an earlier flash still runs. A flash that MayFlash refuses is dropped,
// not delayed. The time reported includes the hold, since the colour stands on the screen for that
// long too.
void Pixelator::FadeToColor(float duration, Color color, bool reverse, float holdTime) {
    const bool isFlash = reverse && !s_hidesInterface && (fade == 1 || Time::UnscaledTime() < LastFlash::end);
    if (!m_fadeLocked && (!isFlash || MayFlash(holdTime + duration, color)))
        StartRoutine(RunColorFade(duration, color, reverse, holdTime));
}

// Does not ask for the lock but takes it, so it also begins during another fade. RunColorFade
// lifts the lock at its end, or EndKilledFade does. If the picture is already dark, only the way
// back does anything.
void Pixelator::FadeToBlack(float duration, bool reverse, float holdTime) {
    if (!reverse && fade == 0) return;
    m_fadeLocked = true;
    StartRoutine(RunColorFade(duration, Color::Black(), reverse, holdTime));
}

// A white picture hides all that lies over it as well.
static void ToggleInterface(bool isShown) {
    s_hidesInterface = !isShown;
    if (InputManagerEx* input = InputManagerEx::Instance()) input->SetPauseBtnActive(isShown);
    GameWindows::SetShown(isShown);
    GameManager::ToggleUICamera(isShown);
}

// Moves fade between minFade and 1, upwards in reverse. A reverse fade with an alpha of 0.3 begins
// at 0.7 and is at 0.85 halfway. The hold comes first: in reverse it shows the colour, otherwise
// the whole picture.
Routine Pixelator::RunColorFade(float duration, Color color, bool reverse, float holdTime) {
    const float minFade = 1 - color.a;
    const bool isWhite = color == Color::White();
    if (isWhite && !reverse) ToggleInterface(false);
    if (holdTime > 0) {
        ChangeFadeColor(color);
        fade = reverse ? minFade : 1;
    }
    for (; holdTime > 0; co_await NextFrame()) {
        holdTime -= InvariantTime();
        if (EndKilledFade()) co_return;
    }
    for (float elapsed = 0; elapsed < duration; co_await NextFrame()) {
        elapsed += InvariantTime();
        // The last frame usually goes past the duration, and the clamp keeps the share at 1.
        float share = Mathf::Clamp01(elapsed / duration);
        ChangeFadeColor(color);
        fade = Mathf::Lerp(minFade, 1, reverse ? share : 1 - share);
        if (EndKilledFade()) co_return;
    }
    m_fadeLocked = false;
    // Set outright, for a duration of 0 skips the loop altogether, and because IsScreenAtRest and
    // FadeToColor compare fade with exactly 1.
    fade = reverse ? 1 : 0;
    // The counterpart of the call at the top. In a multiplayer game's shared past the interface
    // stays hidden here.
    if (isWhite && reverse && !(GameNetPortal::IsMultiplayerMode() && GameManager::IsCoopPast)) ToggleInterface(true);
}

// The lock has to be lifted here, because the routine ends at once and does not reach its own last
// lines. fade stays at the value it had.
bool Pixelator::EndKilledFade() {
    if (KillAllFades) m_fadeLocked = false;
    return KillAllFades;
}

void Pixelator::CustomFade(float duration, float holdTime, Color startColor, Color endColor,
                           float startScreenBrightness, float endScreenBrightness) {
    StartRoutine(RunCustomFade(duration, holdTime, startColor, endColor, startScreenBrightness, endScreenBrightness));
}

// The brightness values go straight into fade, whatever the alpha of the colours. Neither
// m_fadeLocked nor KillAllFades is looked at, so another fade running at the same time would write
// to the same values.
Routine Pixelator::RunCustomFade(float duration, float holdTime, Color startColor, Color endColor,
                                 float startScreenBrightness, float endScreenBrightness) {
    if (holdTime > 0) {
        ChangeFadeColor(startColor);
        fade = startScreenBrightness;
    }
    for (; holdTime > 0; co_await NextFrame()) holdTime -= InvariantTime();
    co_await Over(duration, InvariantTime, [&](float part) {
        ChangeFadeColor(Color::Lerp(startColor, endColor, part));
        fade = Mathf::Lerp(startScreenBrightness, endScreenBrightness, part);
    });
}

// --- Frozen pictures ---

void Pixelator::SetSaturationColorPower(Color satColor, float t) { SetTint(satColor, t, -0.35f); }

// In a fight enemies' shots stay red.
void Pixelator::SetFreezeFramePower(float t, bool isCameraEffect) {
    if (m_fadeMaterial) m_fadeMaterial->SetFloat(kKeptRed, t > 0 && IsAnybodyFighting() ? 1 : 0);
    SetTint({0.825f, 0.7f, 0.3f}, t, isCameraEffect ? -0.6f : -0.35f);
}

// Goes from the usual picture at t = 0 to full tint at 1. With a gammaAdjustment of -0.6 and
// lighting that is not low, t = 0.5 gives an adjustment of -0.3 and a saturation of 0.5. Low
// lighting begins at -0.1 instead of 0.
void Pixelator::SetTint(Color satColor, float t, float gammaAdjustment) {
    t = Mathf::Clamp01(t);
    bool isLow = GameManager::Options()->m_lightingQuality == GameOptions::GenericHighMedLowOption::LOW;
    m_gammaAdjustment = Mathf::Lerp(isLow ? -0.1f : 0, gammaAdjustment, t);
    SetSaturation(Color::Lerp(Color::White(), satColor, t), 1 - t);
}

void Pixelator::SetSaturation(Color satColor, float newSaturation) {
    // Kept even without a material, as the drawing code passes this member to
    // PictureShade::ApplyTo on each frame.
    saturation = newSaturation;
    if (!m_fadeMaterial) return;
    m_fadeMaterial->SetColor(kSaturationColor, satColor);
    m_fadeMaterial->SetFloat(kSaturation, saturation);
}

void Pixelator::ClearFreezeFrame() {
    OnChangedLightingQuality(GameManager::Options()->m_lightingQuality);
    // Exactly 1, or IsScreenAtRest would keep choosing the longer way.
    SetSaturation(Color::White(), 1);
}

void Pixelator::FreezeFrame() { StartRoutine(RunFreezeFrame()); }

// Ends at full power and stays there: the picture turns usual again only when someone calls
// ClearFreezeFrame or sets another tint.
Routine Pixelator::RunFreezeFrame() {
    constexpr float kDuration = 0.6f;
    co_await Over(kDuration, InvariantTime, [&](float part) { SetFreezeFramePower(part); });
}

void Pixelator::TimedFreezeFrame(float duration, float holdDuration) {
    StartRoutine(RunTimedFreezeFrame(duration, holdDuration));
}

// Begins at full power without a rise, holds it, and then lets it sink over duration.
Routine Pixelator::RunTimedFreezeFrame(float duration, float holdDuration) {
    SetFreezeFramePower(1, true);
    co_await Over(holdDuration, InvariantTime, [] {});
    co_await Over(duration, InvariantTime, [&](float part) { SetFreezeFramePower(1 - part, true); });
    ClearFreezeFrame();
}

// --- Grey at first, when a past begins ---

void Pixelator::TriggerPastFadeIn() { StartRoutine(RunPastFadeIn()); }

// Runs for six seconds: elapsed begins at -3, so the clamp holds saturation at 0 for the first
// three, and colour returns during the next three. Gamma climbs along with it, from 0.5 to 1 if
// the option is 1. The option is read anew on each frame, so a change made meanwhile counts.
Routine Pixelator::RunPastFadeIn() {
    constexpr float kDuration = 3;
    auto usualGamma = [] { return 2 - GameManager::Options()->m_gamma; };
    // An option of 1.6 would give 0.4 - 0.5, which is below zero; the floor of 0.05 keeps the
    // exponent positive.
    const float startGamma = std::max(0.05f, usualGamma() - 0.5f);
    m_gammaLocked = true;
    for (float elapsed = -3; elapsed < kDuration; co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        saturation = Mathf::Clamp01(elapsed / kDuration);
        if (m_gammaEffect)
            m_gammaEffect->ActiveMaterial()->SetFloat(kGamma, Mathf::Lerp(startGamma, usualGamma(), saturation));
    }
    m_gammaLocked = false;
    saturation = 1;
}

// --- Edges and bars ---

void Pixelator::HandleDamagedVignette(Vector2, bool isLeft, bool isRight) {
    StartRoutine(RunDamagedVignette(isLeft, isRight));
}

Routine Pixelator::RunDamagedVignette(bool isLeft, bool isRight) {
    constexpr float kIn = 0.04f, kOut = 0.5f;
    co_await Over(kIn + kOut, InvariantTime, [&](float part, float elapsed) {
        // Rises for 0.04 seconds and sinks for 0.5. At 0.29 seconds the second part is (0.29 -
        // 0.04) / 0.5 = 0.5 done, and the power is 0.5.
        float power = elapsed < kIn ? Mathf::SmoothStep(0, 1, elapsed / kIn)
                                    : 1 - Mathf::SmoothStep(0, 1, (elapsed - kIn) / kOut);
        if (m_fadeMaterial && isLeft) m_fadeMaterial->SetFloat("_DamagedPower", power);
        if (m_fadeMaterial && isRight) m_fadeMaterial->SetFloat("_DamagedPowerRight", power);
    });
}

void Pixelator::SetVignettePower(float power) {
    // Both get the value, so that it holds whichever path draws the next frame. On the cheap paths
    // the two are the same material.
    for (Material* material : {m_fadeMaterial.Get(), m_combinedVignetteFadeMaterial.Get()})
        if (material) material->SetFloat("_VignettePower", power);
}

void Pixelator::SetLumaGain(float gain) {
    if (m_gammaEffect) m_gammaEffect->ActiveMaterial()->SetFloat("_Gain", gain);
}

// The last one says where the bars go: one that took longer would leave them where it wanted them.
void Pixelator::LerpToLetterbox(float targetFraction, float duration) {
    static Ref<RunningRoutine> s_motion;
    if (!m_fadeMaterial) return;
    // A motion still under way is stopped even when the new fraction is set at once, as its next
    // step would overwrite it.
    StopRoutine(std::exchange(s_motion, nullptr));
    if (duration <= 0)
        m_fadeMaterial->SetFloat(kLetterbox, targetFraction);
    else
        s_motion = StartRoutine(RunLetterbox(targetFraction, duration));
}

// Starts from where the bars are now, so a motion that was cut short goes on without a jump. The
// material is looked up at each step, since a change of path can exchange it meanwhile.
Routine Pixelator::RunLetterbox(float targetFraction, float duration) {
    const float start = m_fadeMaterial->GetFloat(kLetterbox);
    co_await Over(duration, InvariantTime, [&](float part) {
        m_fadeMaterial->SetFloat(kLetterbox, Mathf::SmoothStep(start, targetFraction, part));
    });
}

void Pixelator::SetWindowbox(float targetFraction) {
    if (m_fadeMaterial) m_fadeMaterial->SetFloat("_WindowboxFrac", targetFraction);
}
