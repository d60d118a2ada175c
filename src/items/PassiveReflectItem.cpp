/*
 * Declares the settings of PassiveReflectItem and the signatures through which bullets are
 * reflected, singly or around a point. Both forms take a new owner, a least speed and modifiers
 * for scale and damage.
 */
#include "items/PassiveReflectItem.h"

CLASS(PassiveReflectItem, PassiveItem, condition, minReflectedBulletSpeed, retargetReflectedBullet,
      AmmoGainedOnReflection);

void PassiveReflectItem::ReflectBullet(Projectile* p, bool retargetReflectedBullet, GameActor* newOwner,
                                       float minReflectedBulletSpeed, float scaleModifier, float damageModifier,
                                       float spread) {
    NotBuiltYet();
}
// Only this form takes applyPostprocess and returns a number; spread belongs to the single one.
int PassiveReflectItem::ReflectBulletsInRange(Vector2 centerPoint, float radius, bool retarget, GameActor* newOwner,
                                              float minReflectedBulletSpeed, float scaleModifier, float damageModifier,
                                              bool applyPostprocess) {
    return NotBuiltYet();
}
void PassiveReflectItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* PassiveReflectItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void PassiveReflectItem::WhenDestroyed() { NotBuiltYet(); }
