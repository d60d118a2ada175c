/*
 * Moves the snake through its entrance while game time stands still. PlayerWalkedIn starts
 * PlayIntro, which feeds points of the eight to SwimTo and then plays the intro animation; m_state
 * tells IsIntroFinished when that is over. Each step sets the transform and then calls the head's
 * OnPostRigidbodyMovement, so the body follows a head that physics doesn't move. EndIntro stops
 * the routine wherever it is and sets up the physics body at the place reached.
 */
#include "actors/AIAnimator.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"

ENUM(RozidivuvaIntroDoerState, Idle = 0, Playing = 1, Finished = 2);

// The snake draws an eight about its place, with its whole body behind it.
class RozidivuvaIntroDoer : public SpecificIntroDoer {
public:
    using State = RozidivuvaIntroDoerState;

    void WhenStarted() override { m_head = GetComponent<RozidivuvaHeadController>(); }

    void PlayerWalkedIn(PlayerController*, Animators& animators) override {
        Audio::Post("Play_BOSS_rozidivuva_move_02", gameObject());
        Face(kDown);
        animators.emplace_back(spriteAnimator());
        GetComponent<GenericIntroDoer>()->SkipFinalizeAnimation = true;
        StartRoutine(PlayIntro());
    }
    bool IsIntroFinished() override { return m_state == State::Finished; }
    void EndIntro() override {
        StopAllRoutines();
        specRigidbody()->Reinitialize();
        m_head->ReinitMovementDirection = true;
    }
    void OnCleanup() override { behaviorSpeculator()->SetEnabled(true); }

private:
    static constexpr float kDown = -90;

    void Face(float angle) {
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(angle);
        aiAnimator()->EachFrame();  // time stands still
    }

    Routine PlayIntro() {
        constexpr float kSwimTime = 4, kIntroTime = 2;
        m_state = State::Playing;
        const Vector2 start = transform()->Position();
        co_await During(kSwimTime, InvariantTime, [&](float, float elapsed) { SwimTo(start + PointOfEight(elapsed)); });
        Face(kDown);
        aiAnimator()->PlayUntilFinished("intro");
        aiAnimator()->EachFrame();
        co_await TimeInvariantWait(kIntroTime);
        aiAnimator()->EndAnimationIf("intro");
        m_state = State::Finished;
    }

    static Vector2 PointOfEight(float elapsed) {
        constexpr float kPeriod = 2.666f, kSize = 4;
        // The angle runs from -90 to 270 in one period, and reach is 0 at -90 and 90 but 8 at 0
        // and 180. Past 90 the angle is mirrored, so 100 becomes 260, and the second loop lies to
        // the left and also starts downwards. Four seconds are about one and a half periods, so
        // the swim ends near its start.
        const float angle = std::fmod(elapsed / kPeriod, 1.0f) * 360 - 90;
        const float reach = kSize * Mathf::Cos(2 * angle * Mathf::Deg2Rad) + kSize;
        return OrvikMathCollege::DegreesToVector(angle <= 90 ? angle : 360 - angle, reach);
    }

    void SwimTo(Vector2 place) {
        const Vector2 way = place - Vector2(transform()->Position());
        transform()->SetPosition(Vector3(place));
        // The first point is the start itself, which gives no direction to face.
        if (way != Vector2()) Face(ToAngle(way));
        m_head->OnPostRigidbodyMovement();
    }

    State m_state = State::Idle;
    Ref<RozidivuvaHeadController> m_head;
};
CLASS(RozidivuvaIntroDoer, SpecificIntroDoer);
