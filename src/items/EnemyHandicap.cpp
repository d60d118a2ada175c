/*
 * Keeps one HeldFactor for enemy bullet speed and one for enemy health, shared by all items. Each
 * call holds or lets go an item's factor, then passes the new Value() on to Projectile or AIActor.
 */
#include "items/EnemyHandicap.h"

#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/HeldFactor.h"

static HeldFactor s_bulletSpeed, s_health;

static void ChangeBullets() { Projectile::SetBaseEnemyBulletSpeedMultiplier(s_bulletSpeed.Value()); }
static void ChangeHealth() {
    const float factor = s_health.Value();
    // A factor that is in force already isn't set again, so AIActor hears only of real changes.
    if (factor != AIActor::HealthModifier()) AIActor::SetHealthModifier(factor);
}

void EnemyHandicap::SlowBullets(const Object* item, float factor) {
    s_bulletSpeed.Hold(item, factor);
    ChangeBullets();
}

void EnemyHandicap::LetBulletsGo(const Object* item) {
    s_bulletSpeed.LetGo(item);
    ChangeBullets();
}

void EnemyHandicap::Weaken(const Object* item, float factor) {
    s_health.Hold(item, factor);
    ChangeHealth();
}

void EnemyHandicap::LetGrowStrong(const Object* item) {
    s_health.LetGo(item);
    ChangeHealth();
}
