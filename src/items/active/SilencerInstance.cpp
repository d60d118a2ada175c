/*
 * Carries out one blank: an immediate blow around a point, then a circle that grows frame by frame
 * and clears bullets. TriggerSilencer first collects what the user's items add, then pushes,
 * breaks and damages, and at last starts Expand, which calls DestroyBulletsInRange for each new
 * radius. The screen distortion runs alongside it through BeginWave, UpdateWave and EndWave, which
 * share m_distortionMaterial. The object is destroyed when Expand is done, so each blank needs one
 * of its own.
 */
#include "items/active/SilencerInstance.h"

#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "ai/BehaviorSpeculator.h"
#include "bulletscript/Bullet.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/passive/BlankModificationItem.h"
#include "items/passive/PassiveReflectItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/explosions/Exploder.h"
#include "world/traps/BasicTrapController.h"

CLASS(SilencerInstance, Component);

// Whoever saves himself by a blank isn't hurt by the powder that it sets off.
static void SparePlayers(Vector2 center, float radius) {
    for (const Ref<MinorBreakable>& thing : StaticReferenceManager::AllMinorBreakables) {
        if (!thing || !thing->explodesOnBreak || !thing->explosionData) continue;
        // The same centre and radius as the breaking that follows, so what is about to be broken
        // is covered.
        if (Vector2::Distance(thing->CenterPoint(), center) >= radius) continue;
        auto spared = New<ExplosionData>();  // others have the same one
        spared->CopyFrom(thing->explosionData);
        spared->damageToPlayer = 0;
        spared->preventPlayerForce = true;
        thing->explosionData = spared;
    }
}

// --- One blank ---

void SilencerInstance::TriggerSilencer(Vector2 centerPoint, float expandSpeed, float maxRadius, GameObject* silencerVFX,
                                       float distIntensity, float distRadius, float pushForce, float pushRadius,
                                       float knockbackForce, float knockbackRadius, float additionalTimeAtMaxRadius,
                                       PlayerController* user, bool breaksWalls, bool skipBreakables) {
    constexpr float kEffectSeconds = 1, kEndsPatterns = 10;
    // The limit holds for the growing circle and for ending patterns. The powers below are still
    // worked out from the radius that was asked for.
    float radius = s_MaxRadiusLimiter.value_or(maxRadius);
    // Does more than calculate: ammo, stuns and effects from the user's items are handed out in
    // here, before the push.
    Powers powers = PowersOf(centerPoint, maxRadius, user);
    dIntensity = distIntensity;
    dRadius = distRadius;
    if (silencerVFX) GameObject::Instantiate(silencerVFX, ToVector3ZisY(centerPoint))->Destroy(kEffectSeconds);
    Exploder::DoRadialPush(centerPoint, pushForce, pushRadius);
    Exploder::DoRadialKnockback(centerPoint, knockbackForce * powers.force, knockbackRadius);
    // Has to come before the breaking, since the explosions take their data from the breakables.
    if (!skipBreakables && user) SparePlayers(centerPoint, knockbackRadius);
    if (!skipBreakables) Exploder::DoRadialMinorBreakableBreak(centerPoint, knockbackRadius);
    if (breaksWalls) BreakSecretDoors(centerPoint);
    if (!ForceNoDamage) Exploder::DoRadialDamage(powers.damage, centerPoint, powers.damageRadius, false, true);
    // Uses dIntensity and dRadius, which were set above for this purpose.
    if (dIntensity > 0) BeginWave(centerPoint);
    // A small blank only clears what its circle reaches; one above 10 also stops scripts and
    // scripted bullets at any distance.
    if (radius > kEndsPatterns) EndPatterns();
    StartRoutine(Expand(centerPoint, expandSpeed, radius, additionalTimeAtMaxRadius, user, powers.reflects));
}

SilencerInstance::Powers SilencerInstance::PowersOf(Vector2 center, float maxRadius, PlayerController* user) {
    constexpr float kSmall = 5, kDamageRadius = 7;
    // A blank of radius 3 damages within 3, one of radius 25 within 7. Items can widen this
    // further down.
    Powers powers{.damageRadius = maxRadius < kSmall ? maxRadius : kDamageRadius};
    if (!user) return powers;
    for (size_t i = 0; i < user->passiveItems.size(); ++i) {
        const auto* item = As<BlankModificationItem>(user->passiveItems[i].Get());
        if (!item) continue;
        powers.reflects |= item->BlankReflectsEnemyBullets;
        if (item->MakeBlankDealDamage) {
            // Several items add up differently: the largest radius counts, damage is summed and
            // force is multiplied. Radii of 8 and 10 give 10, and two force factors of 2 give 4.
            powers.damageRadius = std::max(powers.damageRadius, item->BlankDamageRadius);
            powers.damage += item->BlankDamage;
        }
        powers.force *= item->BlankForceMultiplier;
        ApplyModification(*item, center, user);
    }
    powers.reflects |= user->HasActiveBonusSynergy(CustomSynergyType::ELDER_BLANK_BULLETS);
    return powers;
}

void SilencerInstance::ApplyModification(const BlankModificationItem& item, Vector2 center, PlayerController* user) {
    // The share is taken of each gun's maximum and rounded up: a fraction of 0.5 and a maximum of
    // 25 give 13. All guns in the inventory get it, not just the one in hand.
    if (item.RegainAmmoFraction > 0)
        for (const Ref<Gun>& gun : user->inventory->AllGuns())
            if (gun && gun->CanGainAmmo)
                gun->GainAmmo(Mathf::CeilToInt(item.RegainAmmoFraction * static_cast<float>(gun->AdjustedMaxAmmo())));

    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Without a dungeon or a room at the centre, the effects on enemies are left out; the ammo has
    // been given by then.
    const RoomHandler* room =
        dungeon ? dungeon->data->GetRoomFromPosition(ToIntVector2(center, VectorConversions::Round)) : nullptr;
    if (!room) return;
    // Each effect rolls for itself, so one enemy may get fire, poison and freezing from the same
    // blank. A chance of 0 or less never applies.
    auto mayApply = [](AIActor* enemy, float chance, GameActorEffect* effect, std::string_view log) {
        if (chance <= 0 || Random::Value() >= chance) return;
        if (!log.empty()) Log::Message("{}", log);
        enemy->ApplyEffect(effect);
    };
    // A copy, in case an effect takes an enemy out of the room's list.
    for (const Ref<AIActor>& enemy : std::vector(room->ActiveEnemies())) {
        // The item's damage radius is the reach here too, even when the item adds no damage.
        if (!enemy || Vector2::Distance(enemy->CenterPosition(), center) > item.BlankDamageRadius) continue;
        if (item.BlankStunTime > 0 && enemy->behaviorSpeculator())
            enemy->behaviorSpeculator()->Stun(item.BlankStunTime);
        mayApply(enemy, item.BlankFireChance, item.BlankFireEffect, "appling fire...");
        mayApply(enemy, item.BlankPoisonChance, item.BlankPoisonEffect, {});
        mayApply(enemy, item.BlankFreezeChance, item.BlankFreezeEffect, {});
    }
}

void SilencerInstance::BreakSecretDoors(Vector2 center) {
    constexpr float kOutright = 1e10f;
    const RoomHandler* room = GetAbsoluteRoom(center);
    for (size_t i = 0; i < StaticReferenceManager::AllMajorBreakables.size(); ++i) {
        Ref<MajorBreakable> door = StaticReferenceManager::AllMajorBreakables[i];
        // Only doors in the same room as the blank break, at any distance within it.
        if (!door || !door->IsSecretDoor || GetAbsoluteRoom(door->transform()->Position()) != room) continue;
        // Up to three hits, each far beyond any normal damage, ending early if the door is gone.
        // The Ref is held by value so that this can be tested after each hit.
        for (int hit = 0; hit < 3 && door; ++hit) door->ApplyDamage(kOutright, {}, false, true, true);
    }
}

void SilencerInstance::EndPatterns() {
    // Scripts are stopped before the bullets are cleared, so that they don't go on firing. Those
    // whose root bullet isn't marked EndOnBlank run on.
    for (const Ref<BulletScriptSource>& source : std::vector(StaticReferenceManager::AllBulletScriptSources))
        if (source && !source->IsEnded() && source->RootBullet->EndOnBlank) source->ForceStop();
    std::vector<Ref<Projectile>> bullets = StaticReferenceManager::AllProjectiles();
    for (size_t i = bullets.size(); i-- > 0;) {
        Projectile* projectile = bullets[i];
        const BulletScriptBehavior* script = projectile ? projectile->orvikBulletScript.Get() : nullptr;
        // Only bullets driven by a script that allows it are removed here, wherever they are; the
        // others wait for the circle.
        if (!script || !script->bullet || !script->bullet->EndOnBlank) continue;
        OnCustomBlankedProjectile(projectile);
        projectile->DieInAir(false, true, true, true);
    }
}

// Shots of other players are cleared only when players can fight each other. The callback reports
// each bullet that is destroyed.
void SilencerInstance::ClearBullets(Vector2 center, float radius, float previousRadius, PlayerController* user,
                                    bool reflects) {
    DestroyBulletsInRange(center, radius, true, GameManager::PVP_ENABLED, user, reflects, previousRadius,
                          [this](Projectile* projectile) { OnCustomBlankedProjectile(projectile); });
}

Routine SilencerInstance::Expand(Vector2 center, float expandSpeed, float maxRadius, float additionalTimeAtMaxRadius,
                                 Ref<PlayerController> user, bool reflects) {
    // The front of the circle is as wide as the way it grows in 0.05 seconds: at a speed of 50
    // that is 2.5 units, so at radius 10 it reaches from 7.5 to 10.
    constexpr float kWidthInSeconds = 0.05f, kLongestWave = 3;
    float waveTime = 0;
    // expandSpeed must be above 0, or the circle never reaches its end.
    for (float radius = 0; radius < maxRadius;) {
        radius += expandSpeed * OrvikTime::DeltaTime();
        ClearBullets(center, radius, std::max(0.0f, radius - kWidthInSeconds * expandSpeed), user, reflects);
        UpdateWave(center, radius / maxRadius);
        // The distortion lasts 3 seconds at most, even if the circle is still growing. Later calls
        // of EndWave find no material and do nothing.
        if ((waveTime += OrvikTime::DeltaTime()) > kLongestWave) EndWave();
        co_await NextFrame();
    }
    EndWave();
    // While the full circle is held, bullets are destroyed even if the blank reflected them
    // before. Inner and outer radius are equal, so bullets immune to sustained blanks can fly in
    // unharmed.
    co_await Over(additionalTimeAtMaxRadius, [&] { ClearBullets(center, maxRadius, maxRadius, user, false); });
    gameObject()->Destroy();
}

// --- The wave ---

void SilencerInstance::BeginWave(Vector2 center) {
    // Without a Pixelator no material is made, and the other two wave methods then do nothing.
    if (!Pixelator::HasInstance()) return;
    m_distortionMaterial = New<Material>(ShaderCache::Acquire("Orvik/Internal/DistortionWave"));
    // Sets the values before the pass is registered, so that it isn't drawn without them.
    UpdateWave(center, 0);
    Pixelator::Instance()->RegisterAdditionalRenderPass(m_distortionMaterial);
}

void SilencerInstance::UpdateWave(Vector2 center, float progress) {
    if (!m_distortionMaterial) return;
    // Worked out again on each call, since the centre's place on the screen changes when the
    // camera moves.
    m_distortionMaterial->SetVector("_WaveCenter", Exploder::GetCenterPointInScreenUV(center, dIntensity, dRadius));
    m_distortionMaterial->SetFloat("_DistortProgress", progress);
}

void SilencerInstance::EndWave() {
    if (m_distortionMaterial && Pixelator::HasInstance())
        Pixelator::Instance()->DeregisterAdditionalRenderPass(m_distortionMaterial);
    // Marks the wave as over, so that a second call doesn't deregister it again.
    m_distortionMaterial = nullptr;
}

// --- Bullets ---

static bool IsEnemyBullet(const Projectile& bullet) {
    // These tests come before the one for a player's ownership, so a player's bullet marked
    // ForcePlayerBlankable counts as an enemy's. So does one without an owner.
    return !bullet.Owner() || bullet.isFakeBullet || Is<AIActor>(bullet.Owner()) ||
           (bullet.Shooter() && bullet.Shooter()->aiActor()) || bullet.ForcePlayerBlankable;
}

// Finds the bullets within the radius, then reflects or destroys them, and triggers the traps that
// react to blanks. isMet decides by place and immunity, isMeant by whose bullet it is; a bullet
// has to pass both.
void SilencerInstance::DestroyBulletsInRange(Vector2 centerPoint, float radius, bool destroysEnemyBullets,
                                             bool destroysPlayerBullets, PlayerController* user, bool reflectsBullets,
                                             std::optional<float> previousRadius,
                                             const std::function<void(Projectile*)>& callback) {
    auto isMet = [&](const Projectile& bullet) {
        float sqrDistance = SqrDistance(bullet.sprite()->WorldCenter(), centerPoint);
        if (sqrDistance > radius * radius || bullet.ImmuneToBlanks) return false;
        // A bullet immune to sustained blanks is caught only in the front ring between the two
        // radii. Without a previous radius this immunity doesn't count.
        return !previousRadius || sqrDistance >= *previousRadius * *previousRadius || !bullet.ImmuneToSustainedBlanks;
    };
    auto isMeant = [&](const Projectile& bullet) {
        if (IsEnemyBullet(bullet)) return destroysEnemyBullets;
        // The user's own shots are spared even when those of other players are destroyed.
        if (Is<PlayerController>(bullet.Owner())) return destroysPlayerBullets && bullet.Owner() != user;
        Log::Message(
            "Silencer is trying to process a bullet that is owned by something that is neither man nor beast!");
        return false;
    };
    // Collected first and dealt with afterwards, because bullets that die may change the list
    // being walked.
    std::vector<Ref<Projectile>> met;
    for (const Ref<Projectile>& bullet : StaticReferenceManager::AllProjectiles())
        if (bullet && bullet->sprite() && isMet(*bullet) && isMeant(*bullet)) met.push_back(bullet);
    for (Projectile* bullet : met) {
        // An earlier bullet's end may have taken this one along.
        if (!bullet) continue;
        // When player bullets are destroyed as well, nothing is reflected. Reflected bullets skip
        // the callback and live on.
        if (reflectsBullets && !destroysPlayerBullets) {
            PassiveReflectItem::ReflectBullet(bullet, true, user, 10);
            continue;
        }
        if (auto* lightning = bullet->GetComponent<ChainLightningModifier>()) GameObject::Destroy(lightning);
        if (callback) callback(bullet);
        bullet->DieInAir(false, true, true, true);
    }
    // Goes backwards, so that a trap that leaves the list when triggered doesn't make the loop
    // skip another.
    for (size_t i = StaticReferenceManager::AllTriggeredTraps.size(); i-- > 0;)
        if (BasicTrapController* trap = StaticReferenceManager::AllTriggeredTraps[i];
            trap && trap->triggerOnBlank && SqrDistance(trap->CenterPoint(), centerPoint) < radius * radius)
            trap->Trigger();
}
