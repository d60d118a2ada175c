/*
 * Gives an enemy a second life that ends by itself. A health floor of 1 catches the blow that
 * would kill it; OnDamaged then refills the health and starts transformAnim. From there EachFrame
 * moves m_state along by watching which clip still plays: the end of transformAnim leads to Rage,
 * the end of enrageAnim to BurnOut. The refilled health can also be shot away, which ends it
 * sooner.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/DamageTypeModifier.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"
#include "world/games/TurboModeController.h"
#include "world/goop/GoopDoer.h"

// The blow that would kill it makes it rage, until it has burnt out.
class ZEzidoController : public OrvikBehaviour {
public:
    float newHealth = 50;
    std::string transformAnim;
    std::string enrageAnim;        // at whose end it dies
    float overrideMoveSpeed = -1;  // in its rage; the same as before when negative
    float overrideWeight = -1;
    std::vector<Ref<DamageTypeModifier>> onFireDamageTypeModifiers;

    void WhenStarted() override {
        // With this floor a deadly hit leaves exactly 1, the value that OnDamaged waits for.
        healthHaver()->minimumHealth = 1;
        healthHaver()->OnDamaged.Add<&ZEzidoController::OnDamaged>(this);
        m_goopDoer = GetComponent<GoopDoer>();
    }

    void EachFrame() override {
        if (!aiActor() || !healthHaver() || healthHaver()->IsDead()) return;
        if (m_state == State::Transforming) {
            sprite()->ForceUpdateMaterial();
            if (!aiAnimator()->IsPlaying(transformAnim)) Rage();
        } else if (m_state == State::Enraged) {
            constexpr float kLeastRadius = 0.2f;
            // Whatever stops this clip counts as the end of the rage, so nothing else may play in
            // its place.
            if (!aiAnimator()->IsPlaying(enrageAnim)) return BurnOut();
            // From a start radius of 1, half of the clip gives 0.6 and its end 0.2.
            if (m_goopDoer)
                m_goopDoer->defaultGoopRadius =
                    Mathf::Lerp(m_startGoopRadius, kLeastRadius, aiAnimator()->CurrentClipProgress());
        }
    }

private:
    enum class State { Normal, Transforming, Enraged };

    void OnDamaged(float resultValue, float, CoreDamageTypes, DamageCategory, Vector2) {
        // The state test lets this happen once, although a later hit can also leave 1.
        if (resultValue != 1 || m_state != State::Normal) return;
        aiAnimator()->PlayUntilFinished(transformAnim, true);
        healthHaver()->ApplyDamageModifiers(onFireDamageTypeModifiers);
        healthHaver()->SetHealthMaximum(newHealth);
        healthHaver()->ForceSetCurrentHealth(newHealth);
        // Without the floor the new health can run down to 0, even while transformAnim still
        // plays.
        healthHaver()->minimumHealth = 0;
        behaviorSpeculator()->InterruptAndDisable();
        aiActor()->ClearPath();
        if (DirectionalAnimation* fall = aiAnimator()->GetDirectionalAnimation("pitfall")) fall->Prefix = "pitfall_hot";
        m_state = State::Transforming;
    }

    void Rage() {
        aiAnimator()->PlayUntilFinished(enrageAnim, true);
        behaviorSpeculator()->SetEnabled(true);
        behaviorSpeculator()->SetAttackCooldown(std::numeric_limits<float>::max());  // an attack would end its clip
        if (overrideMoveSpeed >= 0)
            aiActor()->MovementSpeed = TurboModeController::MaybeModifyEnemyMovementSpeed(overrideMoveSpeed);
        if (overrideWeight >= 0) knockbackDoer()->weight = overrideWeight;
        if (m_goopDoer) {
            m_goopDoer->SetEnabled(true);
            // Kept apart, since EachFrame overwrites defaultGoopRadius and would otherwise shrink
            // a value already shrunk.
            m_startGoopRadius = m_goopDoer->defaultGoopRadius;
        }
        m_state = State::Enraged;
    }

    void BurnOut() {
        healthHaver()->ManualDeathHandling = true;
        aiActor()->ForceDeath({}, false);
        gameObject()->Destroy();
    }

    State m_state = State::Normal;
    Ref<GoopDoer> m_goopDoer;
    float m_startGoopRadius = 0;
};
CLASS(ZEzidoController, OrvikBehaviour, newHealth, transformAnim, enrageAnim, overrideMoveSpeed, overrideWeight,
      onFireDamageTypeModifiers);
