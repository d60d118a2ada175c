/*
 * Drives a big machine's two attacks: beams that end at wandering points on the floor, and
 * sideways steps. For the beams, Fire makes one target for each shooter under the same index,
 * UseSkill3 moves the targets and turns the beams to them, and StopLasers ends it. For a step,
 * UseSkill picks the side and starts the clip, UseSkill2 slides the companions along while it
 * plays, and Arrive moves the body once it is over. These steps begin with TellPeer, so that the
 * other peer goes through them too.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "actors/AIBulletBank.h"
#include "ai/BeamAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/BulletScriptSelector.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

ENUM(RazerUvevOdaMoveBehaviorState, Idle = 0, Moving = 1, Done = 2);

using namespace Vector2Extensions;

// All eyes of the machine burn at once. The points that they burn wander over the floor below it, some of them after a
// player, faster and faster. Angles are degrees.
class RazerUvevOdaBeamsBehavior : public BeamAttackBehavior {
public:
    // Entries may be null. They are skipped when firing but still get a target, because
    // m_targetData is read by the same index.
    std::vector<Ref<AIBeamShooter>> specificBeamShooters;  // none for all that it has
    float turnTime = 1;
    // With 2, the point swings to one side for two seconds and to the other for the next two. With
    // 0 it doesn't swing.
    float slitherPeriod = 0;  // of half a swing to both sides
    float slitherMagnitude = 0;
    float targetMoveSpeed = 3;
    // Added per second: from speed 3, four seconds at 0.25 lead to 4.
    float targetMoveAcceleration = 0.25f;
    // The first entries of the shooter list get these, and the rest follow players.
    int randomTargets = 2;  // that don't follow a player
    float randomRetargetMin = 1;
    float randomRetargetMax = 2;
    BulletScriptSelector BulletScript;
    Ref<GameObject> ShootPoint;

    void Start() override {
        BeamAttackBehavior::Start();
        if (specificBeamShooters.empty())
            for (AIBeamShooter* shooter : m_gameObject->GetComponents<AIBeamShooter>())
                specificBeamShooters.emplace_back(shooter);
        constexpr float kAboveRoom = 3;
        const CellArea& area = *m_aiActor->parentRoom->area;
        m_roomLowerLeft = area.UnitBottomLeft();
        // Steer keeps the points within these corners, so they may wander up to 3 units above the
        // room's top edge.
        m_roomUpperRight = area.UnitTopRight() + Vector2(0, kAboveRoom);
    }

    void Upkeep() override {
        BeamAttackBehavior::Upkeep();
        // Runs on between attacks as well, which does no harm to the swing because Fire sets it
        // back to 0.
        m_slitherCounter += m_deltaTime * m_behaviorSpeculator->CooldownScale();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill() {  // without a sign before
        TellPeer<&RazerUvevOdaBeamsBehavior::UseSkill>();
        Fire();
    }

    void UseSkill2() {  // after it
        TellPeer<&RazerUvevOdaBeamsBehavior::UseSkill2>();
        Fire();
    }

    void UseSkill3() {  // the lasers move on
        TellPeer<&RazerUvevOdaBeamsBehavior::UseSkill3>();
        const float time = m_aiActor->LocalDeltaTime();
        // The speed grows once per frame, before the loop, so that the points share the same
        // speed.
        m_moveSpeed += time * targetMoveAcceleration;
        for (size_t i = 0; i < m_targetData.size(); ++i)
            if (AIBeamShooter* shooter = specificBeamShooters[i]) Steer(*shooter, m_targetData[i], time);
    }

    void StopLasers() {
        TellPeer<&RazerUvevOdaBeamsBehavior::StopLasers>();
        for (AIBeamShooter* shooter : specificBeamShooters)
            if (shooter) shooter->StopFiringLaser();
        // There is no source unless ShootPoint is set, so a machine without one just stops its
        // beams.
        if (m_bulletSource) m_bulletSource->ForceStop();
    }

protected:
    // Both steps do the same here. They differ in the name under which the other peer repeats
    // them.
    void BeginBeams() override { HasTell() ? UseSkill2() : UseSkill(); }
    void MoveBeams() override { UseSkill3(); }
    void EndBeams() override { StopLasers(); }
    bool HasBeam() const override {
        // The first shooter speaks for them all: if its entry is null or it has stopped, the
        // attack counts as having no beam.
        return !specificBeamShooters.empty() && specificBeamShooters[0] && specificBeamShooters[0]->IsFiringLaser();
    }

private:
    // The point on the floor that a laser burns.
    struct TargetData {
        Vector2 pos;
        float direction = 0;
        // SmoothDampAngle keeps its turning speed here from frame to frame, so it must stay with
        // its target.
        float angularVelocity = 0;
        std::optional<Vector2> fixedTarget;  // of one that doesn't follow a player
        float fixedTargetTimer = 0;
        Ref<SpeculativeRigidbody> targetRigidbody;
    };

    void Fire() {
        // The swing starts from its middle, and the speed gained in the last attack is dropped.
        m_slitherCounter = 0;
        m_moveSpeed = targetMoveSpeed;
        ShowFiring();
        // Must be empty before the loop, since ChooseTarget counts the targets made so far.
        m_targetData.clear();
        for (AIBeamShooter* shooter : specificBeamShooters) {
            m_targetData.push_back(ChooseTarget());
            if (!shooter) continue;
            shooter->IgnoreAiActorPlayerChecks = true;
            const Vector2 way = m_targetData.back().pos - shooter->LaserFiringCenter();
            // The beam ends at its point: one that lies 3 across and 4 down from the eye needs a
            // length of 5.
            shooter->MaxBeamLength = way.Magnitude();
            shooter->StartFiringLaser(ToAngle(way));
        }
        if (ShootPoint) m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }

    TargetData ChooseTarget() const {
        constexpr float kFullCircle = 360;
        TargetData target{.pos = RandomTargetPosition(), .direction = Random::Range(0.0f, kFullCircle)};
        // With four shooters and randomTargets at 2, the list holds 0 and 1 targets for the first
        // two, which wander. The third and fourth follow a player. If there is no active player,
        // they get no goal and keep their first direction.
        if (static_cast<int>(m_targetData.size()) < randomTargets)
            SetOff(target);
        else if (const PlayerController* player = GameManager::Instance()->GetRandomActivePlayer())
            target.targetRigidbody = player->specRigidbody();
        return target;
    }

    void SetOff(TargetData& target) const {
        target.fixedTarget = RandomTargetPosition();
        target.fixedTargetTimer = Random::Range(randomRetargetMin, randomRetargetMax);
    }

    Vector2 RandomTargetPosition() const {
        constexpr float kFromSides = 1, kFromBelow = 3;
        const float x = Random::Range(m_roomLowerLeft.x + kFromSides, m_roomUpperRight.x - kFromSides);
        // From 3 units above the room's lower edge up to the machine's own height, so the points
        // start below it.
        return {x, Random::Range(m_roomLowerLeft.y + kFromBelow, m_aiActor->transform()->Position().y)};
    }

    void Steer(AIBeamShooter& shooter, TargetData& target, float time) const {
        // Copied before the timer is looked at: in the frame in which the time runs out the point
        // still heads for the old goal, and for the new one from the next frame on.
        std::optional<Vector2> goal = target.fixedTarget;
        if (target.fixedTarget && (target.fixedTargetTimer -= time) <= 0) SetOff(target);
        // If the player's body is gone, there is no goal, and the point goes on the way it was
        // heading.
        if (target.targetRigidbody) goal = target.targetRigidbody->GetUnitCenter(ColliderType::HitBox);
        // Turns the shorter way round, from 350 to 10 through 20 degrees and not back through 340.
        // A larger turnTime makes wider curves.
        if (goal)
            target.direction =
                Mathf::SmoothDampAngle(target.direction, ToAngle(*goal - target.pos), target.angularVelocity, turnTime,
                                       std::numeric_limits<float>::max(), time);
        // The swing is added to the movement below and not stored in direction, so it doesn't
        // build up or disturb the turning. The check also keeps a period of 0 out of the division.
        const float slither =
            slitherPeriod > 0 ? Mathf::Sin(m_slitherCounter * Mathf::PI / slitherPeriod) * slitherMagnitude : 0;
        target.pos += OrvikMathCollege::DegreesToVector(target.direction + slither, m_moveSpeed * time);
        // A point that reaches the edge slides along it until its direction leads away.
        target.pos = {Mathf::Clamp(target.pos.x, m_roomLowerLeft.x, m_roomUpperRight.x),
                      Mathf::Clamp(target.pos.y, m_roomLowerLeft.y, m_roomUpperRight.y)};
        // Angle and length are worked out again from the eye's present place, since both ends of
        // the beam may have moved.
        const Vector2 way = target.pos - shooter.LaserFiringCenter();
        shooter.SetLaserAngle(ToAngle(way));
        shooter.MaxBeamLength = way.Magnitude();
    }

    std::vector<TargetData> m_targetData;  // by laser
    float m_slitherCounter = 0;
    float m_moveSpeed = 0;
    Vector2 m_roomLowerLeft, m_roomUpperRight;
    Ref<BulletScriptSource> m_bulletSource;
};
CLASS(RazerUvevOdaBeamsBehavior, BeamAttackBehavior, specificBeamShooters, turnTime, slitherPeriod, slitherMagnitude,
      targetMoveSpeed, targetMoveAcceleration, randomTargets, randomRetargetMin, randomRetargetMax, BulletScript,
      ShootPoint);

// A step to one side. The machine itself moves only when its foot is down; what belongs to it goes along before.
class RazerUvevOdaMoveBehavior : public BasicAttackBehavior {
public:
    using State = RazerUvevOdaMoveBehaviorState;

    // Sixteen pixels make one unit, so 5 pixels are a step of 0.3125.
    float HorizontalMovePixels = 5;

    // Ready at once.
    void Start() override { m_moveDirection = 1; }

    // Once the foot is up, the step has to be completed, or the companions would have gone ahead
    // of a body that doesn't follow.
    bool IsOverridable() const override { return m_state == State::Idle; }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady()) return BehaviorResult::Continue;
        UseSkill();
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        if (m_state == State::Moving) UseSkill2();
        // Read after UseSkill2, so the step finishes in the same frame in which Arrive is called.
        return m_state == State::Done ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // A peer whose clip lags behind would otherwise miss the move and stand one step away from
        // the host. This has to come before the state is set to Idle, because it is chosen by
        // Moving and Arrive sets Done.
        if (m_state == State::Moving && RepeatsHost()) Arrive();  // the host's foot is down
        m_state = State::Idle;
        for (const char* animation : {kLeft, kRight}) m_aiAnimator->EndAnimationIf(animation);
        // Back to their own places beside the body. If the step was broken off without Arrive,
        // this undoes their slide.
        PlaceCompanions(0);
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The steps that the other peer repeats by their names.

    void UseSkill() {  // the foot goes up
        TellPeer<&RazerUvevOdaMoveBehavior::UseSkill>();
        // Comes first, because Animation and Way depend on the direction.
        UpdateMoveDirection();
        // Their local places are taken at the start of each step, when EndContinuousUpdate has put
        // them back from the last one. Taken during a slide, they would shift further with each
        // step.
        m_companions = {Companion(m_aiActor->ShadowObject ? m_aiActor->ShadowObject->transform() : nullptr),
                        Companion(m_aiActor->transform()->Find("camera point"))};
        m_aiAnimator->PlayUntilFinished(Animation());
        m_updateEveryFrame = true;
        m_state = State::Moving;
    }

    void UseSkill2() {  // each frame
        TellPeer<&RazerUvevOdaMoveBehavior::UseSkill2>();
        // A repeated call can come after the arrival, and would then move the body a second time.
        if (m_state != State::Moving) return;
        constexpr float kHaste = 2.2f;
        // Comes before the check below: with the wrong side, the clip that is playing would not be
        // found and the step would end at once.
        FollowAnimation();
        const bool isStepping = m_aiAnimator->IsPlaying(Animation());
        // They run ahead of the clip: at a quarter of it they have gone 0.55 of the way, and they
        // are there before its middle. When it ends they go back to 0 just as Arrive moves the
        // body by the same distance, so what hangs on the body doesn't jump.
        PlaceCompanions(isStepping ? Mathf::Clamp01(kHaste * m_aiAnimator->CurrentClipProgress()) : 0);
        if (!isStepping) Arrive();
    }

private:
    static constexpr const char *kLeft = "move_left", *kRight = "move_right";

    // What stands beside the body's own picture.
    struct Companion {
        Ref<Transform> transform;
        Vector3 startingPos;

        // A missing transform is allowed and gives a companion that PlaceCompanions passes over.
        Companion(Transform* transform = nullptr)
            : transform(transform), startingPos(transform ? transform->LocalPosition() : Vector3()) {}
    };

    const char* Animation() const { return m_moveDirection < 0 ? kLeft : kRight; }
    float Way() const { return m_moveDirection * HorizontalMovePixels / 16; }

    // The host's goes another way than one would think here, where its target stands a little elsewhere.
    void FollowAnimation() {
        if (m_aiAnimator->IsPlaying(kLeft)) m_moveDirection = -1;
        if (m_aiAnimator->IsPlaying(kRight)) m_moveDirection = 1;
    }

    void Arrive() {
        Transform* body = m_aiActor->transform();
        body->SetPosition(body->Position() + Vector3(Way(), 0, 0));
        // The transform was moved by hand, so the physics body has to be set up again at its new
        // place.
        m_aiActor->specRigidbody()->Reinitialize();
        m_state = State::Done;
    }

    void PlaceCompanions(float part) const {
        for (const Companion& companion : m_companions)
            if (companion.transform)
                companion.transform->SetLocalPosition(companion.startingPos + Vector3(Way() * part, 0, 0));
    }

    // Back to the middle when it is far from it, and after its target else.
    void UpdateMoveDirection() {
        constexpr float kFar = 7;
        const float middle = m_aiActor->parentRoom->area->UnitCenter().x;
        const float place = m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox).x;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        float way = target ? target->GetUnitCenter(ColliderType::HitBox).x - place : 0;
        // Overrules the target: with the middle at 50 and the machine at 58, the way is -8 and it
        // steps left, even if its target stands to the right. At 57 it still follows the target.
        if (std::abs(place - middle) > kFar) way = middle - place;
        // A way of 0, without a target or straight above it, names no side, so chance decides. The
        // result must be 1 or -1, since Way multiplies by it.
        m_moveDirection = way ? Mathf::Sign(way) : static_cast<float>(OrvikUtility::RandomSign());
    }

    // Goes from Idle to Moving in UseSkill, to Done in Arrive and back to Idle in
    // EndContinuousUpdate.
    State m_state = State::Idle;
    float m_moveDirection = 1;  // 1 for the right, -1 for the left
    std::array<Companion, 2> m_companions;
};
CLASS(RazerUvevOdaMoveBehavior, BasicAttackBehavior, HorizontalMovePixels);
