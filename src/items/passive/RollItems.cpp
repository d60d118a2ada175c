// Items that do something at the start of each roll, and that no other code names.
#include "actors/AIBulletBank.h"
#include "combat/shots/AfterImageTrailController.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/explosions/Exploder.h"

namespace {
// Kick bullets out behind, or blow up what is there.
class PlummetineBootsItem : public PassiveItem {
public:
    int NumProjectilesToFire = 5;
    float ProjectileArcAngle = 45;
    float FireCooldown = 2;
    Ref<ExplosionData> BlastBootsExplosion;

    void EnableEffect(PlayerController* player) override {
        constexpr float kMinGlow = 100, kMaxGlow = 800;
        // Made anew each time the item takes effect and destroyed in DisableEffect, so the trail
        // lasts no longer than the effect.
        plummetineAfterimage = AfterImageTrailController::AddTo(player, Color::Red());
        plummetineAfterimage->minEmission = kMinGlow;
        plummetineAfterimage->maxEmission = kMaxGlow;
        Subscribe<&PlummetineBootsItem::OnRollStarted>(player->OnRollStarted);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (plummetineAfterimage) GameObject::Destroy(plummetineAfterimage);
        PassiveItem::DisableEffect(disablingPlayer);
    }
    void EachFrame() override {
        PassiveItem::EachFrame();
        m_cooldown -= OrvikTime::DeltaTime();
    }

private:
    void OnRollStarted(PlayerController* player, Vector2 direction) {
        // With this synergy every roll fires, however soon it follows the last.
        if (player->HasActiveBonusSynergy(CustomSynergyType::PLUMMETINER)) m_cooldown = 0;
        if (m_cooldown <= 0) {
            m_cooldown = FireCooldown;
            if (player->HasActiveBonusSynergy(CustomSynergyType::BLASTBOOTS)) {
                BlastBootsExplosion->attacker = player;
                // Normalizing keeps the blast one unit behind the player: a roll along (1, 0) from
                // (5, 5) puts it at (4, 5).
                Exploder::Explode(player->CenterPosition() - direction.Normalized(), BlastBootsExplosion, direction,
                                  nullptr, true);
            } else {
                FireFan(player, OrvikMathCollege::Atan2Degrees(-direction));
            }
        }
        // Stands outside the cooldown check, so the trail shows on rolls that fire nothing too.
        player->StartRoutine(AfterImageTrailController::ShowRoll(plummetineAfterimage, player));
    }

    // Spreads the bullets evenly to both sides of the angle. With 5 bullets over 45 degrees the
    // step is 11.25, so a fan around 180 runs from 157.5 to 202.5.
    void FireFan(PlayerController* player, float angle) {
        // A single bullet gets step 0, which avoids a division by zero and sends it straight along
        // the angle.
        float step = NumProjectilesToFire > 1 ? ProjectileArcAngle / static_cast<float>(NumProjectilesToFire - 1) : 0;
        float first = angle - step * static_cast<float>(NumProjectilesToFire - 1) / 2;
        for (int i = 0; i < NumProjectilesToFire; ++i) {
            GameObject* bullet = bulletBank()->CreateProjectileFromBank(
                player->CenterPosition(), first + step * static_cast<float>(i), "default");
            // One failed bullet ends the whole fan; those already made fly on.
            if (!bullet) return;
            auto* projectile = bullet->GetComponent<Projectile>();
            projectile->SetShooter(player->specRigidbody());
            projectile->SetOwner(player);
            projectile->SpawnedFromNonChallengeItem = true;
            projectile->specRigidbody()->PrimaryPixelCollider()->CollisionLayerIgnoreOverride |=
                CollisionMask::LayerToMask(CollisionLayer::EnemyBulletBlocker);
            // Comes last, so whatever changes the holder's shots finds the shooter and owner
            // already set.
            player->DoPostProcessProjectile(projectile);
        }
    }

    Ref<AfterImageTrailController> plummetineAfterimage;
    float m_cooldown = 0;
};
CLASS(PlummetineBootsItem, PassiveItem, NumProjectilesToFire, ProjectileArcAngle, FireCooldown, BlastBootsExplosion);

// Leaves something where the roll began.
class SpawnObjectOnRollItem : public PassiveItem {
public:
    Ref<GameObject> ObjectToSpawn;
    bool DoBounce = false;
    float BounceDuration = 1;
    float BounceStartVelocity = 5;
    float GravityAcceleration = 10;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&SpawnObjectOnRollItem::OnRollStarted>(player->OnRollStarted);
    }

private:
    void OnRollStarted(PlayerController* player, Vector2) {
        if (!ObjectToSpawn) return;
        GameObject* object = GameObject::Instantiate(ObjectToSpawn, player->transform()->Position());
        // An object with a sprite is moved so that the sprite's middle lies on the player's
        // centre; one without stays at the transform's position.
        if (auto* picture = object->GetComponent<spkBaseSprite>())
            picture->PlaceAtPositionByAnchor(player->CenterPosition(), spkBaseSprite::Anchor::MiddleCenter);
        // The dungeon runs the bounce, so it doesn't depend on this item staying with the player.
        if (DoBounce)
            GameManager::Instance()->Dungeon()->StartRoutine(
                HandleObjectBounce(object, BounceDuration, BounceStartVelocity, GravityAcceleration));
    }

    // Static and given its settings by value, so after the first wait it reads nothing from the
    // item.
    static FreeRoutine HandleObjectBounce(Ref<GameObject> object, float duration, float velocity, float gravity) {
        for (float elapsed = 0; elapsed < duration && object;) {
            float delta = OrvikTime::DeltaTime();
            elapsed += delta;
            // There is no floor to stop the fall: the defaults peak near 1.25 units after half a
            // second and are back at about the starting height after 1 second, which is 2 *
            // velocity / gravity. A longer duration would sink the object below it.
            velocity -= gravity * delta;
            object->transform()->SetPosition(object->transform()->Position() + Vector3(0, velocity * delta));
            co_await NextFrame();
        }
    }
};
CLASS(SpawnObjectOnRollItem, PassiveItem, ObjectToSpawn, DoBounce, BounceDuration, BounceStartVelocity,
      GravityAcceleration);
}  // namespace
