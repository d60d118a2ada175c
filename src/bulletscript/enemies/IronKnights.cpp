/*
 * A chain of bullets whirled about its owner, and fans of bullets for the attacks from a distance.
 * The spin script owns the list of links and the timing, while every link places itself each tick
 * by asking the script for the current angle and reach. The script renews lost links, and if its
 * conditions hold it lets the ball throw itself as a bolas, after which only a stub of chain is
 * left. The two cone scripts share one main wave and add arrows or a bursting bullet to it.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/enemies/BlackBurstBullet.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// Knights who swing a ball on a chain.

// The chain whirls around the knight. One who is alone may let go of the ball.
struct IronKnightSpin1 : Script {
    // The ball is the last index. The order of the list carries meaning: what lies further out has
    // a higher index.
    static constexpr int NumBullets = 9, kBall = NumBullets - 1;
    static constexpr float MaxDist = 6, ExtendTime = 30, ContractTime = 45;

    float TurnSpeed = 0;       // degrees a second
    int TicksRemaining = 192;  // before the chain is withdrawn
    bool IsTellingBolas = false;
    // Stays set after the throw. No second throw follows, because the ball has left the list by
    // then and only the ball looks at this.
    bool ShouldThrowBolas = false;

    class SpinBullet : public Bullet {
    public:
        SpinBullet(IronKnightSpin1* parent, float maxDist, bool isBall)
            : Bullet(isBall ? "ball" : "link"), m_parentScript(parent), m_maxDist(maxDist), m_isBall(isBall) {}

        Routine Top() override {
            ManualControl = true;
            if (Projectile) {
                // The chain swings through walls instead of breaking on them.
                Projectile->specRigidbody()->CollideWithTileMap = false;
                Projectile->BulletScriptSettings.surviveRigidbodyCollisions = true;
            }
            // Measured from where the bullet really appeared, a limb or a spot on the running
            // chain, so that it slides outward from there without a jump.
            const float startDist = Vector2::Distance(Position, m_parentScript->Position);
            while (IsHeld()) {
                const float angle = m_parentScript->AngleIn(3);
                // Asked before moving, so the throw starts from the place the ball reached last
                // tick.
                if (m_isBall && m_parentScript->ShouldThrowBolas && MaybeThrowBolas(angle)) co_return;
                Position =
                    m_parentScript->Position + DegreesToVector(angle, m_parentScript->Reach(startDist, m_maxDist));
                co_await Wait(1);
            }
            Vanish();
        }

        // The chain and its links know each other; what is gone lets go.
        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override { m_parentScript = nullptr; }

    private:
        // The parent is tested for null first, as destruction clears it. A bullet without a bank,
        // or whose owner has no health, counts as held by the living.
        bool IsHeld() const {
            if (!m_parentScript || m_parentScript->Destroyed || m_parentScript->IsEnded()) return false;
            HealthHaver* owner = BulletBank() ? BulletBank()->healthHaver() : nullptr;
            return !owner || !owner->IsDead();
        }
        // Only when it would leave towards the player.
        bool MaybeThrowBolas(float angle) {
            // A refusal changes nothing: the ball circles on and asks again next tick, while the
            // chain is out. With the ball at 180 degrees, aims from 90 up to just under 135 pass.
            // At 9 degrees a tick, that leaves about five ticks in each turn of 40. A ball inside
            // a wall tile has to wait as well.
            constexpr float kAimWindow = 45, kThrowSpeed = 17;
            const float aim = AimDirection();
            float ahead = OrvikMathCollege::ClampAngle180(aim - (angle - 90));
            if (ahead < 0 || ahead >= kAimWindow || IsPointInTile(Position)) return false;
            // Five pieces start from one spot with the same heading and speed, so their centres
            // stay together; the offsets -2 to 2 alone spread them into a bar with a ball at
            // either end.
            for (int i = -2; i <= 2; ++i)
                Fire(Absolute(aim), kThrowSpeed, New<BolasBullet>(std::abs(i) == 2, static_cast<float>(i)));
            // The ball is still in the script's list, so this makes it vanish too. The caller
            // leaves its routine right after, without another look at the parent.
            m_parentScript->WasThrown();
            return true;
        }

        // Points back at the script whose list points here. The ring is broken when this is
        // cleared or the list is emptied.
        Ref<IronKnightSpin1> m_parentScript;
        float m_maxDist;
        bool m_isBall;
    };

    // A piece of the bar that flies on, turning.
    class BolasBullet : public Bullet {
    public:
        BolasBullet(bool isBall, float offset) : Bullet(isBall ? "ball_trail" : "link"), m_offset(offset) {}

        Routine Top() override {
            constexpr float ExpandTime = 60, RotationTime = 60;
            ManualControl = true;
            if (Projectile) Projectile->IgnoreTileCollisionsFor(0.2f);
            Vector2 center = Position;
            while (true) {
                UpdateVelocity();
                center += Velocity / 60;
                // The arm grows to full length within 60 ticks while it makes one clockwise turn.
                // At tick 30 an end piece is 1 unit from the centre and half a turn round.
                // Negative offsets lie on the opposite side. The loop has no end of its own.
                Vector2 arm(m_offset * Mathf::Clamp01(Tick / ExpandTime), 0);
                Position = center + Rotate(arm, -360 * Tick / RotationTime);
                co_await Wait(1);
            }
        }

    private:
        float m_offset;
    };

    Routine Top() override {
        constexpr int TellTime = 30, BolasThrowTime = 120;
        constexpr float BaseTurnSpeed = 540;
        EndOnBlank = true;
        SetTwirling(true);
        AIAnimator* animator = Animator();
        bool facesRight = animator && OrvikMathCollege::AbsAngleBetween(animator->FacingDirection(), 0) <= 90;
        // Negative is clockwise. Without an animator the knight counts as facing left.
        TurnSpeed = facesRight ? -BaseTurnSpeed : BaseTurnSpeed;
        ThrowOutChain();
        for (int cooldown = 0; TicksRemaining > 0; --TicksRemaining) {
            // Both moments are tested for equality, which works because the loop waits one tick at
            // a time. Whether to throw is settled once, at tick 30, when the chain is fully out;
            // the ball may then go from tick 120 on.
            if (Tick == TellTime && CanThrowBolas()) StartBolasTell();
            if (Tick == BolasThrowTime && IsTellingBolas) ShouldThrowBolas = true;
            // At most one link is renewed every four ticks. The cooldown keeps falling while the
            // chain is whole, so the first loss after a quiet spell is mended at once.
            if (--cooldown <= 0 && ReplaceLostBullet()) cooldown = 4;
            co_await Wait(1);
        }
        for (size_t i = 0; i < bullets.size(); ++i)
            if (!bullets[i]->Destroyed) bullets[i]->Vanish(i < kBall);
        bullets.clear();
        SetTwirling(false);
    }

    // The tail of Top does not run here, so the twirl has to be undone again. The links need no
    // call: they see that the script has ended and vanish on their own.
    void OnForceEnded() override {
        bullets.clear();
        SetTwirling(false);
    }

private:
    // Where the chain points some ticks from now.
    float AngleIn(int ticks) const { return TurnSpeed / 60 * (Tick + ticks) + 90; }
    // Relies on Lerp holding its fraction between 0 and 1, since Tick runs far past 30. On the way
    // in, 59 / 45 still means full reach, so shrinking shows from 45 ticks before the end; at 30
    // left the ball is at 4 of its 6 units.
    float Reach(float startDist, float maxDist) const {
        return TicksRemaining >= 60 ? Mathf::Lerp(startDist, maxDist, Tick / ExtendTime)
                                    : Mathf::Lerp(0, maxDist, TicksRemaining / ContractTime);
    }

    void ThrowOutChain() {
        static constexpr const char* Transforms[] = {"bullet hand", "bullet limb 1", "bullet limb 2", "bullet limb 3"};
        for (int i = 0; i < NumBullets; ++i) {
            // Runs from 0.06 for the innermost link to exactly 1 for the ball, which thus swings
            // at MaxDist. The same number picks the limb: links 0 to 2 leave limb 3, 3 to 5 limb
            // 2, 6 and 7 limb 1, and the ball the hand.
            float place = (i + 0.5f) / (NumBullets - 0.5f);
            bullets.push_back(New<SpinBullet>(this, place * MaxDist, i == kBall));
            Fire(Offset(Transforms[Mathf::CeilToInt(3 - 3 * place)]), 0, bullets.back());
        }
    }
    // The innermost one that has hit something or was cleared away.
    bool ReplaceLostBullet() {
        for (int i = 0; i < static_cast<int>(bullets.size()); ++i) {
            const Ref<SpinBullet>& bullet = bullets[i];
            if (!bullet->Destroyed && (!bullet->Projectile || bullet->Projectile->IsActive())) continue;
            float maxDist = (i + 1) * MaxDist / NumBullets;
            // Four ticks ahead now is the same angle as three ticks ahead one tick later, which is
            // what the new link will use when it first places itself.
            Vector2 place = Position + DegreesToVector(AngleIn(4), Reach(0, maxDist));
            // The newcomer takes over the same slot, which keeps the list in order from the inside
            // out.
            bullets[i] = New<SpinBullet>(this, maxDist, i == kBall);
            Fire(Offset::OverridePosition(place), 0, bullets[i]);
            return true;
        }
        return false;
    }

    bool CanThrowBolas() const {
        constexpr int kEncountersBeforeBolas = 15;
        AIBulletBank* bank = BulletBank();
        AIActor* actor = bank ? bank->aiActor() : nullptr;
        if (!actor || !actor->parentRoom) return false;
        if (GameManager::HasInstance()) {
            GameManager* game = GameManager::Instance();
            // In a character's past only the Bullet may face the bolas.
            if (game->CurrentLevelOverrideState() == GameManagerLevelOverrideState::CHARACTER_PAST &&
                game->PrimaryPlayer()->characterIdentity != PlayableCharacters::Bullet)
                return false;
        }
        GameStatsManager* stats = GameStatsManager::Instance();
        // Either is enough: having reached the catacombs once, or having met this enemy 15 times.
        if (stats->GetPlayerStatValue(TrackedStats::TIMES_REACHED_CATACOMBS) <= 0 &&
            (!bank->encounterTrackable() ||
             stats->QueryEncounterable(bank->encounterTrackable()) < kEncountersBeforeBolas))
            return false;
        // The count includes the knight, so fewer than 2 means alone.
        return actor->parentRoom->GetActiveEnemiesCount(RoomHandlerActiveEnemyType::RoomClear) < 2;
    }
    void StartBolasTell() {
        IsTellingBolas = true;
        PostTonwellEvent("Play_ENM_CannonArmor_Charge_01");
        for (const Ref<SpinBullet>& bullet : bullets)
            if (bullet->Projectile) bullet->Projectile->spriteAnimator()->Play();
        ShowChildAnimator(true);
    }
    // The innermost links stay.
    void WasThrown() {
        constexpr size_t kLinksLeft = 3;
        IsTellingBolas = false;
        PostTonwellEvent("Play_OBJ_Chainpot_Drop_01");
        // Takes links off the outer end, ball first, and makes each vanish before its reference is
        // dropped. With slots 3 to 8 gone, renewal can only mend the three links left and never
        // brings back a ball.
        for (; bullets.size() > kLinksLeft; bullets.pop_back())
            if (!bullets.back()->Destroyed) bullets.back()->Vanish(true);
        for (const Ref<SpinBullet>& bullet : bullets)
            if (bullet->Projectile) bullet->Projectile->spriteAnimator()->StopAndResetFrameToDefault();
        ShowChildAnimator(false);
    }

    AIAnimator* Animator() const { return BulletBank() ? BulletBank()->aiAnimator() : nullptr; }
    AIAnimator* ChildAnimator() const { return Animator() ? Animator()->ChildAnimator.Get() : nullptr; }
    void SetTwirling(bool isTwirling) {
        // Hidden at the start and at the end alike, so that a spin cut short during the tell does
        // not leave the child showing.
        ShowChildAnimator(false);
        AIAnimator* child = ChildAnimator();
        if (!child) return;
        child->OverrideIdleAnimation = isTwirling ? "twirl" : "";
        child->OverrideMoveAnimation = isTwirling ? "twirl_move" : "";
    }
    void ShowChildAnimator(bool isShown) {
        AIAnimator* child = ChildAnimator();
        if (child && child->renderer()) child->renderer()->SetEnabled(isShown);
    }

    std::vector<Ref<SpinBullet>> bullets;  // from the innermost link to the ball
};
CLASS(IronKnightSpin1, Script);

namespace {
void FireMainWave(Script& pattern) {
    constexpr int NumBulletsMainWave = 25;
    for (int i = 0; i < NumBulletsMainWave; ++i) {
        // Used twice: once to set the bullet half a unit out along its own heading, once to turn
        // its flight, so the wave starts as a curved front.
        float side = Bullet::SubdivideArc(-45, 90, NumBulletsMainWave, i);
        pattern.Fire(Offset(0.5f, 0, pattern.Direction + side), Bullet::Relative(side), 10);
    }
}
}  // namespace

// A fan among arrows.
struct IronKnightCone : Script {
    Routine Top() override {
        FireCluster(Direction);
        co_await Wait(10);
        FireMainWave(*this);
        FireCluster(Direction - 45);
        FireCluster(Direction + 45);
        co_await Wait(10);
        // The wave left 10 ticks ago and is 1.67 units ahead. This arrow gains 2 units a second on
        // it, so its tip comes through the fan about 50 ticks later.
        FireCluster(Direction);
    }

private:
    void FireCluster(float direction) {
        // Given with x pointing forward, then turned to the direction of flight. All five share
        // heading and speed, so the arrow keeps its shape.
        constexpr Vector2 kArrow[] = {{0.5f, 0}, {0.275f, 0.25f}, {0.275f, -0.25f}, {0, 0.4f}, {0, -0.4f}};
        for (Vector2 place : kArrow) Fire(Offset(place, direction), Absolute(direction), 12);
    }
};
CLASS(IronKnightCone, Script);

// The ghost of one sends something heavier after the fan.
struct IronKnightSpectreCone1 : Script {
    class BurstingBullet : public BlackBurstBullet {
    public:
        explicit BurstingBullet(const Script& pattern) : BlackBurstBullet("bigBullet", pattern) {}

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
            constexpr int kBullets = 18;
            // Some ways of being destroyed forbid new bullets; then the big one goes without its
            // ring of 18.
            if (preventSpawningProjectiles) return;
            float start = RandomAngle();
            for (int i = 0; i < kBullets; ++i) FireOut(SubdivideCircle(start, kBullets, i), 7);
        }
    };

    Routine Top() override {
        constexpr float kSpeed = 12, kMaxTurn = 40;
        FireMainWave(*this);
        // Leads the player, but by no more than 40 degrees off the knight's own direction: with
        // Direction 0, a lead of 25 is taken as it is and one of 70 becomes 40. That keeps the
        // shot within the fan's 45 degrees to either side.
        float direction = Mathf::MoveTowardsAngle(Direction, GetAimDirection(1, kSpeed), kMaxTurn);
        Fire(Absolute(direction), kSpeed, New<BurstingBullet>(*this));
        co_await Wait(1);
    }
};
CLASS(IronKnightSpectreCone1, Script);
