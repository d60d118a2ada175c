/*
 * Coroutines that carry a text box through its life: it opens or stretches from an earlier size,
 * reveals its text step by step, waits out its lifespan, and shrinks before it is destroyed. They
 * run side by side and are kept in order by shared flags. The reveal waits for m_isScalingUp to
 * fall, the lifespan waits for m_isRevealingText to fall, and m_isScalingDown tells the lifespan
 * that the box is already going. A separate loop animates the dots of the continue prompt.
 */
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "render/spkSlicedSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "text/TextBoxManager.h"
#include "text/spkTextMesh.h"

static constexpr float SCALE_UP_TIME = 0.06f, SCALE_DOWN_TIME = 0.06f;
static constexpr float kClosed = 0.01f;

static float SmoothShare(float elapsed, float duration) { return Mathf::SmoothStep(0, 1, elapsed / duration); }

// --- Opening and closing ---

Routine TextBoxManager::HandleScaleUp(Vector2 previousSize) {
    m_isScalingUp = true;
    const bool grows = previousSize.x > 0 && previousSize.y > 0;
    const Vector2 size = boxSprite->dimensions();
    const float change = (size - previousSize).Magnitude();
    // A bigger change takes longer: 5 units give 0.025 seconds, 10 give 0.0425 and 15 give 0.06. A
    // box without a previous size opens from almost nothing in the full time.
    const float duration = grows ? Mathf::Lerp(0.025f, SCALE_UP_TIME, (std::abs(change) - 5) / 10) : SCALE_UP_TIME;
    co_await Over(duration, InvariantTime, [&](float part, float elapsed) {
        const float share = SmoothShare(elapsed, duration), full = ScaleFactor();
        if (grows)
            boxSprite->SetDimensions(previousSize + (size - previousSize) * share);
        else
            transform()->SetLocalScale(Vector3::Lerp({kClosed, kClosed, 1}, {full, full, full}, share));
    });
    m_isScalingUp = false;
}

Routine TextBoxManager::HandleScaleDown() {
    m_isScalingDown = true;
    // Starts from the present scale, so a box that is still opening shrinks from where it has got
    // to.
    const Vector3 start = transform()->LocalScale();
    co_await Over(SCALE_DOWN_TIME, InvariantTime, [&](float part, float elapsed) {
        transform()->SetLocalScale(Vector3::Lerp(start, {kClosed, kClosed, 1}, SmoothShare(elapsed, SCALE_DOWN_TIME)));
    });
    m_isScalingDown = false;
    gameObject()->Destroy();
}

Routine TextBoxManager::TextBoxLifespanCR(float lifespan) {
    // Gives a reveal started in the same frame the chance to raise its flag before it is tested.
    co_await NextFrame();
    while (m_isRevealingText) co_await NextFrame();
    co_await (TIME_INVARIANT.Value() ? UnscaledSeconds(lifespan) : Seconds(lifespan));
    // The parent may have a newer box by now, which must not be cleared in place of this one.
    if (m_parent && BoxOf(m_parent) == this)
        ClearTextBox(m_parent);
    else if (!m_isScalingDown)  // nobody knows it any more, as over something that came along to another floor
        gameObject()->Destroy();
}

// --- Text ---

// Characters a second.
static float TEXT_REVEAL_SPEED() {
    constexpr float TEXT_REVEAL_SPEED_INSTANT = std::numeric_limits<float>::max(), TEXT_REVEAL_SPEED_FAST = 100,
                    TEXT_REVEAL_SPEED_SLOW = 27;
    const GameOptions* options = GameManager::Options();
    switch (options ? options->m_textSpeed : GameOptions::GenericHighMedLowOption::MEDIUM) {
        case GameOptions::GenericHighMedLowOption::LOW: return TEXT_REVEAL_SPEED_SLOW;
        case GameOptions::GenericHighMedLowOption::HIGH: return TEXT_REVEAL_SPEED_INSTANT;
        default: return TEXT_REVEAL_SPEED_FAST;
    }
}

// An unseen speaker is silent, and his text waits for the viewer.
Routine TextBoxManager::RevealTextCharacters(std::string text) {
    m_isRevealingText = true;
    m_skipTextReveal = false;
    while (m_isScalingUp) co_await NextFrame();
    const float speed = TEXT_REVEAL_SPEED(), length = static_cast<float>(Utf8::ToCharacters(text).size());
    // 270 characters take 10 seconds at the slow speed and 2.7 at the fast one. The instant speed
    // gives 0, which skips the loop and its division.
    const float duration = speed > 10000 ? 0 : length / speed;
    textMesh->SetInlineStyling(true);
    textMesh->visibleCharacters = 0;
    const Renderer* box = boxSprite->GetComponent<Renderer>();
    int visible = 0;
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += TIME_INVARIANT.Value() ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
        if (m_skipTextReveal) elapsed = duration;
        const int reached = static_cast<int>(elapsed / duration * length);
        // Time runs on while the box is out of view, so the count catches up in one step once it
        // is seen. The voice sounds once a step, however many characters that step adds.
        if (reached > visible && box->IsVisible()) {
            visible = reached;
            if (!m_audioTag.empty()) Audio::Post("Play_CHR_" + m_audioTag + "_voice_01", gameObject());
            textMesh->SetText(text);
            textMesh->visibleCharacters = visible;
        }
        co_await NextFrame();
    }
    textMesh->visibleCharacters = INT32_MAX;
    textMesh->SetText(text);
    textMesh->Commit();
    m_isRevealingText = false;
    m_skipTextReveal = false;
}

Routine TextBoxManager::ShowContinueTextCR() {
    while (true) {
        for (const char* dots : {".", "..", "...", ""}) {
            continueTextMesh->SetText(dots);
            continueTextMesh->Commit();
            co_await Seconds(std::string_view(dots).size() == 3 ? 0.6f : 0.3f);
        }
    }
}
