/*
 * Swings a sword as a short ray instead of a collider. DoEffect picks picture, damage and length
 * by whether the user is whole, then starts HandleSwing, a routine that casts the ray anew
 * throughout the swing and hurts the normal enemy it meets. On its way the ray can break minor
 * breakables.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/CollisionLayer.h"
#include "core/Over.h"
#include "core/UsualFrames.h"
#include "core/Vector3Extensions.h"
#include "items/active/PlayerItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/HeroLife.h"
#include "player/PlayerController.h"
#include "world/breakables/MinorBreakable.h"
#include "world/effects/VFXPool.h"

namespace {
// A sword for those who are whole: then it is longer, and sharper.
class HeroSwordItem : public PlayerItem {
public:
    float Damage = 20;  // in each frame of the swing
    float MaxHealthDamage = 30;
    float DamageLength = 1.25f;
    float MaxHealthDamageLength = 2.5f;
    float SwingDuration = 0.5f;
    VFXPool NormalSwordVFX;
    VFXPool MaxHealthSwordVFX;

protected:
    void DoEffect(PlayerController* user) override {
        Vector2 center = user->CenterPosition(), aim = XY(user->unadjustedAimPoint) - center;
        // Asked once, so a user hurt in mid-swing keeps the longer and sharper sword until its
        // end.
        bool isWhole = HeroLife::IsWhole(*user);
        VFXPool& picture = isWhole ? MaxHealthSwordVFX : NormalSwordVFX;
        picture.SpawnAtPosition(center, ToAngle(aim), user->transform(), {}, {}, 1, false, {}, user->sprite());
        user->StartRoutine(HandleSwing(user, aim, isWhole ? MaxHealthDamage : Damage,
                                       isWhole ? MaxHealthDamageLength : DamageLength, SwingDuration));
    }

private:
    // Takes its values by copy, since the routine lives on after DoEffect has returned.
    static FreeRoutine HandleSwing(Ref<PlayerController> user, Vector2 aim, float damage, float length,
                                   float duration) {
        co_await Over(duration, [&] {
            // The ray starts from where the user is now, but the aim stays that of the start.
            SpeculativeRigidbody* hit = IterativeRaycast(user->CenterPosition(), aim, length, user->specRigidbody());
            AIActor* enemy = hit ? hit->aiActor() : nullptr;
            if (enemy && enemy->IsNormalEnemy)
                enemy->healthHaver()->ApplyDamage(damage * UsualFrames::Passed(), aim, "Hero's Sword");
        });
    }
    // Cuts through two small things.
    static SpeculativeRigidbody* IterativeRaycast(Vector2 origin, Vector2 direction, float distance,
                                                  SpeculativeRigidbody* ignored) {
        constexpr int kCasts = 3;
        constexpr float kForce = 3;
        // Casts 1 and 2 may break something and go on; cast 3 returns what it hits, breakable or
        // not. So the loop ends even if a broken thing should still stop the ray.
        for (int i = 1;; ++i) {
            std::unique_ptr<RaycastResult> hit;
            PhysicsEngine::Instance()->Raycast(origin, direction, distance, hit, true, true, CollisionMask::All,
                                               CollisionLayer::Projectile, false, {}, ignored);
            SpeculativeRigidbody* body = hit ? hit->SpeculativeRigidbody.Get() : nullptr;
            // The body is read out before this, as the result goes back to the pool here.
            if (hit) RaycastResult::Pool.Free(hit);
            MinorBreakable* obstacle = body && i < kCasts ? body->minorBreakable() : nullptr;
            if (!obstacle) return body;
            obstacle->Break(direction.Normalized() * kForce);
        }
    }
};
CLASS(HeroSwordItem, PlayerItem, Damage, MaxHealthDamage, DamageLength, MaxHealthDamageLength, SwingDuration,
      NormalSwordVFX, MaxHealthSwordVFX);
}  // namespace
