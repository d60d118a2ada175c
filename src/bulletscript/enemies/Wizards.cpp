/*
 * Fires a ring of wheels, a growing shape, or up to three storybook heroes, depending on the
 * script. In both slams the bullets read an aimDirection that the script sets while they still
 * spread, so script and bullets must count the same number of ticks. The homing script builds its
 * heroes on StoryBullet instead, whose Top runs a fixed course and calls Begin, Depart, Fly and
 * TurnLimit, through which the heroes differ. Script and heroes alike give up when HasLostTarget
 * says so.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/enemies/SpinningShapes.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/TeleportProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;
using OrvikMathCollege::DegreesToVector;

// A ring of little wheels, all of which turn to the player at the same moment.
struct WizardBlueSlam1 : Script {
    static constexpr int kRingTicks = 36;
    float aimDirection = 0;

    class ClusterBullet : public Bullet {
    public:
        ClusterBullet(WizardBlueSlam1* parent, float clusterAngle)
            : Bullet("Trio"), parent(parent), clusterAngle(clusterAngle) {}

        Routine Top() override {
            constexpr int kFlightTicks = 300;
            constexpr float ClusterRadius = 0.4f, ClusterRotationDegPerFrame = -8;
            ManualControl = true;
            Vector2 center = Position;
            for (int i = 0; i < kRingTicks + kFlightTicks; ++i) {
                // By now the ring has spread 9 * 36 / 60 = 5.4 units. From here the wheels share
                // one direction and speed, so the ring keeps its size as it moves.
                if (i == kRingTicks) {
                    Direction = parent->aimDirection;
                    Speed = 8;
                }
                UpdateVelocity();
                center += Velocity / 60;
                // A full turn takes 360 / 8 = 45 ticks; the three bullets of a wheel keep their
                // distance because they turn alike.
                clusterAngle += ClusterRotationDegPerFrame;
                Position = center + DegreesToVector(clusterAngle, ClusterRadius);
                co_await Wait(1);
            }
            Vanish();
        }

    private:
        Ref<WizardBlueSlam1> parent;
        float clusterAngle;
    };

    Routine Top() override {
        constexpr int BulletClusters = 22, BulletsPerCluster = 3;
        EndOnBlank = true;
        for (int i = 0; i < BulletClusters; ++i)
            for (int j = 0; j < BulletsPerCluster; ++j)
                Fire(Absolute(SubdivideCircle(0, BulletClusters, i)), 9,
                     New<ClusterBullet>(this, SubdivideCircle(0, BulletsPerCluster, j)));
        // A first aim, so that a bullet which reaches tick 36 before this script wakes up still
        // finds a direction towards the player; the second one is fresher.
        aimDirection = AimDirection();
        co_await Wait(kRingTicks);
        aimDirection = AimDirection();
    }
};
CLASS(WizardBlueSlam1, Script);

struct WizardYellowSlam1 : SpinningShape {
    Routine Top() override {
        EndOnBlank = true;
        switch (Random::Range(0, 4)) {
            case 0:
                FireExpandingLine(Corner(45), Corner(225), 11);
                FireExpandingLine(Corner(135), Corner(-45), 11);
                break;
            case 1: FirePolygon(45, 4, 9); break;
            case 2: FirePolygon(90, 3, 10); break;
            case 3: FireCircle(); break;
        }
        // Comes after the shape is fired, so that the wait for the second aim runs alongside the
        // growth of the bullets.
        co_await AimWhileGrowing();
    }

private:
    static Vector2 Corner(float angle) {
        constexpr float Radius = 2;
        return DegreesToVector(angle, Radius);
    }
    // For the last side i + 1 equals corners, a full turn on, which closes the outline. With start
    // 45 and four corners the sides lie level and upright; start 90 points a triangle up.
    void FirePolygon(float start, int corners, int bulletsPerSide) {
        for (int i = 0; i < corners; ++i)
            FireExpandingLine(Corner(SubdivideCircle(start, corners, i)),
                              Corner(SubdivideCircle(start, corners, i + 1)), bulletsPerSide);
    }
    void FireCircle() {
        constexpr int kBullets = 36;
        for (int i = 0; i < kBullets; ++i) Fire(New<ExpandingBullet>(this, Corner(SubdivideArc(0, 360, kBullets, i))));
    }
};
CLASS(WizardYellowSlam1, Script);

// Three out of four heroes of a story come for the player, unless somebody hurts the one who tells it.
struct WizardPurpleHomingShots1 : Script {
    static constexpr int AirTime = 300;

    // Rises, and then homes on a place beside the player, and on himself from close by.
    class StoryBullet : public Bullet {
    public:
        StoryBullet(std::string bankName, float horizontalOffset)
            : Bullet(std::move(bankName)), horizontalOffset(horizontalOffset) {}

        // The course of all heroes: 60 ticks of rising, then up to m_lifetime ticks of homing.
        // Depart comes after Speed and Direction are set, so that a hero can replace them, as the
        // mage does with his speed.
        Routine Top() override {
            Begin();
            co_await Wait(60);
            Speed = 7;
            Direction = OffsetAimDirection();
            Depart();
            for (int i = 0; i < m_lifetime; ++i) {
                if (HasLostTarget(*this)) break;
                Fly(i);
                // A limit of 0 would be none.
                if (float limit = TurnLimit(); limit > 0) ChangeDirection(Absolute(OffsetAimDirection(), limit));
                if (Projectile) Projectile->Direction = DegreesToVector(Direction);
                co_await Wait(1);
            }
            Vanish();
        }

    protected:
        virtual void Begin() {}
        virtual void Depart() {}
        virtual void Fly(int tick) {}
        virtual float TurnLimit() { return 3; }

        int m_lifetime = AirTime;

    private:
        float OffsetAimDirection() const {
            Vector2 player = BulletManager->PlayerPosition(), way = player - Position;
            // Close to the player the place beside him would bend the flight too far off, so he is
            // the aim himself: for the knight under 3 units, for the rogue under 4.
            if (way.Magnitude() >= 2 * std::abs(horizontalOffset))
                player += Rotate(way, 90).Normalized() * horizontalOffset;
            return ToAngle(player - Position);
        }

        // Its sign picks the side of the player: the knight and the mage make for one, the bard
        // and the rogue for the other.
        float horizontalOffset;
    };

    class KnightBullet : public StoryBullet {
    public:
        KnightBullet() : StoryBullet("knight", 1.5f) {}
    };

    // Bounces, and needs some time to find back.
    class BardBullet : public StoryBullet {
    public:
        BardBullet() : StoryBullet("bard", -1) {}

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            if (m_bounceMod) m_bounceMod->OnBounce.Remove<&BardBullet::OnBounce>(this);
        }

    private:
        static constexpr int NoTurnTime = 60;

        void Begin() override {
            m_bounceMod = Projectile ? Projectile->GetComponent<BounceProjModifier>() : nullptr;
            if (m_bounceMod) m_bounceMod->OnBounce.Add<&BardBullet::OnBounce>(this);
        }
        void OnBounce() { m_noTurnTimer = NoTurnTime; }
        float TurnLimit() override {
            if (m_noTurnTimer < 1) return StoryBullet::TurnLimit();
            // Counts down from 60: the limit is 0 for about the first 20 ticks, then 1, then 2,
            // and at the end the usual 3. Another bounce starts it over.
            float progress = 1 - static_cast<float>(m_noTurnTimer--) / NoTurnTime;
            return std::trunc(Mathf::Lerp(0, 3, progress));
        }

        Ref<BounceProjModifier> m_bounceMod;
        int m_noTurnTimer = 0;
    };

    // Throws fireballs on his way, and then hurries.
    class MageBullet : public StoryBullet {
    public:
        MageBullet() : StoryBullet("mage", 0.5f) {}

    private:
        static constexpr int ShotCooldown = 60, NumBullets = 3;

        void Depart() override { Speed = 2; }
        void Fly(int tick) override {
            constexpr int kTellTicks = 12;
            spkSpriteAnimator* animator = Projectile ? Projectile->spriteAnimator() : nullptr;
            if (animator && !animator->Playing()) animator->Play(animator->DefaultClip());
            if (m_shotsFired > NumBullets) return;
            // Reaches 0 at ticks 59, 119 and 179 for the three fireballs, each with its clip 12
            // ticks earlier, and once more at 239, where he speeds up for the rest of his 300
            // ticks. That makes m_shotsFired 4, and the return above is taken from then on.
            --m_cooldown;
            if (m_cooldown == kTellTicks && m_shotsFired < NumBullets && animator)
                animator->Play("enemy_projectile_mage_fire");
            if (m_cooldown > 0) return;
            m_cooldown = ShotCooldown;
            if (m_shotsFired++ < NumBullets)
                FireFireball();
            else
                Speed = 7;
        }
        void FireFireball() {
            constexpr float kSpeed = 10;
            float heading = OrvikMathCollege::ClampAngle360(Direction);
            // The hand changes sides with the heading: 180 gives -5 pixels, 0 gives 5.
            IntVector2 hand(heading > 90 && heading < 270 ? -5 : 5, 12);
            Fire(Offset(PhysicsEngine::PixelToUnit(hand)), Absolute(GetAimDirection(1, kSpeed)), kSpeed,
                 New<Bullet>("mage_fireball"));
        }

        int m_shotsFired = 0;
        int m_cooldown = ShotCooldown;
    };

    // Vanishes and comes back, but not for long.
    class RogueBullet : public StoryBullet {
    public:
        RogueBullet() : StoryBullet("rogue", -2) {}

        void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
            if (m_teleportMod) m_teleportMod->OnTeleport.Remove<&RogueBullet::OnTeleport>(this);
        }

    private:
        void Begin() override {
            m_teleportMod = Projectile ? Projectile->GetComponent<TeleportProjModifier>() : nullptr;
            if (!m_teleportMod) return;
            // Teleporting waits for Depart, so that no jump breaks into the rise.
            m_teleportMod->SetEnabled(false);
            m_teleportMod->OnTeleport.Add<&RogueBullet::OnTeleport>(this);
        }
        void Depart() override {
            if (m_teleportMod) m_teleportMod->SetEnabled(true);
        }
        // Only leaves a mark, as the tick is known in Fly.
        void OnTeleport() { m_clampLifetime = true; }
        void Fly(int tick) override {
            constexpr int ClampedLifetime = 80;
            // A teleport seen at tick 100 ends the flight at 180; a second one at 150 changes
            // nothing, because min never makes the lifetime longer. After one at 250 the usual 300
            // stays.
            if (std::exchange(m_clampLifetime, false)) m_lifetime = std::min(m_lifetime, tick + ClampedLifetime);
        }

        Ref<TeleportProjModifier> m_teleportMod;
        bool m_clampLifetime = false;
    };

    Routine Top() override {
        constexpr int NumBullets = 3, Delay = 45;
        EndOnBlank = true;
        // The list is shuffled and its first three are used, so no hero comes twice and one stays
        // away.
        OrvikUtility::RandomizeList(m_bullets);
        co_await Wait(15);
        Ref<HealthHaver> health = BulletBank() ? BulletBank()->healthHaver() : nullptr;
        // Taken after the wait, so damage during the first 15 ticks does not count.
        const float startingHealth = health ? health->currentHealth : 0;
        for (int i = 0; i < NumBullets; ++i) {
            if (AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr) animator->PlayVfx("fire");
            co_await Wait(28);
            Fire(Absolute(90), 1, NewStoryBullet(m_bullets[i]));
            for (int j = 0; j < Delay; ++j) {
                // Not looked at during the 28 ticks before a hero, but the comparison is with the
                // health at the start, so a hit in that time ends the script right after he is
                // fired. Without a HealthHaver it ends after the first hero.
                if (!health || health->IsDead() || health->currentHealth < startingHealth || HasLostTarget(*this))
                    co_return ForceEnd();
                co_await Wait(1);
            }
        }
    }

private:
    // A charmed caster who has nobody to fight.
    static bool HasLostTarget(const Bullet& bullet) {
        AIActor* owner = bullet.BulletBank() ? bullet.BulletBank()->aiActor() : nullptr;
        return owner && !owner->TargetRigidbody() && owner->CanTargetEnemies() && !owner->CanTargetPlayers();
    }
    static Ref<Bullet> NewStoryBullet(int kind) {
        switch (kind) {
            case 0: return New<BardBullet>();
            case 1: return New<KnightBullet>();
            case 2: return New<MageBullet>();
            default: return New<RogueBullet>();
        }
    }

    std::vector<int> m_bullets = {0, 1, 2, 3};
};
CLASS(WizardPurpleHomingShots1, Script);
