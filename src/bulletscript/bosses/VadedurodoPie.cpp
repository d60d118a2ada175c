/*
 * Lays rays of bullets around a fixed origin, leaves a gap, and turns the whole while single rays
 * cross that gap. Top spawns the rays in pairs, then starts HandleGaps beside its own loop: the
 * loop turns all rays, and the task adds the jumps on top. Both move only the lead bullet of a
 * ray, and the others copy its angle and its tell. The list of leads must stay in order of angle,
 * and SafeEndAngle must move with it. When the loop ends, OnForceEnded lets the rays fly outwards.
 */
#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/PooledLinkedList.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// The last boss's last form stands in a turning pie of bullets, in which the player keeps to the missing slice. Rays
// jump across it, and so it moves.
struct VadedurodoNegativeSpacePie1 : Script {
    static constexpr int NumRays = 56, NumBullets = 14, SetupTime = 80;
    static constexpr float SafeDegrees = 45, RayLength = 22, SpinSpeed = 0.42f;
    // 56 rays have 55 spaces between them: 315 / 55 is about 5.73 degrees.
    static constexpr float DeltaRay = (360 - SafeDegrees) / (NumRays - 1);
    static constexpr int NumTransitions = 6, MidTransitionTime = 35, TransitionTellTime = 30;
    static constexpr int ForwardCount = 4, ForwardTransitionTime = 150;
    static constexpr int BackwardCount = 1, BackwardTransitionTime = 90;

    // The innermost bullet of a ray leads the others.
    class RayBullet : public Bullet {
    public:
        RayBullet(RayBullet* leadBullet, float angle, int spawnDelay, Vector2 origin)
            : Bullet("pieBullet"), Angle(angle), m_leadBullet(leadBullet), m_spawnDelay(spawnDelay), m_origin(origin) {}

        bool ShouldDestroy = false;
        // The script changes it on leads. On the other bullets it is overwritten from the lead on
        // each tick.
        float Angle;

        bool DoTell() const { return m_doTell; }
        void SetDoTell(bool value) {
            // The followers call this on each tick, and without the early return the animation
            // would start over each time.
            if (m_doTell == value) return;
            m_doTell = value;
            spkSpriteAnimator* animator = Projectile ? Projectile->spriteAnimator() : nullptr;
            if (!animator) return;
            if (value)
                animator->Play();
            else
                animator->StopAndResetFrameToDefault();
        }

        Routine Top() override {
            constexpr float kFlightPerTick = 0.25f;
            constexpr int kEaseInTime = 60;
            float radius = Vector2::Distance(m_origin, Position);
            const float magnitude = Random::Range(1.1f, 1.4f), period = Random::Range(1.35f, 1.65f);
            // Rays spawned later wait less, so that nearly all begin to move at tick 80. The last
            // three pairs come more slowly and are moving by tick 89, before the pie turns at tick
            // 96.
            if (m_spawnDelay < SetupTime) co_await Wait(SetupTime - m_spawnDelay);
            const float phase = Random::Value();
            ManualControl = true;
            for (int i = 0;; ++i) {
                // A ray that is let go keeps its angle and slides outwards. Followers take the
                // sign from their lead, so the script marks only that one.
                if (ShouldDestroy || (m_leadBullet && m_leadBullet->ShouldDestroy)) radius += kFlightPerTick;
                if (m_leadBullet) {
                    SetDoTell(m_leadBullet->DoTell());
                    Angle = m_leadBullet->Angle;
                }
                float breath = Mathf::SmoothStep(-magnitude, magnitude,
                                                 Mathf::PingPong(phase + period * static_cast<float>(i) / 60, 1));
                // The phase is random, so the breath is faded in from 0; otherwise the bullets
                // would jump from where they lay.
                if (i < kEaseInTime) breath *= static_cast<float>(i) / kEaseInTime;
                Position = m_origin + DegreesToVector(Angle, radius + breath);
                co_await Wait(1);
            }
        }

    private:
        Ref<RayBullet> m_leadBullet;
        int m_spawnDelay;
        Vector2 m_origin;
        bool m_doTell = false;
    };

    Routine Top() override {
        constexpr int kPairs = NumRays / 2, kRest = 52, kSpinUpTime = 90;
        EndOnBlank = true;
        const float opposite = AimDirection() + 180;
        // The last ray lies 27.5 spaces, or 157.5 degrees, past the point opposite the player.
        // That leaves the gap from 22.5 degrees on one side of him to 22.5 on the other.
        SafeEndAngle = opposite + (kPairs - 0.5f) * DeltaRay;
        for (int pair = 0; pair < kPairs; ++pair) {
            const float aside = (static_cast<float>(pair) + 0.5f) * DeltaRay;
            // Smaller angles go to the front and larger ones to the back, which keeps the list
            // sorted as the pie closes towards the player.
            m_leadBullets.AddFirst(SpawnRay(opposite - aside, pair));
            m_leadBullets.AddLast(SpawnRay(opposite + aside, pair));
            const int remaining = kPairs - pair;
            // The last four pairs take 2, 4, 6 and 8 ticks, so the closing slows down.
            co_await Wait(remaining > 4 ? 1 : 10 - 2 * remaining);
        }
        co_await Wait(kRest);
        StartTask(HandleGaps());
        if (AIBulletBank* bank = BulletBank()) HeldSound::Begin(bank, kWhirl);
        for (int i = 0; !m_done && !IsTorn(); ++i) {
            if (const AIBulletBank* bank = BulletBank()) HeldSound::Bend(bank, kWhirl, WhirlPitch(i));
            float step = SpinStep();
            if (i < kSpinUpTime) step *= static_cast<float>(i) / kSpinUpTime;
            // SafeEndAngle takes the same step as the rays, or SpinStep would judge the player
            // against the wrong edge.
            SafeEndAngle += step;
            for (RayBullet* lead : m_leadBullets) lead->Angle += step;
            co_await Wait(1);
        }
        ForceEnd();
    }
    // The leads are marked before the list is cleared, since the list is the way to reach them.
    void OnForceEnded() override {
        if (AIBulletBank* bank = BulletBank()) HeldSound::End(bank, kWhirl);
        for (RayBullet* lead : m_leadBullets) lead->ShouldDestroy = true;
        m_leadBullets.Clear();
    }

private:
    using Leads = PooledLinkedList<Ref<RayBullet>>;
    static constexpr const char* kWhirl = "Play_BOSS_dizeC_whirl_01";

    // It beats faster and faster as long as the pie turns.
    static float WhirlPitch(int ticks) {
        constexpr float kRise = 7, kRiseTime = 1000;
        return kRise * std::min(1.0f, static_cast<float>(ticks) / kRiseTime);
    }

    // The first bullet gets no lead and becomes the lead of the other 13. They stand about 1.58
    // apart, from 1.5 to 22.
    Ref<RayBullet> SpawnRay(float angle, int spawnDelay) {
        constexpr float kInnerRadius = 1.5f;
        Ref<RayBullet> lead;
        for (int i = 0; i < NumBullets; ++i) {
            const float distance = Mathf::Lerp(kInnerRadius, RayLength, static_cast<float>(i) / (NumBullets - 1));
            auto bullet = New<RayBullet>(lead.Get(), angle, spawnDelay, Position);
            Fire(Offset(distance, 0, angle), SpeedValue(0), bullet);
            m_bullets.push_back(bullet);
            if (!lead) lead = bullet;
        }
        return lead;
    }

    // A black hole may have swallowed what threatened the player: then there is nothing to stand still for.
    bool IsTorn() const {
        // Of 784 bullets, 393 must be lost before the pie counts as torn.
        const auto lost = std::ranges::count_if(m_bullets, [](const auto& bullet) { return bullet->Destroyed; });
        return lost > static_cast<ptrdiff_t>(m_bullets.size() / 2);
    }

    // The pie waits for a player who falls, and slows down for one whom its last ray is about to catch.
    float SpinStep() const {
        const AIBulletBank* bank = BulletBank();
        const AIActor* owner = bank ? bank->aiActor() : nullptr;
        if (owner && owner->PlayerTarget && owner->PlayerTarget->IsFalling()) return 0;
        // SafeEndAngle grows past 360, so the difference is wrapped: aim 100 against 825 gives -5,
        // and the pie turns at half speed. A player in the gap gives a positive value.
        const bool isPlayerBehind = OrvikMathCollege::ClampAngle180(AimDirection() - SafeEndAngle) < -3;
        return isPlayerBehind ? SpinSpeed / 2 : SpinSpeed;
    }

    Routine HandleGaps() {
        // Starting at -1 leaves the first jump to chance. After a jump forward the next goes
        // backward, so two forward jumps do not follow each other.
        int direction = -1;
        for (int i = 0; i < NumTransitions; ++i) {
            // With the tell inside the jump this makes up the pause of 35 ticks.
            co_await Wait(MidTransitionTime - TransitionTellTime);
            PostTonwellEvent("Play_BOSS_dizeC_turn_01");
            direction = direction > 0 ? -1 : OrvikUtility::RandomSign();
            if (direction > 0)
                co_await JumpForward();
            else
                co_await JumpBackward();
        }
        m_done = true;
    }

    // The last rays cross the gap and become the first ones.
    Routine JumpForward() {
        std::vector<Ref<RayBullet>> moving;
        for (auto* node = m_leadBullets.Last(); moving.size() < ForwardCount; node = node->Previous())
            moving.push_back(node->Value);
        for (RayBullet* lead : moving) lead->SetDoTell(true);
        co_await Wait(TransitionTellTime);
        // Moved before the rays are, because the gap opens behind them at once: its edge is now
        // the ray that stays, 22.9 degrees back.
        SafeEndAngle -= ForwardCount * DeltaRay;
        for (int i = 0; i < ForwardTransitionTime; ++i) {
            // Adds to the common turn, as these rays are still in the list. 45 - 5.73 = 39.27
            // degrees put the last ray one space before the first.
            for (RayBullet* lead : moving) lead->Angle += (SafeDegrees - DeltaRay) / ForwardTransitionTime;
            co_await Wait(1);
        }
        for (RayBullet* lead : moving) {
            // Reordered after the crossing. Taking the last ray each time keeps the angles rising:
            // the one furthest back ends at the very front.
            m_leadBullets.AddFirst(m_leadBullets.Remove(m_leadBullets.Last(), false));
            lead->SetDoTell(false);
        }
    }

    // The first ray crosses it back and becomes the last one.
    Routine JumpBackward() {
        Ref<RayBullet> moving = m_leadBullets.First()->Value;
        moving->SetDoTell(true);
        co_await Wait(1);
        co_await Wait(TransitionTellTime);
        for (int i = 0; i < BackwardTransitionTime; ++i) {
            moving->Angle -= (SafeDegrees - DeltaRay) / BackwardTransitionTime;
            co_await Wait(1);
        }
        m_leadBullets.AddLast(m_leadBullets.Remove(m_leadBullets.First(), false));
        moving->SetDoTell(false);
        // Here the edge moves only when the ray has arrived, one space past the old last ray.
        SafeEndAngle += BackwardCount * DeltaRay;
    }

    float SafeEndAngle = 0;  // of the last ray, where the gap begins
    Leads m_leadBullets;     // counter-clockwise from the gap
    // Leads and followers alike, kept to count the losses.
    std::vector<Ref<RayBullet>> m_bullets;
    bool m_done = false;
};
CLASS(VadedurodoNegativeSpacePie1, Script);
