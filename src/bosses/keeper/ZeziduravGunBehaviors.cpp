#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "ai/BasicAttackBehavior.h"
#include "bosses/keeper/ZeziduravController.h"
#include "bosses/keeper/ZeziduravTentacleController.h"
#include "bulletscript/BulletScriptSource.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

// The one-eyed boss fires the guns in its tentacles.
class ZeziduravTentaclesBehavior : public BasicAttackBehavior {
public:
    bool LineOfSight = true;
    ZeziduravController::Tentacles Tentacles;

    void Start() override {
        BasicAttackBehavior::Start();
        m_zezidurav = m_aiActor->GetComponent<ZeziduravController>();
    }
    bool IsReady() override {
        return BasicAttackBehavior::IsReady() &&
               std::ranges::any_of(Tentacles, [](const auto& tentacle) { return tentacle && tentacle->IsReady(); });
    }

protected:
    bool SeesTarget() const {
        return m_aiActor->TargetRigidbody() && (!LineOfSight || m_aiActor->HasLineOfSightToTarget());
    }

    Ref<ZeziduravController> m_zezidurav;
};
CLASS(ZeziduravTentaclesBehavior, BasicAttackBehavior, LineOfSight, Tentacles);

// Marks the target, then fires a shot at each of some angles.
class ZeziduravRocketBehavior : public ZeziduravTentaclesBehavior {
public:
    float WindUpTime = 1;
    Ref<GameObject> TargetVFX;
    std::vector<float> FiringAngles;
    float FireCooldown = 0;

    void Upkeep() override {
        ZeziduravTentaclesBehavior::Upkeep();
        DecrementTimer(m_windupTimer);
        DecrementTimer(m_fireTimer);
    }

    BehaviorResult Update() override {
        const BehaviorResult result = ZeziduravTentaclesBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady()) return result;
        if (!SeesTarget()) {
            UseSkill();
            return BehaviorResult::Continue;
        }
        m_windupTimer = WindUpTime;
        UseSkill2();
        m_fireTimer = 0;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        ZeziduravTentaclesBehavior::ContinuousUpdate();
        if (m_windupTimer > 0 || m_fireTimer > 0) return ContinuousBehaviorResult::Continue;
        UseSkill3();
        const size_t shots = FiringAngles.size() * (m_aiActor->IsBlackPhantom() ? 2 : 1);
        if (m_fireIndex < shots) return ContinuousBehaviorResult::Continue;
        UpdateCooldowns();
        return ContinuousBehaviorResult::Finished;
    }

    void EndContinuousUpdate() override {
        ZeziduravTentaclesBehavior::EndContinuousUpdate();
        RemoveMarker();
    }
    void Destroy() override {
        RemoveMarker();
        ZeziduravTentaclesBehavior::Destroy();
    }

private:
    void UseSkill() {
        TellPeer<&ZeziduravRocketBehavior::UseSkill>();
        m_zezidurav->StopFiringTentacles(Tentacles);
    }

    void UseSkill2() {
        TellPeer<&ZeziduravRocketBehavior::UseSkill2>();
        m_fireIndex = 0;  // the last volley may have been cut off
        m_aiActor->ClearPath();
        SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!TargetVFX || !target) return;
        m_spawnedTargetVfx = GameObject::Instantiate(TargetVFX, target->GetUnitCenter(ColliderType::HitBox));
        m_spawnedTargetVfx->transform()->SetParent(target->transform());
        auto* marker = m_spawnedTargetVfx->GetComponent<spkBaseSprite>();
        if (!marker || !target->sprite()) return;
        target->sprite()->AttachRenderer(marker);
        marker->HeightOffGround = 5;
        marker->UpdateZDepth();
    }

    void UseSkill3() {
        TellPeer<&ZeziduravRocketBehavior::UseSkill3>();
        if (!FiringAngles.empty())
            m_zezidurav->SingleFireTentacle(Tentacles, FiringAngles[m_fireIndex % FiringAngles.size()]);
        m_fireTimer = FireCooldown;
        ++m_fireIndex;
        RemoveMarker();
    }

    void RemoveMarker() {
        if (m_spawnedTargetVfx) m_spawnedTargetVfx->Destroy();
        m_spawnedTargetVfx = nullptr;
    }

    float m_windupTimer = 0, m_fireTimer = 0;
    size_t m_fireIndex = 0;
    Ref<GameObject> m_spawnedTargetVfx;
};
CLASS(ZeziduravRocketBehavior, ZeziduravTentaclesBehavior, WindUpTime, TargetVFX, FiringAngles, FireCooldown);

// Sets one of them firing, and goes on with other things.
class ZeziduravShootGunBehavior : public ZeziduravTentaclesBehavior {
public:
    BehaviorResult Update() override {
        const BehaviorResult result = ZeziduravTentaclesBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady()) return result;
        if (!SeesTarget()) {
            UseSkill();
            return BehaviorResult::Continue;
        }
        UseSkill2();
        UpdateCooldowns();
        return BehaviorResult::SkipRemainingClassBehaviors;
    }

private:
    void UseSkill() {
        TellPeer<&ZeziduravShootGunBehavior::UseSkill>();
        m_zezidurav->StopFiringTentacles(Tentacles);
    }
    void UseSkill2() {
        TellPeer<&ZeziduravShootGunBehavior::UseSkill2>();
        m_zezidurav->StartFiringTentacles(Tentacles);
    }
};
CLASS(ZeziduravShootGunBehavior, ZeziduravTentaclesBehavior);

// Fires a pattern from one of them, at where the target was when it began.
class ZeziduravShootBehavior : public BasicAttackBehavior {
public:
    bool LineOfSight = true;
    float WindUpTime = 1;
    BulletScriptSelector BulletScript;
    Ref<ZeziduravTentacleController> Tentacle;

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_windupTimer);
    }

    BehaviorResult Update() override {
        const BehaviorResult result = BasicAttackBehavior::Update();
        if (result != BehaviorResult::Continue || !IsReady() || !m_aiActor->TargetRigidbody()) return result;
        if (LineOfSight && !m_aiActor->HasLineOfSightToTarget()) return BehaviorResult::Continue;
        m_state = State::Windup;
        m_windupTimer = WindUpTime;
        m_aiActor->ClearPath();
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        if (m_state == State::Ready) return ContinuousBehaviorResult::Finished;  // it saw nobody when the others began
        if (m_state == State::Windup && m_windupTimer <= 0) {
            Windup();
            m_state = State::Firing;
        } else if (m_state == State::Firing && Tentacle->BulletScriptSource()->IsEnded()) {
            UpdateCooldowns();
            return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        if (std::exchange(m_state, State::Ready) == State::Firing) Firing();
    }

private:
    enum class State { Ready, Windup, Firing };

    void Windup() {
        TellPeer<&ZeziduravShootBehavior::Windup>();
        if (const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody())
            m_aiActor->bulletBank()->FixedPlayerPosition = target->GetUnitCenter(ColliderType::HitBox);
        m_aiAnimator->LockFacingDirection = true;
        Tentacle->BulletScriptSource()->FreezeTopPosition = true;
        Tentacle->ShootBulletScript(BulletScript);
    }
    void Firing() {
        TellPeer<&ZeziduravShootBehavior::Firing>();
        m_aiActor->bulletBank()->FixedPlayerPosition.reset();
        const auto* zezidurav = m_aiActor->GetComponent<ZeziduravController>();
        m_aiAnimator->LockFacingDirection = zezidurav && zezidurav->FiringLaser();  // then it looks along its beam
        Tentacle->BulletScriptSource()->FreezeTopPosition = false;
    }

    State m_state = State::Ready;
    float m_windupTimer = 0;
};
CLASS(ZeziduravShootBehavior, BasicAttackBehavior, LineOfSight, WindUpTime, BulletScript, Tentacle);
