/*
 * Spreads goop and shots wherever a thrown flask touches down, and breaks it when it comes to
 * rest. WhenStarted hooks two handlers to the DebrisObject on the same object: one for bounces,
 * one for the landing. The landing handler repeats the bounce effect before it plays the burst and
 * removes the flask.
 */
#include "items/active/ThrownGoopItem.h"

#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(ThrownGoopItem, ThrownItem, goop, goopRadius, CreatesProjectiles, NumProjectiles, SourceProjectile,
      UsesSynergyOverrideProjectile, SynergyToCheck, SynergyProjectile, burstAnim, burstVFX);

void ThrownGoopItem::WhenStarted() {
    Audio::Post("Play_OBJ_item_throw_01", gameObject());
    auto* flask = GetComponent<DebrisObject>();
    // The flask has to keep moving after a bounce, so that it can spill in several places.
    flask->killTranslationOnBounce = false;
    flask->OnBounced.Add<&ThrownGoopItem::OnBounced>(this);
    flask->OnGrounded.Add<&ThrownGoopItem::OnHitGround>(this);
}

void ThrownGoopItem::OnBounced(DebrisObject* obj) {
    Vector2 center = obj->sprite()->WorldCenter();
    if (goop) DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goop)->TimedAddGoopCircle(center, goopRadius, 0.5f);
    if (CreatesProjectiles) ThrowProjectiles(center);
}

void ThrownGoopItem::ThrowProjectiles(Vector3 center) const {
    // A flask without a known thrower is credited to the leading player, since the shots need an
    // owner.
    PlayerController* player = thrower ? thrower.Get() : LeadingPlayer();
    bool isOther = UsesSynergyOverrideProjectile && player->HasActiveBonusSynergy(SynergyToCheck);
    GameObject* original = (isOther ? SynergyProjectile : SourceProjectile)->gameObject();
    // Spreads the shots evenly over the circle, with a random turn of less than one step. With 6
    // shots the step is 60; a start of 25 gives 25, 85, 145 and so on to 325.
    float step = 360.0f / static_cast<float>(NumProjectiles);
    float start = Random::Range(0.0f, step);
    for (int i = 0; i < NumProjectiles; ++i) {
        Quaternion rotation = Quaternion::AroundZ(start + step * static_cast<float>(i));
        auto* projectile = SpawnManager::SpawnProjectile(original, center, rotation, true)->GetComponent<Projectile>();
        projectile->SetOwner(player);
        projectile->SetShooter(player->specRigidbody());
        projectile->collidesWithPlayer = false;
        projectile->collidesWithEnemies = true;
        // Must follow the two flags, because the mask is made from them.
        projectile->UpdateCollisionMask();
    }
}

void ThrownGoopItem::OnHitGround(DebrisObject* obj) {
    Audio::Post("Play_WPN_molotov_impact_01", gameObject());
    // The final spot gets its goop and shots too, by the same path as a bounce.
    OnBounced(obj);
    burstVFX.SpawnAtPosition(GetComponent<spkBaseSprite>()->WorldCenter());
    // With a burst clip the animator destroys the object when the clip ends; without one nothing
    // else would, so it goes at once.
    if (burstAnim.empty())
        gameObject()->Destroy();
    else
        GetComponent<spkSpriteAnimator>()->PlayAndDestroyObject(burstAnim);
}
