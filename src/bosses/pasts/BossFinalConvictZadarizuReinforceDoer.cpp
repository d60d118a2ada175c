/*
 * Brings a reinforcement into the room by sliding him down a rope, then hands him over to the
 * normal fight. StartIntro starts the Descend routine, which shows the rope, hides the soldier,
 * slides him down and calls Land. Hide and Land are a pair: what the first switches off, from
 * collision to vulnerability, the second restores. IsFinished turns true only at the end of Land,
 * when the soldier is ready to fight.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/CustomDoers.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/SpawnManager.h"

// A soldier lets himself down on a rope.
class BossFinalConvictZadarizuReinforceDoer : public CustomReinforceDoer {
public:
    Ref<GameObject> ropeVfx;

    void StartIntro() override { StartRoutine(Descend()); }
    bool IsFinished() const override { return m_isFinished; }

private:
    Routine Descend() {
        constexpr float kRopeTime = 0.5f, kPause = 0.5f, kSlideTime = 2;
        // The spot where he was placed is the landing point; the slide only adds height to it.
        const Vector2 place = transform()->Position();
        const bool isRight = OrvikUtility::RandomBool();
        specRigidbody()->Initialize();
        // The flag is read before Hide clears it, so that Land can give back the value the body
        // came with.
        const bool collides = specRigidbody()->CollideWithOthers;
        ShowRope(isRight);
        Hide();
        co_await NextFrame();
        // The gun is hidden again throughout the wait, not just once, so that it does not show if
        // something else switches it on meanwhile.
        co_await During(kRopeTime, InvariantTime, [this] { ToggleGun(false); });
        co_await Seconds(kPause);

        // He appears about a second after the rope: half a second of rope time and half a second
        // of pause.
        aiActor()->invisibleUntilAwaken = false;
        aiActor()->ToggleRenderers(true);
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(isRight ? 0 : 180);
        aiAnimator()->PlayUntilCancelled("rappel");
        co_await Over(kSlideTime, InvariantTime, [&](float part) {
            constexpr float kHeight = 7;
            // The height above the landing point, from 7 units at the start of the slide to 0
            // after two seconds.
            const float left = OrvikMathCollege::LinearToSmoothStepInterpolate(kHeight, 0, part);
            transform()->SetPosition(Vector2Extensions::ToVector3ZUp(place + Vector2(0, left)));
            ToggleGun(false);
        });
        Land(place, collides);
    }

    void ShowRope(bool isRight) const {
        const Vector2 aside(isRight ? -2 : -1, 0);
        SpawnManager::SpawnVFX(ropeVfx, Vector2Extensions::ToVector3ZUp(specRigidbody()->UnitCenter() + aside));
    }

    void Hide() {
        aiActor()->invisibleUntilAwaken = true;
        specRigidbody()->CollideWithOthers = false;
        aiActor()->IsGone = true;
        if (behaviorSpeculator()) behaviorSpeculator()->SetEnabled(false);
        healthHaver()->SetIsVulnerable(false, kReason);
        aiActor()->ToggleRenderers(false);
        ToggleGun(false);
    }

    void Land(Vector2 place, bool collides) {
        // The exact landing point is set once more before the body is reinitialized, since the
        // slide moved only the transform.
        transform()->SetPosition(Vector2Extensions::ToVector3ZUp(place));
        specRigidbody()->Reinitialize();
        aiAnimator()->LockFacingDirection = false;
        aiAnimator()->EndAnimationIf("rappel");
        specRigidbody()->CollideWithOthers = collides;
        aiActor()->IsGone = false;
        aiActor()->State = AIActor::ActorState::Normal;
        if (behaviorSpeculator()) behaviorSpeculator()->SetEnabled(true);
        healthHaver()->SetIsVulnerable(true, kReason);
        ToggleGun(true);
        aiActor()->SetHasBeenEngaged(true);
        // Set last, so that whoever polls IsFinished finds collision, behaviors and gun already
        // restored.
        m_isFinished = true;
    }

    void ToggleGun(bool isShown) const {
        if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(isShown, kReason);
    }

    // One key for hiding and showing, so that Land lifts the same gun and vulnerability blocks
    // that Hide set up.
    static constexpr const char* kReason = "BossFinalConvictZadarizuReinforceDoer";
    bool m_isFinished = false;
};
CLASS(BossFinalConvictZadarizuReinforceDoer, CustomReinforceDoer, ropeVfx);
