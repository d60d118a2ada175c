#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/Bullet.h"
#include "combat/shots/Projectile.h"
#include "engine/math/Mathf.h"
#include "render/spkSpriteAnimator.h"

using namespace Orvik::BulletScript;

// Heavy things hit the floor, and walls of bullets move away from them.
namespace {
using MakeBullet = Ref<Bullet> (*)(int i);

Ref<Bullet> NewPlain(int) { return New<Bullet>(); }
Ref<Bullet> NewEverySecondBlack(int i) { return New<Bullet>("default", false, false, i % 2 == 1); }

// A straight wall, which stays one while it moves on and stretches. The ends are angles for a small wall: 45 of them
// lie as far aside as the wall has come.
void FireLine(Bullet& firer, float centralAngle, int numBullets, float minAngle, float maxAngle, MakeBullet make) {
    constexpr float kSpeed = 9;
    for (int i = 0; i < numBullets; ++i) {
        float side = Mathf::Atan(Bullet::SubdivideRange(minAngle, maxAngle, numBullets, i) / 45);
        firer.Fire(Bullet::Absolute(centralAngle + side * Mathf::Rad2Deg), kSpeed / Mathf::Cos(side), make(i));
    }
}

void FireSquare(Bullet& firer, float startingAngle, MakeBullet make) {
    constexpr int NumBullets = 11;
    for (int side = 0; side < 4; ++side) FireLine(firer, startingAngle + 90 * side, NumBullets, -45, 45, make);
}

// Comes back to where it started, and goes with the one who slammed.
class ReversingBullet : public Bullet {
public:
    ReversingBullet() : Bullet("reversible") {}

    Routine Top() override {
        if (HealthHaver* owner = Owner()) owner->OnPreDeath.Add<&ReversingBullet::OnPreDeath>(this);
        const float speed = Speed;
        co_await Wait(40);
        ChangeSpeed(0, 20);
        co_await Wait(20);
        Direction += 180;
        if (Projectile && Projectile->spriteAnimator()) Projectile->spriteAnimator()->Play();
        co_await Wait(60);
        ChangeSpeed(speed, 40);
        co_await Wait(70);
        Vanish();
    }

    void OnBulletDestruction(DestroyType, SpeculativeRigidbody*, bool) override {
        if (HealthHaver* owner = Owner()) owner->OnPreDeath.Remove<&ReversingBullet::OnPreDeath>(this);
    }

private:
    HealthHaver* Owner() const { return BulletBank() ? BulletBank()->healthHaver() : nullptr; }
    void OnPreDeath(Vector2) { Vanish(); }
};

Ref<Bullet> NewReversing(int) { return New<ReversingBullet>(); }
}  // namespace

struct LeadcubeSlam1 : Script {
    Routine Top() override {
        FireSquare(*this, 45, NewReversing);
        return {};
    }
};
CLASS(LeadcubeSlam1, Script);

struct DiceletCubeSlam1 : Script {
    Routine Top() override {
        FireSquare(*this, 45, NewReversing);
        co_await Wait(190);
    }
};
CLASS(DiceletCubeSlam1, Script);

struct CubeletSlam1 : Script {
    Routine Top() override {
        FireSquare(*this, 45, NewPlain);
        return {};
    }
};
CLASS(CubeletSlam1, Script);

struct FleshCubeImpact1 : Script {
    Routine Top() override {
        FireSquare(*this, 0, NewPlain);
        return {};
    }
};
CLASS(FleshCubeImpact1, Script);

// A piece of the wall wakes up: one front, two flanks, and the same again with other gaps.
struct WallMimicSlam1 : Script {
    Routine Top() override { return Slam(NewPlain); }

protected:
    Routine Slam(MakeBullet makeSecond) {
        AIAnimator* animator = BulletBank() ? BulletBank()->aiAnimator() : nullptr;
        const float facing = animator ? animator->CurrentArtAngle() : Direction;
        FireWalls(facing, 11, 5, NewPlain);
        co_await Wait(10);
        FireWalls(facing, 10, 4, makeSecond);
    }

private:
    void FireWalls(float facing, int front, int flank, MakeBullet make) {
        FireLine(*this, facing - 90, flank, 45, -15, make);
        FireLine(*this, facing, front, -45, 45, make);
        FireLine(*this, facing + 90, flank, -45, 15, make);
    }
};
CLASS(WallMimicSlam1, Script);

struct WallMimicIntroSlam1 : WallMimicSlam1 {
    Routine Top() override { return Slam(NewEverySecondBlack); }
};
CLASS(WallMimicIntroSlam1, WallMimicSlam1);
