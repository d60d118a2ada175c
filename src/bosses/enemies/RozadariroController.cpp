/*
 * Takes an enemy through three sizes as its health falls, each step being a routine that plays a
 * growing clip. During the clip, speed and trail width glide to their new values; at its end the
 * collider takes the new shape and the state moves on. The saved freeze resistance also marks that
 * a step is running, so EachFrame() starts no second one. A floor under the health holds until the
 * largest size is reached.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "world/games/TurboModeController.h"
#include "world/goop/GoopDoer.h"

// Grows twice as it loses health: bigger, slower, and on a wider trail. It can't die before.
class RozadariroController : public OrvikBehaviour {
public:
    float bloodletMoveSpeed = 2.5f;
    float bloodletburstMoveSpeed = 1.5f;
    float bloodletGoopSize = 1.25f;
    float bloodletburstGoopSize = 2;

    void WhenStarted() override {
        constexpr float kLeastHealth = 0.5f;
        healthHaver()->minimumHealth = kLeastHealth;
        // Takes the first doer that works all the time. There may be none, in which case only the
        // speed changes.
        for (auto* doer : gameObject()->GetComponents<GoopDoer>())
            if (!m_goopDoer && doer->updateTiming == GoopDoer::UpdateTiming::Always) m_goopDoer = doer;
    }

    void EachFrame() override {
        constexpr float kMedium = 0.666f, kLarge = 0.333f;
        if (!aiActor() || !healthHaver() || healthHaver()->IsDead() || m_usualResistance) return;
        float health = healthHaver()->GetCurrentHealthPercentage();
        // Goes one size at a time: a blow from 90% to 20% starts the first step, and the second
        // follows once that is done.
        if ((m_state == State::Small && health <= kMedium) || (m_state == State::Medium && health < kLarge))
            StartRoutine(GetBigger());
    }
    // The state only advances at the end of a step, so after an interruption the same step is due
    // again. Clearing the saved resistance is what lets EachFrame() start it.
    void WhenDisabled() override { EndTransition(); }  // out of sight the routine ends, and begins anew

private:
    enum class State { Small, Medium, Large };
    static constexpr auto kFreeze = EffectResistanceType::Freeze;

    Routine GetBigger() {
        constexpr float kFull = 1000000;
        const bool isFirst = m_state == State::Small;
        // Saved before the routine first waits, so the next EachFrame() already sees that a step
        // is running.
        m_usualResistance = aiActor()->GetResistanceForEffectType(kFreeze);
        aiActor()->SetResistance(kFreeze, kFull);

        const std::string animation = isFirst ? "rozadariro_grow" : "bloodlet_grow";
        aiAnimator()->PlayUntilCancelled(animation);
        GameObject* shadow = aiActor()->ShadowObject;
        if (auto* animator = shadow ? shadow->GetComponent<spkSpriteAnimator>() : nullptr) animator->Play(animation);
        // Changed while the growing clip plays, so whatever follows it already shows the new form.
        ChangeAnimations(isFirst);

        // Read once, so progress is measured from a fixed start: a trail growing from 1.25 to 2 is
        // 1.625 wide halfway through.
        const float startSpeed = aiActor()->MovementSpeed, startSize = m_goopDoer ? m_goopDoer->defaultGoopRadius : 0;
        const float speed =
            TurboModeController::MaybeModifyEnemyMovementSpeed(isFirst ? bloodletMoveSpeed : bloodletburstMoveSpeed);
        const float size = isFirst ? bloodletGoopSize : bloodletburstGoopSize;
        auto show = [&](float progress) {
            aiActor()->MovementSpeed = Mathf::Lerp(startSpeed, speed, progress);
            if (m_goopDoer) m_goopDoer->defaultGoopRadius = Mathf::Lerp(startSize, size, progress);
        };
        while (aiAnimator()->IsPlaying(animation)) {
            show(aiAnimator()->CurrentClipProgress());
            if (aiAnimator()->CurrentClipProgress() >= 1) break;
            co_await NextFrame();
        }
        // Sets the final values exactly, even if the clip was cut short or its last frame was
        // skipped.
        show(1);
        aiAnimator()->EndAnimationIf(animation);

        // The collider takes its shape from the new form's idle frame, and needs the regeneration
        // below to do so.
        specRigidbody()->PixelColliders.at(1)->SpecifyBagelFrame =
            isFirst ? "bloodlet_idle_001" : "bloodletburst_idle_001";
        specRigidbody()->ForceRegenerate();
        m_state = isFirst ? State::Medium : State::Large;
        // Only the largest form can die; until here the health couldn't drop below the floor set
        // in WhenStarted().
        if (m_state == State::Large) healthHaver()->minimumHealth = 0;
        EndTransition();
    }

    void EndTransition() {
        // The exchange empties the saved value, so a further call, as when the enemy is disabled
        // later, changes nothing.
        if (m_usualResistance) aiActor()->SetResistance(kFreeze, *std::exchange(m_usualResistance, {}));
    }

    void ChangeAnimations(bool isFirst) {
        AIAnimator* animator = aiAnimator();
        const std::string form = isFirst ? "bloodlet" : "bloodletburst";
        animator->IdleAnimation->Prefix = form + "_idle";
        if (isFirst) {
            constexpr size_t kDirections = 6;
            std::vector<std::string>& names = animator->MoveAnimation->AnimNames;
            // The first form keeps a name for each direction and swaps only the ten letters of the
            // old form: "rozadariro_move_left" would become "bloodlet_move_left".
            for (size_t i = 0; i < std::min(names.size(), kDirections); ++i)
                if (size_t at = names[i].find("rozadariro"); at != std::string::npos) names[i].replace(at, 10, form);
        } else {
            // The largest form has one clip for all directions, so the list of names gives way to
            // a fresh animation with just a prefix.
            animator->MoveAnimation = New<DirectionalAnimation>();
            animator->MoveAnimation->Type = DirectionalAnimation::DirectionType::Single;
            animator->MoveAnimation->Prefix = form + "_move";
        }
        if (DirectionalAnimation* fall = animator->GetDirectionalAnimation("pitfall")) fall->Prefix = form + "_pitfall";
    }

    Ref<GoopDoer> m_goopDoer;
    State m_state = State::Small;
    std::optional<float> m_usualResistance;  // while it grows, when nothing freezes it
};
CLASS(RozadariroController, OrvikBehaviour, bloodletMoveSpeed, bloodletburstMoveSpeed, bloodletGoopSize,
      bloodletburstGoopSize);
