/*
 * Hides the boss and its shadow until the intro, then fades the shadow in while the intro
 * animation plays. The waits and the fade run on invariant time. DoIntro reports its end through
 * m_finished, which IsIntroFinished returns; EndIntro may come earlier and sets the final look
 * itself.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/ChangingLooks.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/Over.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

// The great blob drips from the ceiling; its shadow comes with it.
class DudirividIntroDoer : public SpecificIntroDoer {
public:
    void EachFrame() override {
        // Waits for the shadow object, since Hide needs it to set the alpha. m_initialized keeps
        // later frames from hiding the boss again.
        if (m_initialized || !aiActor()->IsEnabled() || !aiActor()->ShadowObject) return;
        m_shadowSprite.Find(*aiActor());
        Hide();
        m_initialized = true;
    }

    void PlayerWalkedIn(PlayerController*, Animators&) override {
        constexpr float kDown = -90;
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(kDown);
        Hide();
    }
    void StartIntro(Animators&) override {
        aiAnimator()->PlayUntilFinished("intro");
        StartRoutine(DoIntro());
    }
    bool IsIntroFinished() override { return m_finished; }
    void EndIntro() override {
        m_finished = true;
        // Comes before the alpha is set, so that a fade still running can't dim the shadow again.
        StopAllRoutines();
        m_shadowSprite.SetAlpha(1);
        aiAnimator()->LockFacingDirection = false;
        aiAnimator()->EndAnimation();
    }

private:
    // Until it drips there is nothing to be seen.
    void Hide() {
        aiAnimator()->PlayUntilCancelled("preintro");
        m_shadowSprite.SetAlpha(0);
    }

    Routine DoIntro() {
        constexpr float kFadeTime = 0.66f;
        // The whole routine takes about 0.33 + 0.66 + 4.5 = 5.49 seconds.
        co_await TimeInvariantWait(0.33f);
        co_await During(kFadeTime, InvariantTime, [&](float part) { m_shadowSprite.SetAlpha(part); });
        m_shadowSprite.SetAlpha(1);
        co_await TimeInvariantWait(4.5f);  // while it looks about
        m_finished = true;
    }

    bool m_initialized = false, m_finished = false;
    ActorShadow m_shadowSprite;
};
CLASS(DudirividIntroDoer, SpecificIntroDoer);
