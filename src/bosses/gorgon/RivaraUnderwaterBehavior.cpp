/*
 * Adds a steered ripple to the dive and return of SinkingBehavior. The overrides near the end turn
 * the begin, update and end of each State into a UseSkill method, which tells the peer and then
 * does the work. Disappear sinks her and fades the shadow, Gone moves her with Crawl along
 * m_direction, and Reappear brings her back. Crawling takes over the actor's velocity, so
 * StopCrawling has to give it back.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/SinkingBehavior.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/goop/GoopDoer.h"

ENUM(RivaraUnderwaterBehaviorStartingDirection, Player = 0, RandomAwayFromWalls = 1);

// The gorgon dives into the floor, and comes after her target as a ripple that leaves a wet trail.
class RivaraUnderwaterBehavior : public SinkingBehavior {
public:
    using StartingDirection = RivaraUnderwaterBehaviorStartingDirection;

    bool AttackableDuringAnimation = false;
    bool AvoidWalls = false;
    StartingDirection startingDirection = StartingDirection::Player;
    float GoneTime = 1;
    Ref<GameObject> crawlSprite;
    Ref<spkSpriteAnimator> crawlAnimator;
    float crawlSpeed = 8;
    float crawlTurnTime = 1;

    void Start() override {
        static const ShaderProperty kReflectionYOffset = "_ReflectionYOffset";
        SinkingBehavior::Start();
        crawlSprite->SetActive(true);  // so that it has a material
        auto* ripple = crawlSprite->GetComponent<spkBaseSprite>();
        ripple->SetUsesOverrideMaterial(true);
        // Set on the ripple's own material, so that the offset doesn't reach other sprites.
        ripple->renderer()->OwnMaterial()->SetFloat(kReflectionYOffset, 1000);
        crawlSprite->SetActive(false);
        m_goopDoer = m_aiActor->GetComponent<GoopDoer>();
    }

    void EndContinuousUpdate() override {
        SinkingBehavior::EndContinuousUpdate();
        // Also covers an end in the middle of Gone, when the ripple, the velocity override and the
        // goop are still on.
        StopCrawling();
    }

    // --- The steps that the other peer repeats by their names ---

    void UseSkill() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill>();
        // Damage can bring her down to 1 but not kill her while this floor stands.
        m_aiActor->healthHaver()->minimumHealth = 1;
    }
    void UseSkill9() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill9>();
        m_shadow.Find(*m_aiActor);
    }

    void UseSkill11() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill11>();
        Sink();
        // If she can be hit during the clips, this is left out here, and UseSkill13 takes the gone
        // state off as soon as she begins to rise.
        if (!AttackableDuringAnimation) SetIsGone(true);
    }
    void UseSkill2() {
        // Tested before the peer is told, so no calls go out for a shadow that doesn't fade.
        if (shadowSupport != ShadowSupport::Fade) return;
        TellPeer<&RivaraUnderwaterBehavior::UseSkill2>();
        // A quarter into the clip the shadow has 0.75 left; UseSkill4 runs the other way.
        FadeShadow(1 - m_aiAnimator->CurrentClipProgress());
    }
    void UseSkill7() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill7>();
        Fire(disappearBulletScript);
    }
    void UseSkill14() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill14>();
        HaveSunk();
    }

    void UseSkill12() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill12>();
        Vanish();
        crawlSprite->SetActive(true);
        crawlAnimator->Play(crawlAnimator->DefaultClip(), 0, crawlAnimator->DefaultClip()->fps);
        const std::optional<float> toTarget = AngleToTarget();
        // A missing target also means a random heading, which keeps the next line from reading an
        // empty optional.
        const bool isRandom = startingDirection == StartingDirection::RandomAwayFromWalls || !toTarget;
        m_direction = isRandom ? Random::Range(0.0f, 360.0f) : *toTarget;
        // The turning rate left from the last dive would bend the new course.
        m_angularVelocity = 0;
        Crawl();
        if (m_goopDoer) m_goopDoer->SetEnabled(true);
    }
    void UseSkill3() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill3>();
        const Vector2 velocity = m_aiActor->BehaviorVelocity;
        // Without a target she keeps to her present course, or turns towards 0 degrees if she has
        // no velocity.
        const float usual = velocity == Vector2() ? 0 : Vector2Extensions::ToAngle(velocity);
        // SmoothDampAngle divides by the time step, so a frame in which no time passes must skip
        // it.
        if (const float seconds = m_aiActor->LocalDeltaTime(); seconds > 0)
            m_direction = Mathf::SmoothDampAngle(m_direction, AngleToTarget().value_or(usual), m_angularVelocity,
                                                 crawlTurnTime, INFINITY, seconds);
        Crawl();
    }
    void UseSkill15() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill15>();
        StopCrawling();
    }

    void UseSkill13() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill13>();
        Rise();
        if (AttackableDuringAnimation) SetIsGone(false);
    }
    void UseSkill4() {
        if (shadowSupport != ShadowSupport::Fade) return;
        TellPeer<&RivaraUnderwaterBehavior::UseSkill4>();
        FadeShadow(m_aiAnimator->CurrentClipProgress());
    }
    void UseSkill6() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill6>();
        Fire(reappearInBulletScript);
    }
    void UseSkill16() {
        TellPeer<&RivaraUnderwaterBehavior::UseSkill16>();
        HaveRisen();
    }

protected:
    void BeginState(State state) override {
        if (state == State::Disappear) UseSkill11();
        if (state == State::Gone) UseSkill12();
        if (state == State::Reappear) UseSkill13();
    }
    void UpdateState(State state) override {
        if (state == State::Disappear) UseSkill2();
        if (state == State::Gone) UseSkill3();
        if (state == State::Reappear) UseSkill4();
    }
    void EndState(State state) override {
        if (state == State::Disappear) UseSkill14();
        if (state == State::Gone) UseSkill15();
        if (state == State::Reappear) UseSkill16();
    }
    void FireAtEvent(State state) override { state == State::Disappear ? UseSkill7() : UseSkill6(); }
    void FindShadow() override { UseSkill9(); }
    void KeepAlive() override { UseSkill(); }
    float TimeAway() const override { return GoneTime; }

private:
    // Empty without a target, for which UseSkill12 and UseSkill3 each have their own fallback.
    std::optional<float> AngleToTarget() const {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return {};
        return Vector2Extensions::ToAngle(target->GetUnitCenter(ColliderType::Ground) -
                                          m_aiActor->specRigidbody()->UnitCenter());
    }

    void Crawl() const {
        constexpr float kArtStep = 11.25f;
        // The sprite turns in 32 steps of 11.25 degrees while the velocity keeps the exact angle:
        // a direction of 50 is drawn as 45.
        crawlSprite->transform()->SetRotation(
            Quaternion::Euler(0, 0, std::nearbyint(m_direction / kArtStep) * kArtStep));
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity = OrvikMathCollege::DegreesToVector(m_direction, crawlSpeed);
    }

    void StopCrawling() const {
        crawlSprite->SetActive(false);
        m_aiActor->BehaviorOverridesVelocity = false;
        if (m_goopDoer) m_goopDoer->SetEnabled(false);
    }

    Ref<GoopDoer> m_goopDoer;
    float m_direction = 0;
    float m_angularVelocity = 0;
};
CLASS(RivaraUnderwaterBehavior, SinkingBehavior, AttackableDuringAnimation, AvoidWalls, startingDirection, GoneTime,
      crawlSprite, crawlAnimator, crawlSpeed, crawlTurnTime);
