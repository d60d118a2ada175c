/*
 * Turns a projectile that hits a normal enemy without killing it into a slow soul which players
 * can pick up. HandleHitEnemy remembers the enemy and BecomeSoul changes the collisions, shape and
 * speed of the same projectile. When a player touches it, the enemy it came from is burned, then
 * the enemies in that player's room, and the projectile ends. m_soulEnemy links the two halves: it
 * is set at the hit and read at the pickup.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

namespace {
// Pulls the soul out of whoever is hit and lives: the projectile becomes it, waits for a player to take it, and burns.
class ZadirovidProjectileController : public Component {
public:
    float BossDamage = 50;
    float SoulSpeed = 3;
    float SlowDuration = 0.3f;  // until the soul is as slow as that
    float DamageToRoom = 5;
    Ref<GameObject> SuckVFX;      // where the soul comes out
    Ref<GameObject> PickupVFX;    // on the player
    Ref<GameObject> ExplodeVFX;   // on the one who had it
    Ref<GameObject> OverheadVFX;  // the same, while it is out

    void WhenStarted() override {
        m_projectile = GetComponent<Projectile>();
        m_projectile->OnHitEnemy.Add<&ZadirovidProjectileController::HandleHitEnemy>(this);
    }
    // The one who had it doesn't wait for it any more.
    void WhenDestroyed() override {
        if (m_overheadVFX) SpawnManager::Despawn(m_overheadVFX);
    }
    // A soul can't be kept in orbit.
    void EachFrame() override {
        if (m_soulEnemy && m_projectile && Is<OrbitProjectileMotionModule>(m_projectile->OverrideMotionModule.Get()))
            m_projectile->DieInAir();
    }

private:
    // --- Out of the body ---

    void HandleHitEnemy(Projectile* source, SpeculativeRigidbody* target, bool fatal) {
        AIActor* enemy = target ? target->aiActor() : nullptr;
        // A killing hit leaves no one to burn, so the projectile stays an ordinary one.
        if (fatal || !enemy || !enemy->IsNormalEnemy) return;
        if (SuckVFX) {
            // Halfway between the projectile and the enemy.
            SpawnManager::SpawnVFX(SuckVFX, (source->SafeCenter() + enemy->CenterPosition()) / 2);
            Audio::Post("Play_WPN_rudaze_soul_01", gameObject());
        }
        if (OverheadVFX) {
            // The hitbox's height lifts the effect above enemies of different sizes.
            float height = target->HitboxPixelCollider()->UnitHeight();
            m_overheadVFX = enemy->PlayEffectOnActor(OverheadVFX, {0.0625f, height, 0}, true, false, true);
        }
        m_soulEnemy = target;
        BecomeSoul(source, target);
    }

    // Swaps whom the projectile can touch: it stops colliding with enemies and starts colliding
    // with players, with the enemy as its new shooter.
    void BecomeSoul(Projectile* source, SpeculativeRigidbody* target) {
        constexpr int kDiameter = 16;
        source->allowSelfShooting = true;
        source->collidesWithEnemies = false;
        source->collidesWithPlayer = true;
        // Comes after the flags are changed, so that the mask is made from the new ones.
        source->UpdateCollisionMask();
        source->SetNewShooter(target);
        if (source->spriteAnimator()) source->spriteAnimator()->Play("zadirovid_full_projectile");
        PixelCollider* shape = source->specRigidbody()->PrimaryPixelCollider();
        shape->ColliderGenerationMode = PixelCollider::PixelColliderGeneration::Circle;
        // Half the diameter to the left and down, -8 for 16, which puts the circle's middle on the
        // projectile's origin.
        shape->ManualOffsetX = shape->ManualOffsetY = -kDiameter / 2;
        shape->ManualDiameter = kDiameter;
        // The collider is rebuilt once its mode and measures are set, and the body is set up again
        // after that.
        shape->Regenerate(source->transform());
        source->specRigidbody()->Reinitialize();
        int count = 0;
        // It is enough that one of the players has the synergy.
        if (PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::ZEVIROV_KPOW, count))
            source->ModifyVelocity.Add<&ZadirovidProjectileController::HomeTowardPlayer>(this);
        source->specRigidbody()
            ->OnPreRigidbodyCollision.Add<&ZadirovidProjectileController::HandlePreRigidbodySoulCollision>(this);
        StartRoutine(FrameDelayedPostProcessing(source));
        StartRoutine(SlowDownOverTime(source));
    }

    // Takes away piercing and homing one frame after the hit. The projectile may be gone by then,
    // hence the reference and the check.
    static Routine FrameDelayedPostProcessing(Ref<Projectile> p) {
        co_await NextFrame();
        if (!p) co_return;
        if (auto* piercing = p->GetComponent<PierceProjModifier>()) {
            // The values are cleared before the component is destroyed, so it holds no piercing
            // from here on.
            piercing->BeastModeLevel = PierceProjModifier::BeastModeStatus::NOT_BEAST_MODE;
            piercing->penetration = 0;
            GameObject::Destroy(piercing);
        }
        if (auto* homing = p->GetComponent<HomingModifier>()) GameObject::Destroy(homing);
    }

    Routine SlowDownOverTime(Ref<Projectile> p) {
        // Read once before the slowing begins, as the loop overwrites the same field. From 23 down
        // to 3 the speed is 13 halfway through.
        float startSpeed = p->baseData.speed;
        co_await Over(SlowDuration, [&](float part) {
            // The projectile can end while it is still slowing down.
            if (!p) return false;
            p->baseData.speed = Mathf::Lerp(startSpeed, SoulSpeed, part);
            p->UpdateSpeed();
            return true;
        });
    }

    // Changes the direction but not the speed, and turns at once rather than by degrees. With no
    // player within 10 units the velocity is returned as it came.
    Vector2 HomeTowardPlayer(Vector2 inVel) {
        constexpr float kSight = 10;
        Vector2 place = m_projectile->LastPosition;
        const PlayerController* player = GameManager::Instance()->GetActivePlayerClosestToPoint(place, true);
        if (!player || Vector2::Distance(player->CenterPosition(), place) >= kSight) return inVel;
        return (player->CenterPosition() - place).Normalized() * inVel.Magnitude();
    }

    // --- Into the fire ---

    void HandlePreRigidbodySoulCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                         PixelCollider*) {
        auto* player = otherRigidbody->GetComponent<PlayerController>();
        // Collisions with anything but a player take their usual course.
        if (!player) return;
        // The pickup is dealt with here, so the physics must not treat it as a hit on the player
        // too.
        PhysicsEngine::SkipCollision = true;
        // The enemy may have died in the meantime. The soul is then still taken, but burns no one.
        if (m_soulEnemy) Burn(*player);
        if (PickupVFX) player->PlayEffectOnActor(PickupVFX, {}, false, true);
        m_projectile->DieInAir();
    }

    void Burn(const PlayerController& player) {
        // Fetched before the damage, which may be the end of the enemy; the reference is tested
        // again before the last effect.
        Ref<AIActor> owner = m_soulEnemy->aiActor();
        BurnOwner(m_soulEnemy->healthHaver());
        // It is the room of the player who took the soul that counts, not the enemy's. Outside of
        // a room the whole enemy list is used. The former owner is hurt again if listed, so a boss
        // can take 50 and then 5.
        for (AIActor* enemy : player.CurrentRoom()
                                  ? player.CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)
                                  : RoomHandler::EnemyList())
            if (enemy && enemy->healthHaver()) Hurt(enemy->healthHaver(), DamageToRoom, false, false);
        if (!ExplodeVFX || !owner) return;
        owner->PlayEffectOnActor(ExplodeVFX, {}, false, true);
        Audio::Post("Play_WPN_rudaze_blast_01", gameObject());
    }

    // A boss loses a fixed amount, free of damage caps. Others take their full maximum health even
    // when invulnerable: 40 for an enemy with a maximum of 40.
    void BurnOwner(HealthHaver* health) const {
        if (!health) return;
        if (health->IsBoss())
            Hurt(health, BossDamage, false, true);
        else
            Hurt(health, health->GetMaxHealth(), true, false);
    }

    static void Hurt(HealthHaver* health, float damage, bool ignoresInvulnerability, bool ignoresCaps) {
        health->ApplyDamage(damage, {}, "Soul Burn", CoreDamageTypes::Void, DamageCategory::Unstoppable,
                            ignoresInvulnerability, nullptr, ignoresCaps);
    }

    Ref<Projectile> m_projectile;
    // Null until a soul is out, which is how EachFrame tells a soul from a plain shot.
    Ref<SpeculativeRigidbody> m_soulEnemy;
    Ref<GameObject> m_overheadVFX;
};
CLASS(ZadirovidProjectileController, Component, BossDamage, SoulSpeed, SlowDuration, DamageToRoom, SuckVFX, PickupVFX,
      ExplodeVFX, OverheadVFX);
}  // namespace
