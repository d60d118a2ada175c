/*
 * Two behaviors of the wall: one brings it and the camera down the room, the other spits goop and
 * bullets. The movement waits until ZezizIduvController has locked the camera, then works out a
 * goal for the time passed and sets the velocity that reaches it, while the camera sinks at an
 * even pace. The attack only starts an animation, whose events trigger the pool and the bullets,
 * and it lasts until animation, pool and bullets are done. Each of its steps is also told to the
 * other peer.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/LongAttack.h"
#include "ai/MovementBehaviorBase.h"
#include "bosses/wall/ZezizIduvController.h"
#include "bulletscript/BulletScriptSource.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/effects/SpriteAnimatorKiller.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

// The wall comes down, now faster and now slower, and never goes back.
class ZezizIduvMovementBehavior : public MovementBehaviorBase {
public:
    float speed = 4;
    float sinPeriod = 2;
    float sinMagnitude = 1;
    // Starts at the largest number, so the first goal is lower in any case.
    float lowestGoalY = std::numeric_limits<float>::max();

    void Start() override {
        MovementBehaviorBase::Start();
        m_zezizIduvController = m_aiActor->GetComponent<ZezizIduvController>();
        // The velocity below is meant for one frame's time, so it has to be worked out anew in
        // each.
        m_updateEveryFrame = true;
    }

    BehaviorResult Update() override {
        // A frame without time would also divide by zero below.
        if (m_deltaTime <= 0 || !m_zezizIduvController->IsCameraLocked()) return BehaviorResult::Continue;
        SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
        const float y = body.Position().UnitPosition().y;
        // The start is taken when the camera locks and not in Start, so the way is measured from
        // where the wall stands at that moment.
        if (!std::exchange(m_initialized, true)) {
            m_startY = y;
            m_startCameraY = m_zezizIduvController->CameraPos.y;
        }
        m_timer += m_deltaTime;
        // With the defaults the goal is 3 below the start after 1 second, 8 after 2, 13 after 3
        // and 16 after 4, when the wave begins again. The minimum matters once sinMagnitude * PI /
        // sinPeriod exceeds speed: the wall then waits where it would have risen. The defaults
        // give 1.57 against 4.
        lowestGoalY = std::min(lowestGoalY,
                               m_startY - m_timer * speed + Mathf::Sin(m_timer / sinPeriod * Mathf::PI) * sinMagnitude);
        // Without the wave, so that the view doesn't sway with the wall.
        Vector2 view(m_zezizIduvController->CameraPos.x, m_startCameraY - m_timer * speed);
        if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) {
            // The partner's wall isn't driven here, so the view goes by where its body is and not
            // by the local timer.
            view = body.UnitCenter() + Vector2(0, m_zezizIduvController->CameraHeight());
        } else {
            m_aiActor->BehaviorOverridesVelocity = true;
            // Measured from the real place: at 10 with a goal of 9.9 and 0.05 seconds it is -2.
            // Whatever held the wall up is made good in the next frame.
            m_aiActor->BehaviorVelocity = {0, (lowestGoalY - y) / m_deltaTime};
            body.Velocity = m_aiActor->BehaviorVelocity;
        }
        CameraController* camera = GameManager::Instance()->MainCameraController();
        const auto roomBottom = static_cast<float>(m_aiActor->parentRoom->area->basePosition.y);
        // orthographicSize is half the height of the view, so its lower edge stops at the bottom
        // of the room: with 9 and a bottom at 20 the middle stays at 29 or above.
        if (m_zezizIduvController->IsCameraHeld())
            camera->OverridePosition = {view.x, std::max(view.y, camera->Camera()->orthographicSize + roomBottom), 0};
        return BehaviorResult::Continue;
    }

private:
    Ref<ZezizIduvController> m_zezizIduvController;
    bool m_initialized = false;
    float m_startY = 0, m_startCameraY = 0;
    float m_timer = 0;
};
CLASS(ZezizIduvMovementBehavior, MovementBehaviorBase, speed, sinPeriod, sinMagnitude, lowestGoalY);

ENUM(ZezizIduvSpewBehaviorGoopType, Arc = 0, Line = 1);

// Spits out a pool, which may be set on fire, and bullets.
class ZezizIduvSpewBehavior : public LongAttack {
public:
    using GoopType = ZezizIduvSpewBehaviorGoopType;

    Ref<Transform> goopPoint;
    Ref<GoopDefinition> goopToUse;
    GoopType goopType = GoopType::Arc;
    // The cone's length and arc and goopCurve count for Arc only, goopLength and goopRadius for
    // Line only.
    float goopConeLength = 5;
    float goopConeArc = 45;  // degrees
    AnimationCurve goopCurve;
    float goopLength = 5;
    float goopRadius = 5;
    // Seconds in which the pool spreads; the attack lasts at least that long after the spew.
    float goopDuration = 0.5f;
    bool igniteGoop = false;
    // Seconds from the spew, not from the start of the attack.
    float igniteDelay = 1;
    Ref<GameObject> ShootPoint;
    BulletScriptSelector BulletScript;
    std::string spewAnimation;
    Ref<GameObject> spewSprite;

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&ZezizIduvSpewBehavior::AnimationEventTriggered>(this);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        m_goopTimer = std::max(0.0f, m_goopTimer - m_deltaTime);
    }

    void BeginAttack() override {
        m_aiActor->ClearPath();
        m_aiActor->BehaviorVelocity = {};
        // The rest hangs on this clip: without a "spew" or "fire" event in its frames that step
        // doesn't happen.
        m_aiAnimator->PlayUntilFinished(spewAnimation);
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        // The timer is set by UseSkill3 and passes zero once, so one spew is lit once.
        if (igniteGoop && m_igniteTimer > 0) {
            m_igniteTimer -= m_deltaTime;
            if (m_igniteTimer <= 0) UseSkill();
        }
        // The ignition isn't among the reasons to go on, so animation, pool or bullets have to
        // outlast igniteDelay.
        const bool isFiring = m_bulletSource && !m_bulletSource->IsEnded();
        return m_goopTimer > 0 || m_aiAnimator->IsPlaying(spewAnimation) || isFiring
                   ? ContinuousBehaviorResult::Continue
                   : ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // The attack can also end while bullets are still being fired.
        if (m_bulletSource && !m_bulletSource->IsEnded()) m_bulletSource->ForceStop();
        // AnimationEventTriggered goes by this flag too, so events after the end do nothing.
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    // The steps of an attack that the other peer repeats by their names.

    void UseSkill() {
        TellPeer<&ZezizIduvSpewBehavior::UseSkill>();
        // The circle reaches from the mouth to 1 below it, where the pool begins: with the mouth
        // at 10 it covers 9 to 10.
        DeadlyDeadlyGoopManager::IgniteGoopsCircle(Place() - Vector2(0, 0.5f), 0.5f);
    }

    void UseSkill3() {
        TellPeer<&ZezizIduvSpewBehavior::UseSkill3>();
        if (spewSprite) {
            spewSprite->SetActive(true);
            // The same object serves each spew, so its animation has to be started again.
            spewSprite->GetComponent<SpriteAnimatorKiller>()->Restart();
        }
        auto* goop = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopToUse);
        if (goopType == GoopType::Line)
            goop->TimedAddGoopLine(Place(), Place() - Vector2(0, goopLength), goopRadius, goopDuration);
        else
            goop->TimedAddGoopArc(Place(), goopConeLength, goopConeArc, {0, -1}, goopDuration, goopCurve);
        // Upkeep counts this one down and ContinuousUpdate the next.
        m_goopTimer = goopDuration;
        m_igniteTimer = igniteDelay;
    }

    void UseSkill4() {
        TellPeer<&ZezizIduvSpewBehavior::UseSkill4>();
        // Kept to see when the bullets end, and to stop them if the attack ends first.
        m_bulletSource = BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), BulletScript);
    }

private:
    Vector2 Place() const { return goopPoint->Position(); }

    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // The animator reports the events of other clips as well, so those outside this attack are
        // passed over.
        if (!m_updateEveryFrame) return;
        const std::string& event = clip->GetFrame(frame).eventInfo;
        if (event == "spew") UseSkill3();
        if (event == "fire") UseSkill4();
    }

    Ref<BulletScriptSource> m_bulletSource;
    float m_goopTimer = 0;
    float m_igniteTimer = 0;
};
CLASS(ZezizIduvSpewBehavior, LongAttack, goopPoint, goopToUse, goopType, goopConeLength, goopConeArc, goopCurve,
      goopLength, goopRadius, goopDuration, igniteGoop, igniteDelay, ShootPoint, BulletScript, spewAnimation,
      spewSprite);
