/*
 * Lets a crate fall in a straight line and decides on landing what comes out. Trigger draws the
 * loot and marks the landing spot, EachFrame moves the crate until its height reaches zero, and
 * Land hands over to OpenUp, which explodes, releases an enemy or spawns the loot. Each of these
 * outcomes starts a coroutine that ends in Disappear, where the room forgets the crate and the
 * last animation plays before the object is destroyed.
 */
#include "items/loot/EmergencyCrateController.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/shots/ExplosionData.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/AmmoPickup.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"

CLASS(EmergencyCrateController, OrvikBehaviour, driftAnimationName, driftSucksAnimationName, landedAnimationName,
      landedSucksAnimationName, chuteLandedAnimationName, crateDisappearAnimationName,
      shittyCrateDisappearAnimationName, chuteAnimator, landingTargetSprite, usesLootData, lootData, gunTable,
      ChanceToSpawnEnemy, EnemyPlaceable, ChanceToExplode, ExplosionData);

// --- Falling ---

void EmergencyCrateController::Trigger(Vector3 startingVelocity, Vector3 startingPosition, RoomHandler* room,
                                       bool crateSucks) {
    m_parentRoom = room;
    m_currentPosition = startingPosition;
    m_currentVelocity = startingVelocity;
    m_hasBeenTriggered = true;
    m_crateSucks = crateSucks;
    spriteAnimator()->Play(crateSucks ? driftSucksAnimationName : driftAnimationName);
    SetLayerRecursively(gameObject(), Layers::Unoccluded);
    Place();
    // Drawn before the fall, so that m_owed can hold the item meanwhile; a draw that gives nothing
    // leaves it unset.
    m_loot = DrawLoot();
    if (m_loot) m_owed.emplace(std::vector<Ref<PickupObject>>{m_loot->GetComponent<PickupObject>()});

    // The z velocity must be negative, as the time comes from dividing by it. From height 10 at -5
    // the fall takes 2 seconds, so with 3 along x the target lies 6 further on, at height 0.
    float fallTime = startingPosition.z / -startingVelocity.z;
    m_landingTarget = SpawnManager::SpawnVFX(landingTargetSprite, startingPosition + startingVelocity * fallTime);
    if (m_landingTarget) m_landingTarget->GetComponentInChildren<spkBaseSprite>()->UpdateZDepth();
}

void EmergencyCrateController::EachFrame() {
    if (!m_hasBeenTriggered) return;
    m_currentPosition += m_currentVelocity * OrvikTime::DeltaTime();
    bool hasLanded = m_currentPosition.z <= 0;
    // A long frame can carry the crate below the floor, so it is put back before it is placed.
    if (hasLanded) m_currentPosition.z = 0;
    Place();
    if (hasLanded) Land();
}

void EmergencyCrateController::Place() {
    // The height changes only the z of the transform: at y 8 and height 3 it is 5, while x and y
    // stay those on the floor.
    float height = m_currentPosition.z;
    transform()->SetPosition(
        OrvikUtility::QuantizeVector({m_currentPosition.x, m_currentPosition.y, m_currentPosition.y - height}));
    sprite()->HeightOffGround = height;
    sprite()->UpdateZDepth();
}

void EmergencyCrateController::ClearLandingTarget() {
    if (m_landingTarget) SpawnManager::Despawn(m_landingTarget);
    // Land and Disappear both come here, so the second call must find nothing left to despawn.
    m_landingTarget = nullptr;
}

void EmergencyCrateController::Land() {
    m_hasBeenTriggered = false;
    sprite()->gameObject()->SetLayer(Layers::FG_Critical);
    sprite()->renderer()->sortingLayer = SortingLayer::Background;
    sprite()->SetIsPerpendicular(false);
    sprite()->HeightOffGround = m_currentPosition.z = -1;
    sprite()->UpdateZDepth();
    spriteAnimator()->Play(m_crateSucks ? landedSucksAnimationName : landedAnimationName);
    if (chuteAnimator) chuteAnimator->PlayAndDestroyObject(chuteLandedAnimationName);
    ClearLandingTarget();
    OpenUp();
}

// --- What is in it ---

void EmergencyCrateController::OpenUp() {
    // The hold ends before the draws, even when an explosion or an enemy then takes the place of
    // the loot.
    m_owed.reset();
    if (Random::Value() < ChanceToExplode) return Explode();
    // Drawn only when nothing exploded: with both chances at 0.5, half of the crates explode, a
    // quarter hold an enemy and a quarter loot.
    if (Random::Value() < ChanceToSpawnEnemy) {
        const DungeonPlaceableVariant* variant = EnemyPlaceable->SelectFromTiersFull();
        return ReleaseEnemy(variant ? variant->GetOrLoadPlaceableObject() : nullptr);
    }
    StartRoutine(DestroyCrateWhenPickedUp(m_loot ? SpawnLoot(m_loot) : nullptr));
}

void EmergencyCrateController::Explode() {
    Exploder::Explode(sprite()->WorldCenter(), ExplosionData, {}, nullptr, true);
    StartRoutine(DestroyCrateDelayed());
}

void EmergencyCrateController::ReleaseEnemy(GameObject* enemy) {
    IntVector2 cell = ToIntVector2(sprite()->WorldCenter(), VectorConversions::Round);
    if (enemy) AIActor::Spawn(enemy->GetComponent<AIActor>(), cell, GetAbsoluteRoom(cell.ToVector2()), true);
    StartRoutine(DestroyCrateDelayed());
}

GameObject* EmergencyCrateController::DrawLoot() {
    if (!usesLootData) return gunTable->SelectByWeight();
    std::vector<Ref<PickupObject>> items = lootData.GetItemsForPlayer(LeadingPlayer());
    // Only the first item is used, however many the data gives.
    return items.empty() ? nullptr : items.front()->gameObject();
}

// The result is what DestroyCrateWhenPickedUp watches, so it has to be the object lying in the
// world and not the loot passed in.
GameObject* EmergencyCrateController::SpawnLoot(GameObject* loot) {
    Vector2 center = sprite()->WorldCenter();
    if (!loot->GetComponent<Gun>()) {
        DebrisObject* debris = LootEngine::SpawnItem(loot, center + Vector2(-0.5f, 0.5f), {}, 0, false);
        return debris ? debris->gameObject() : nullptr;
    }
    auto* gun = GameObject::Instantiate(loot)->GetComponent<Gun>();
    gun->GetSprite()->PlaceAtPositionByAnchor(center + Vector2(0, 0.5f), spkBaseSprite::Anchor::MiddleCenter);
    gun->DropGun(0.5f);
    return gun->gameObject();
}

// --- Its end ---

static bool IsStillThere(const GameObject* loot) {
    if (!loot) return false;
    // Ammo has to be asked before the last line: SpawnLoot returns it with a DebrisObject too, so
    // that test would otherwise decide for it.
    if (const auto* ammo = loot->GetComponent<AmmoPickup>()) return !ammo->PickedUp();
    if (const auto* gun = loot->GetComponent<Gun>()) return gun->IsInWorld();
    return loot->GetComponent<DebrisObject>() != nullptr;
}

// With no loot the loop ends at once and the crate disappears; otherwise up to a quarter of a
// second can pass after the pickup.
Routine EmergencyCrateController::DestroyCrateWhenPickedUp(Ref<GameObject> loot) {
    while (IsStillThere(loot)) co_await Seconds(0.25f);
    Disappear();
}

Routine EmergencyCrateController::DestroyCrateDelayed() {
    co_await Seconds(1.5f);
    Disappear();
}

void EmergencyCrateController::Disappear() {
    ClearLandingTarget();
    // The room may point to another crate by now, and that one must stay registered.
    if (m_parentRoom && m_parentRoom->ExtantEmergencyCrate == gameObject())
        m_parentRoom->ExtantEmergencyCrate = nullptr;
    spriteAnimator()->PlayAndDestroyObject(m_crateSucks ? shittyCrateDisappearAnimationName
                                                        : crateDisappearAnimationName);
}
