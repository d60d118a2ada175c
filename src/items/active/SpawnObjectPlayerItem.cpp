/*
 * Puts an object into the world for the player who uses the item: fired as a projectile, tossed as
 * debris or set down where he is. DoEffect decides how many spawns there are and at which angles.
 * Each goes through DoSpawn, which picks a template, creates it in one of the three ways and lets
 * HandOver tell it who owns it. spawnedPlayerObject links a use with later frames: EachFrame
 * watches it to end the active state of an item with PreventCooldownWhileExtant, and OnPreDrop
 * reaches a turret through it. After several spawns it holds the last one.
 */
#include "items/active/SpawnObjectPlayerItem.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/BlackHoleDoer.h"
#include "items/active/ProximityMine.h"
#include "items/active/ThrownItem.h"
#include "items/allies/KageBunshinController.h"
#include "items/allies/PortableTurretController.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSprite.h"
#include "run/EnemyDatabase.h"
#include "text/StringTableManager.h"
#include "world/debris/DebrisObject.h"

CLASS(SpawnObjectPlayerItem, PlayerItem, objectToSpawn, enemyGuidToSpawn, HasOverrideSynergyItem, RequiredSynergy,
      SynergyObjectToSpawn, tossForce, canBounce, IsCigarettes, PreventCooldownWhileExtant, RequireEnemiesInRoom,
      SpawnRadialCopies, RadialCopiesToSpawn, AudioEvent, IsKageBunshinItem);

bool SpawnObjectPlayerItem::CanBeUsed(PlayerController* user) {
    // Smoking costs health, so it is refused while the user can't be hurt.
    if (IsCigarettes && !user->healthHaver()->IsVulnerable()) return false;
    const RoomHandler* room = user->CurrentRoom();
    // A user without a current room passes this check, as there is nothing to count.
    if (RequireEnemiesInRoom && room && room->GetActiveEnemiesCount(RoomHandlerActiveEnemyType::All) == 0) return false;
    return PlayerItem::CanBeUsed(user);
}

void SpawnObjectPlayerItem::EachFrame() {
    constexpr float kGrace = 0.5f;
    // The object is gone, but the item still counts as active. Half a second has to add up before
    // that is cleared: at 0.02 a frame, about 25 frames. DoSpawn sets the timer back to 0, so a
    // new use gets the full grace.
    if (m_isCurrentlyActive && PreventCooldownWhileExtant && !spawnedPlayerObject) {
        m_elapsedCooldownWhileExtantTimer += OrvikTime::DeltaTime();
        if (m_elapsedCooldownWhileExtantTimer >= kGrace) {
            Log::Warning("clearing the dillywop");
            m_elapsedCooldownWhileExtantTimer = 0;
            SetIsCurrentlyActive(false);
        }
    }
    PlayerItem::EachFrame();
}

void SpawnObjectPlayerItem::OnPreDrop(PlayerController* user) {
    // With several objects out, only the last one spawned is looked at here.
    if (spawnedPlayerObject)
        if (auto* turret = spawnedPlayerObject->GetComponent<PortableTurretController>()) turret->NotifyDropped();
    PlayerItem::OnPreDrop(user);
}

void SpawnObjectPlayerItem::DoEffect(PlayerController* user) {
    constexpr int kRefill = 5;
    if (IsCigarettes) {
        // There is no return after this: the spawn below follows, so cigarettes need a template
        // too.
        Smoke(user);
    } else if (itemName == "Molotov" && user->HasActiveBonusSynergy(CustomSynergyType::DOUBLE_MOLOTOV)) {
        // Takes the place of the throw: a user with a gun gets 5 ammo, and nothing is spawned.
        if (user->CurrentGun()) user->CurrentGun()->GainAmmo(kRefill);
        Audio::Post("Play_OBJ_ammo_pickup_01", gameObject());
        return;
    }

    if (IsKageBunshinItem && user->HasActiveBonusSynergy(CustomSynergyType::KINJUTSU)) {
        // Three shadows at quarter turns. SetDown hands each angle on as RotationAngle.
        for (float angle : {90.0f, 180.0f, 270.0f}) DoSpawn(user, angle);
    } else if (SpawnRadialCopies) {
        // With 4 copies the angles are 0, 90, 180 and 270. With 0 copies the loop doesn't run, so
        // the division isn't reached. The return also passes over the active state and AudioEvent.
        for (int i = 0; i < RadialCopiesToSpawn; ++i)
            DoSpawn(user, 360.0f / static_cast<float>(RadialCopiesToSpawn) * static_cast<float>(i));
        return;
    } else {
        DoSpawn(user, 0);
    }
    // From here on EachFrame ends the state, once the object is gone.
    if (PreventCooldownWhileExtant) SetIsCurrentlyActive(true);
    if (!AudioEvent.empty()) Audio::Post(AudioEvent, gameObject());
}

// It looks good, and is bad for him.
void SpawnObjectPlayerItem::Smoke(PlayerController* user) {
    user->healthHaver()->ApplyDamage(0.5f, {}, StringTableManager::GetEnemiesString("#SMOKING"), CoreDamageTypes::None,
                                     DamageCategory::Normal, true);
    // Each use adds another modifier, so three smokes add 3 Coolness. The stats are recalculated
    // after it is in the list, so that it counts.
    user->ownerlessStatModifiers.emplace_back(
        StatModifier::Create(PlayerStatsStatType::Coolness, StatModifier::ModifyMethod::ADDITIVE, 1));
    user->stats->RecalculateStats(user);
}

GameObject* SpawnObjectPlayerItem::ChooseTemplate(const PlayerController* user) {
    // An enemy that is found is written into objectToSpawn and stays there; otherwise the field
    // keeps its value. The synergy's object goes before both. DoSpawn uses the result without a
    // check, so the chosen field must be set.
    if (!enemyGuidToSpawn.empty())
        if (const AIActor* enemy = EnemyDatabase::GetOrLoadByGuid(enemyGuidToSpawn))
            objectToSpawn = enemy->gameObject();
    bool isOther = HasOverrideSynergyItem && user->HasActiveBonusSynergy(RequiredSynergy);
    return isOther ? SynergyObjectToSpawn : objectToSpawn;
}

void SpawnObjectPlayerItem::DoSpawn(PlayerController* user, float angleFromAim) {
    GameObject* original = ChooseTemplate(user);
    m_elapsedCooldownWhileExtantTimer = 0;
    // Asked first, so that a template with a Projectile is fired even if tossForce is set. This
    // way uses the aim alone, without angleFromAim.
    if (original->GetComponent<Projectile>()) {
        Vector2 aim = user->unadjustedAimPoint - user->LockedApproximateSpriteCenter();
        spawnedPlayerObject = GameObject::Instantiate(original, user->specRigidbody()->UnitCenter(),
                                                      Quaternion::AroundZ(OrvikMathCollege::Atan2Degrees(aim)));
    } else if (tossForce != 0) {
        spawnedPlayerObject = Toss(original, user, angleFromAim);
    } else {
        spawnedPlayerObject = SetDown(original, user, angleFromAim);
    }
    if (spawnedPlayerObject) HandOver(spawnedPlayerObject);
}

GameObject* SpawnObjectPlayerItem::Toss(GameObject* original, const PlayerController* user, float angleFromAim) const {
    constexpr float kRaised = 0.25f;
    Vector2 aim = user->unadjustedAimPoint - user->LockedApproximateSpriteCenter();
    bool isUpward = aim.y > 0;
    Vector3 start = user->specRigidbody()->UnitCenter() + Vector2(0, isUpward ? kRaised : 0);
    GameObject* object = GameObject::Instantiate(original, start);
    // Instantiate puts the object's origin at the start; this puts the middle of its picture there
    // instead.
    if (auto* picture = object->GetComponent<spkBaseSprite>())
        picture->PlaceAtPositionByAnchor(start, spkBaseSprite::Anchor::MiddleCenter);

    // Read the position from the object, not from start, because centring the picture may have
    // moved it. The copy's angle turns the aim here.
    DebrisObject* debris = LootEngine::DropItemWithoutInstantiating(
        object, object->transform()->Position(), Rotate(aim, angleFromAim), tossForce, false, false, true);
    if (object->GetComponent<BlackHoleDoer>()) debris->PreventFallingInPits = debris->PreventAbsorption = true;
    if (isUpward) {
        // The depth is updated after the boost has been changed, not before.
        debris->additionalHeightBoost = -1;
        if (debris->sprite()) debris->sprite()->UpdateZDepth();
    }
    debris->SetIsAccurateDebris(true);
    debris->Priority = EphemeralObject::EphemeralPriority::Critical;
    debris->bounceCount = canBounce ? 1 : 0;
    return object;
}

GameObject* SpawnObjectPlayerItem::SetDown(GameObject* original, PlayerController* user, float angleFromAim) const {
    Vector3 place = user->specRigidbody()->UnitCenter();
    GameObject* object = GameObject::Instantiate(original, place);
    if (auto* picture = object->GetComponent<spkBaseSprite>()) {
        // Keeps the depth that the picture has now, so that centring it changes only its place on
        // the plane.
        place.z = picture->transform()->Position().z;
        picture->PlaceAtPositionByAnchor(place, spkBaseSprite::Anchor::MiddleCenter);
        // The object appears right on top of the user, so their bodies overlap from the start and
        // need an exception.
        if (picture->specRigidbody()) picture->specRigidbody()->RegisterGhostCollisionException(user->specRigidbody());
    }
    if (auto* shadow = object->GetComponent<KageBunshinController>()) {
        shadow->InitializeOwner(user);
        if (IsKageBunshinItem && user->HasActiveBonusSynergy(CustomSynergyType::KINJUTSU)) {
            shadow->UsesRotationInsteadOfInversion = true;
            shadow->RotationAngle = angleFromAim;
        }
    }
    // Rounding moves the transform directly, so the body is reinitialized after it; the other way
    // round it would be set up for the old place.
    object->transform()->SetPosition(OrvikUtility::QuantizeVector(object->transform()->Position()));
    if (auto* body = object->GetComponent<SpeculativeRigidbody>()) body->Reinitialize();
    return object;
}

void SpawnObjectPlayerItem::HandOver(GameObject* spawned) const {
    // The owner is LastOwner, not the user given to DoEffect. These checks are independent: an
    // object with several of the components gets its owner in each. Projectiles and
    // SpawnObjectItem are also looked for in children.
    if (auto* turret = spawned->GetComponent<PortableTurretController>()) turret->sourcePlayer = LastOwner;
    if (auto* thing = spawned->GetComponent<ThrownItem>()) thing->thrower = LastOwner;
    if (auto* mine = spawned->GetComponent<ProximityMine>(); mine && mine->explosionData)
        mine->explosionData->attacker = LastOwner;
    if (auto* projectile = spawned->GetComponentInChildren<Projectile>()) {
        projectile->SetOwner(LastOwner);
        projectile->TreatedAsNonProjectileForChallenge = true;
    }
    if (auto* object = spawned->GetComponentInChildren<SpawnObjectItem>()) object->SpawningPlayer = LastOwner;
}
