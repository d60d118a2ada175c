/*
 * Holds two attacks: the head breathes a pattern while a motion of the neck carries it, or the
 * whole dragon roars. For the first, the head is sent to where the motion begins, and only on its
 * arrival do the neck's clip, the head's animation and, depending on the fire type, the pattern
 * start. For the roar, a dummy sprite takes the body's place until its animation is over. In both,
 * EndContinuousUpdate puts back what the attack changed, so it also serves an attack that is
 * broken off.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/LongAttack.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "bulletscript/BulletScriptSource.h"
#include "engine/anim/EngineAnimation.h"
#include "engine/gfx/Renderer.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// What the dragon's head does. The public methods without arguments are the steps that the other peer repeats.

ENUM(VivOdiHeadShootBehaviorState, None = 0, MovingToPosition = 1, Animating = 2);
// When the pattern begins: with the sweep, or when the head's or the neck's animation says so.
ENUM(VivOdiHeadShootBehaviorFireType, Immediate = 0, spkAnimEvent = 1, MavroAnimEvent = 2);

// The head goes to where a motion of the neck begins, and breathes fire while that moves it.
class VivOdiHeadShootBehavior : public LongAttack {
public:
    using State = VivOdiHeadShootBehaviorState;
    using FireType = VivOdiHeadShootBehaviorFireType;

    Ref<GameObject> ShootPoint;  // turns with the head
    BulletScriptSelector BulletScript;
    FireType fireType = FireType::Immediate;
    std::string HeadAiAnim = "sweep";
    std::string MotionClip = "VivOdiHeadSweep1";

    bool IsOverridable() const override { return false; }

    void Start() override {
        BasicAttackBehavior::Start();
        m_vivodi = m_aiActor->GetComponent<VivOdiController>();
        m_mavroAnimation = m_vivodi->neck->GetComponent<EngineAnimation>();
        m_head = m_vivodi->head;
        m_headAnimator = m_head->aiAnimator();
        m_clip = m_mavroAnimation->GetClip(MotionClip);
        // Just one kind of event is listened to, the one the fire type names; with Immediate the
        // pattern starts in UseSkill2 and no event can stop it.
        if (fireType == FireType::spkAnimEvent)
            m_head->spriteAnimator()->AnimationEventTriggered.Add<&VivOdiHeadShootBehavior::spkAnimationEventTriggered>(
                this);
        if (fireType == FireType::MavroAnimEvent)
            m_behaviorSpeculator->AnimationEventTriggered.Add<&VivOdiHeadShootBehavior::MavroAnimationEventTriggered>(
                this);
    }

    void BeginAttack() override {
        m_state = State::MovingToPosition;
        UseSkill();
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_state == State::MovingToPosition) {
            // UseSkill2 itself changes the state, so it is called once per attack, and the neck
            // doesn't start from a place the head hasn't reached.
            if (m_head->ReachedOverridePosition()) UseSkill2();
        } else if (m_state == State::Animating) {
            UseSkill4();
            // The neck's clip alone decides the end; the head's animation may loop, and is ended
            // in EndContinuousUpdate.
            if (!m_mavroAnimation->IsPlaying(MotionClip)) return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        constexpr float kEnd = 1000;
        BasicAttackBehavior::EndContinuousUpdate();
        m_state = State::None;
        m_head->OverrideDesiredPosition.reset();
        m_headAnimator->UseAnimatedFacingDirection = false;
        m_headAnimator->EndAnimationIf(HeadAiAnim);
        m_mavroAnimation->Stop();
        // An interrupted motion would leave the neck halfway. Sampled at the same late time after
        // every attack, it ends in the same pose whether or not the motion was finished.
        if (m_clip) m_clip->Sample(m_mavroAnimation->gameObject(), kEnd);
        if (m_bulletSource) m_bulletSource->ForceStop();
        TurnShootPoint(m_cachedShootPointRotation);
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void UseSkill() {
        TellPeer<&VivOdiHeadShootBehavior::UseSkill>();
        m_head->OverrideDesiredPosition = GetStartPosition();
        // Kept before UseSkill4 begins to turn the shoot point, so that EndContinuousUpdate can
        // restore the angle it had.
        if (ShootPoint) m_cachedShootPointRotation = ShootPoint->transform()->EulerAngles().z;
    }
    // The host's head is there, wherever its copy is.
    void UseSkill2() {
        TellPeer<&VivOdiHeadShootBehavior::UseSkill2>();
        // Set in the step and not in ContinuousUpdate, so that the peer's copy, too, counts as
        // animating and its head is let go, even if it is still on the way.
        m_state = State::Animating;
        m_head->OverrideDesiredPosition.reset();
        // Starts the animated direction at the present one before switching to it, so the head
        // doesn't jerk round to an old value.
        m_headAnimator->AnimatedFacingDirection = m_headAnimator->FacingDirection();
        m_headAnimator->UseAnimatedFacingDirection = true;
        // The repeating peer skips this, because the host's call sends it ShootBulletScript as a
        // step of its own.
        if (fireType == FireType::Immediate && !RepeatsHost()) ShootBulletScript();
        if (m_clip) m_clip->Sample(m_mavroAnimation->gameObject(), 0);
        // The clip has to go on out of the players' sight as well, since the attack waits for its
        // end and the shots follow the head it moves.
        m_mavroAnimation->culling = AnimationCulling::AlwaysAnimate;
        m_mavroAnimation->Play(MotionClip);
        m_headAnimator->PlayUntilCancelled(HeadAiAnim);
    }
    void UseSkill3() {
        TellPeer<&VivOdiHeadShootBehavior::UseSkill3>();
        if (m_bulletSource) m_bulletSource->ForceStop();
    }
    void UseSkill4() {
        TellPeer<&VivOdiHeadShootBehavior::UseSkill4>();
        // Called with each update of the motion, so the pattern's origin keeps pointing where the
        // head looks.
        TurnShootPoint(m_headAnimator->FacingDirection());
    }
    void ShootBulletScript() {
        TellPeer<&VivOdiHeadShootBehavior::ShootBulletScript>();
        if (!BulletScript.IsNull())
            m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }

private:
    // Where the motion puts the head at its beginning, as a stand-in for the neck shows.
    Vector2 GetStartPosition() {
        // Made once and used again for later attacks. The child is called "head" because a clip
        // finds the objects it moves by their names.
        if (!m_dummyObject) {
            m_dummyObject = GameObject::Create("Dummy Game Object");
            m_dummyHead = GameObject::Create("head", m_dummyObject->transform());
        }
        if (m_clip) m_clip->Sample(m_dummyObject, 0);
        return m_dummyHead->transform()->Position() + m_vivodi->transform()->Position();
    }

    void TurnShootPoint(float angle) const {
        if (!ShootPoint) return;
        const Vector3 angles = ShootPoint->transform()->EulerAngles();
        // Only the turn about z changes, which is the one seen in a flat picture; the other two
        // angles are written back as they were.
        ShootPoint->transform()->SetEulerAngles({angles.x, angles.y, angle});
    }

    void spkAnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        MavroAnimationEventTriggered(clip->GetFrame(frame).eventInfo);
    }
    void MavroAnimationEventTriggered(const std::string& eventInfo) {
        // Events count only during the motion itself, and only where the attack is decided; the
        // peer gets the steps that follow from them.
        if (m_state != State::Animating || RepeatsHost()) return;
        if (eventInfo == "fire") ShootBulletScript();
        if (eventInfo == "cease_fire" && m_bulletSource) UseSkill3();
    }

    Ref<VivOdiController> m_vivodi;
    Ref<VivOdiHeadController> m_head;
    Ref<AIAnimator> m_headAnimator;
    Ref<EngineAnimation> m_mavroAnimation;  // the neck's
    State m_state = State::None;
    Ref<AnimationClip> m_clip;
    float m_cachedShootPointRotation = 0;
    Ref<BulletScriptSource> m_bulletSource;
    Ref<GameObject> m_dummyObject, m_dummyHead;
};
CLASS(VivOdiHeadShootBehavior, LongAttack, ShootPoint, BulletScript, fireType, HeadAiAnim, MotionClip);

// The whole dragon roars, while something happens in the room.
class VivOdiRoarBehavior : public LongAttack {
public:
    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;

    void Start() override {
        BasicAttackBehavior::Start();
        m_vivodi = m_aiActor->GetComponent<VivOdiController>();
        m_roarDummy = m_aiActor->transform()->Find("RoarDummy")->gameObject()->GetComponent<spkSpriteAnimator>();
    }

    void BeginAttack() override { UseSkill(); }

    ContinuousBehaviorResult ContinuousUpdate() override {
        if (m_roarDummy->IsPlaying("roar")) return ContinuousBehaviorResult::Continue;
        // Tells the peer to bring the body back as well. EndContinuousUpdate then calls ShowBody
        // again, which changes nothing more but is needed when the roar is cut off before this
        // line.
        UseSkill2();
        return ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        ShowBody();
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void UseSkill() {
        TellPeer<&VivOdiRoarBehavior::UseSkill>();
        m_aiActor->ToggleRenderers(false);
        // Holds the hidden head where the dummy has its own, so that the two match when the body
        // is shown again.
        m_vivodi->head->OverrideDesiredPosition = m_vivodi->HeadPlaceOfDummy();
        m_roarDummy->gameObject()->SetActive(true);
        m_roarDummy->renderer()->SetEnabled(true);
        m_roarDummy->Play("roar");
        // Unlike the head's sweep, this keeps no reference to the source, so the end of the roar
        // doesn't stop the pattern. It is started within the step itself, so the peer needs no
        // separate one for it.
        BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }
    void UseSkill2() {
        TellPeer<&VivOdiRoarBehavior::UseSkill2>();
        ShowBody();
    }

private:
    // May be called more than once in a row: each line sets a fixed state and doesn't depend on
    // the one before.
    void ShowBody() const {
        m_roarDummy->Play("blank");
        m_roarDummy->gameObject()->SetActive(false);
        m_aiActor->ToggleRenderers(true);
        m_vivodi->head->OverrideDesiredPosition.reset();
    }

    Ref<VivOdiController> m_vivodi;
    Ref<spkSpriteAnimator> m_roarDummy;
};
CLASS(VivOdiRoarBehavior, LongAttack, ShootPoint, BulletScript);
