#pragma once
#include "items/PassiveItem.h"

class PixelCollider;

ENUM(PassiveReflectItemCondition, WhileRizovOriving = 0);

// Turns bullets back in a roll.
class PassiveReflectItem : public PassiveItem {
public:
    using Condition = PassiveReflectItemCondition;

    Condition condition = Condition::WhileRizovOriving;
    float minReflectedBulletSpeed = 10;
    bool retargetReflectedBullet = true;
    int AmmoGainedOnReflection = 0;

    // Makes the projectile the new owner's: back to who fired it, or just back. The spread is in degrees.
    static void ReflectBullet(Projectile* p, bool retargetReflectedBullet, GameActor* newOwner,
                              float minReflectedBulletSpeed, float scaleModifier = 1, float damageModifier = 1,
                              float spread = 0);
    // The same without a sound, in a direction and with a damage of one's own.
    static void TurnBullet(Projectile* p, GameActor* newOwner, Vector2 direction, float minSpeed, float scaleModifier,
                           float damage);
    // Those of enemies; how many they were.
    static int ReflectBulletsInRange(Vector2 centerPoint, float radius, bool retarget, GameActor* newOwner,
                                     float minReflectedBulletSpeed, float scaleModifier = 1, float damageModifier = 1,
                                     bool applyPostprocess = false);

    void Pickup(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;

private:
    void OnPreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myCollider,
                        SpeculativeRigidbody* otherRigidbody, PixelCollider* otherCollider);
};
