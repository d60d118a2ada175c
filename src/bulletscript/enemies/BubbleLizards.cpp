/*
 * Fires bubbles that place themselves: Top moves a base point by Direction and Speed, and puts the
 * bubble at that base plus a sway. The scripts only choose how many bubbles there are and how long
 * each flies straight. The shot at the player hangs on the bubble's destruction, not on Top.
 */
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "engine/math/Mathf.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;

// Bubbles that waft after the player, and spit at him when they burst.
namespace {
class BubbleBullet : public Bullet {
public:
    // It flies straight before it follows.
    explicit BubbleBullet(int dumbfireTicks) : Bullet("bubble"), m_dumbfireTicks(dumbfireTicks) {}

    Routine Top() override {
        constexpr float WaftXPeriod = 3, WaftXMagnitude = 1, WaftYPeriod = 1, WaftYMagnitude = 0.25f;
        constexpr int BubbleLifeTime = 960;
        Vector2 base = Position;
        ManualControl = true;
        // Speed is 0 while the spawn clip plays; the speed it was fired with is kept and put back
        // afterwards.
        const float speed = std::exchange(Speed, 0.0f);
        co_await Wait(PlayClip("bubble_projectile_spawn"));
        Speed = speed;
        for (int i = 0; i < BubbleLifeTime; ++i) {
            if (i >= m_dumbfireTicks) Direction = AimDirection();
            UpdateVelocity();
            base += Velocity / 60;
            float time = i / 60.0f;
            // The sway is never stored in base, or it would pile up. Each period is half a swing:
            // sideways the sine peaks at 1.5 seconds and is back at 0 after 3.
            Position = base + Vector2(WaftXMagnitude * Mathf::Sin(Mathf::PI * time / WaftXPeriod),
                                      WaftYMagnitude * Mathf::Sin(Mathf::PI * time / WaftYPeriod));
            co_await Wait(1);
        }
        co_await Wait(PlayClip("bubble_projectile_burst"));
        Vanish();
    }

    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool preventSpawningProjectiles) override {
        constexpr float kSpeed = 14;
        if (!preventSpawningProjectiles) Fire(Absolute(GetAimDirection(1, kSpeed)), kSpeed);
    }

private:
    // Gives the ticks that it takes.
    int PlayClip(const std::string& name) {
        spkSpriteAnimator* animator = Projectile ? Projectile->spriteAnimator() : nullptr;
        if (!animator) return 0;
        animator->Play(name);
        return animator->currentClip ? Mathf::RoundToInt(animator->currentClip->BaseClipLength() * 60) : 0;
    }

    int m_dumbfireTicks;
};
}  // namespace

struct BubbleLizardBubble1 : Script {
    Routine Top() override {
        // The angle 0 doesn't matter: with no straight ticks, the first pass of the loop aims at
        // the player before it moves.
        Fire(Absolute(0), 2, New<BubbleBullet>(0));
        return {};
    }
};
CLASS(BubbleLizardBubble1, Script);

struct BubbleLizardRedBubble1 : Script {
    Routine Top() override {
        constexpr int NumBullets = 4, DumbfireTime = 300;
        float start = RandomAngle();
        for (int i = 0; i < NumBullets; ++i)
            Fire(Absolute(SubdivideCircle(start, NumBullets, i)), 2, New<BubbleBullet>(DumbfireTime + 1));
        return {};
    }
};
CLASS(BubbleLizardRedBubble1, Script);
