// What projectiles do to those whom they hit, beside the damage.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/MindControlEffect.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

namespace {
// The player steers them from now on.
class MindControlProjectileModifier : public OrvikBehaviour {
public:
    // Subscribing is all this does at the start; each enemy hit then comes to HandleHitEnemy.
    void WhenStarted() override { projectile()->OnHitEnemy.Add<&MindControlProjectileModifier::HandleHitEnemy>(this); }

private:
    void HandleHitEnemy(Projectile* source, SpeculativeRigidbody* enemyRigidbody, bool) {
        const AIActor* enemy = enemyRigidbody ? enemyRigidbody->aiActor() : nullptr;
        auto* player = As<PlayerController>(source->Owner());
        // Only a player's shot works, and only on normal enemies that are neither harmless nor
        // bosses. One that already has the effect is left alone, so a second hit adds no second
        // component and its first owner stays.
        if (!enemy || !player || !enemy->IsNormalEnemy || enemy->IsHarmlessEnemy || enemy->healthHaver()->IsBoss() ||
            enemy->GetComponent<MindControlEffect>())
            return;
        enemy->gameObject()->AddComponent<MindControlEffect>()->owner = player;
    }
};
CLASS(MindControlProjectileModifier, OrvikBehaviour);

class BonusDamageToSpecificEnemies : public OrvikBehaviour {
public:
    std::vector<std::string> enemyGuids;
    float damageFraction = 0.5f;  // of the projectile's

    void WhenStarted() override { projectile()->OnHitEnemy.Add<&BonusDamageToSpecificEnemies::HandleHitEnemy>(this); }

private:
    void HandleHitEnemy(Projectile* source, SpeculativeRigidbody* hitEnemyRigidbody, bool killedEnemy) {
        const AIActor* enemy = hitEnemyRigidbody ? hitEnemyRigidbody->aiActor() : nullptr;
        // Who died of the hit itself gets no bonus, and neither does an enemy whose guid isn't in
        // the list.
        if (killedEnemy || !enemy || std::ranges::find(enemyGuids, enemy->EnemyGuid) == enemyGuids.end()) return;
        // This comes as a damage of its own on top of the hit: a shot with a modified damage of 20
        // and a fraction of 0.5 adds 10.
        enemy->healthHaver()->ApplyDamage(source->ModifiedDamage() * damageFraction, {}, "bonus damage");
    }
};
CLASS(BonusDamageToSpecificEnemies, OrvikBehaviour, enemyGuids, damageFraction);

// The projectile doesn't fly: it hits everybody around at once.
class InstantProjectileEffectModifier : public OrvikBehaviour {
public:
    bool DoesWhiteFlash = false;
    float RoomDamageRadius = 10;  // negative for the whole room
    VFXPool AdditionalVFX;
    bool DoesAdditionalScreenShake = false;
    ScreenShakeSettings AdditionalScreenShake;
    bool DoesRadialProjectileModule = false;
    RadialBurstInterface RadialModule;

    void WhenStarted() override { StartRoutine(HandleEffect()); }

private:
    Routine HandleEffect() {
        // The wait lets whatever is set up on the projectile in the frame of its start, such as
        // handlers on OnHitEnemy, be there before anybody is hit.
        co_await NextFrame();
        Vector2 place = transform()->Position();
        if (DoesWhiteFlash) PlayerScreen(projectile()->Owner()).Flash(0.1f, 0.1f);
        // Outside of any room nobody is hit, but the effects below still play and the projectile
        // still ends.
        if (const RoomHandler* room = GetAbsoluteRoom(place))
            room->ApplyActionToNearbyEnemies(place, RoomDamageRadius,
                                             [this](const AIActor* enemy, float) { Hit(*enemy); });
        AdditionalVFX.SpawnAtPosition(place);
        if (DoesAdditionalScreenShake)
            GameManager::Instance()->MainCameraController()->DoScreenShake(AdditionalScreenShake, place, true);
        auto* player = As<PlayerController>(projectile()->Owner());
        if (DoesRadialProjectileModule && player) RadialModule.DoBurst(player);
        // This comes last because the steps above still ask the projectile for its owner, damage
        // and place.
        projectile()->DieInAir();
    }

    // The projectile meets nobody by collision here, so this raises OnHitEnemy itself after the
    // damage. Modifiers that listen to that event thus work as they do with a flying shot.
    void Hit(const AIActor& enemy) const {
        HealthHaver* health = enemy.healthHaver();
        if (!enemy.IsNormalEnemy || !health) return;
        // Read before the damage, so that the event reports a kill only if this hit made it: who
        // was dead already counts as not killed.
        const bool wasAlive = health->IsAlive();
        health->ApplyDamage(projectile()->ModifiedDamage(), {}, "projectile", projectile()->damageTypes);
        projectile()->OnHitEnemy(projectile(), enemy.specRigidbody(), wasAlive && health->IsDead());
    }
};
CLASS(InstantProjectileEffectModifier, OrvikBehaviour, DoesWhiteFlash, RoomDamageRadius, AdditionalVFX,
      DoesAdditionalScreenShake, AdditionalScreenShake, DoesRadialProjectileModule, RadialModule);
}  // namespace
