/*
 * Turns a marker in a room into a chest and then removes the marker. ConfigureOnPlacement drives
 * it all: PlaceChest picks the source of the chest, then Center and LockOrNot adjust what came
 * back, and the marker destroys itself whether or not there was a chest.
 */
#include "world/FloorChestPlacer.h"

#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

CLASS(FloorChestPlacer, DungeonPlaceableBehaviour, OverrideItemQuality, ItemQuality, OverrideMimicChance,
      CenterChestInRegion, xPixelOffset, yPixelOffset, OverrideLockChance, LockChance, ForceUnlockedIfWooden,
      UseOverrideChest, OverrideChestPrereq, OverrideChestPrefab);

// Destroy comes last because the steps before it still read this placer's transform and settings.
// Without a chest they are skipped, and Center also needs the chest to have a body to measure.
void FloorChestPlacer::ConfigureOnPlacement(RoomHandler* room) {
    if (Chest* chest = PlaceChest(room)) {
        if (CenterChestInRegion && chest->specRigidbody()) Center(chest);
        if (OverrideLockChance) LockOrNot(chest);
    }
    gameObject()->Destroy();
}

// The override chest takes the world cell, the reward manager a cell counted from the room's
// corner: cell (45, 32) in a room based at (40, 30) becomes (5, 2). An override whose condition
// fails falls through to the reward manager.
Chest* FloorChestPlacer::PlaceChest(RoomHandler* room) const {
    IntVector2 cell = IntXY(transform()->Position(), VectorConversions::Round);
    if (UseOverrideChest && OverrideChestPrereq.CheckConditionsFulfilled()) {
        Chest* chest = Chest::Spawn(OverrideChestPrefab, cell);
        PlacedThing::Name(chest ? chest->gameObject() : nullptr, room);
        return chest;
    }
    // A resumed run knows what was taken.
    return GameManager::Instance()->RewardManager()->GenerationSpawnRewardChestAt(
        cell - room->area->basePosition, room, OverrideItemQuality ? std::optional(ItemQuality) : std::nullopt,
        OverrideMimicChance);
}

void FloorChestPlacer::Center(Chest* chest) const {
    // Pixel offsets count 16 to a unit. At (10, 20) with offset (8, 0) and a size of 3 by 2, the
    // target is (10 + 0.5 + 1.5, 20 + 0 + 1) = (12, 21).
    Vector2 target = XY(transform()->Position()) + Vector2(xPixelOffset, yPixelOffset) / 16 +
                     Vector2(placeableWidth, placeableHeight) / 2;
    // The body's center seldom lies on the transform's position, so the gap between them is taken
    // off the target.
    Vector2 offset = chest->specRigidbody()->UnitCenter() - XY(chest->transform()->Position());
    chest->transform()->SetPosition(ToVector3ZisY(OrvikUtility::QuantizeVector(target - offset)));
    // The body has to be set up again after the transform was moved directly.
    chest->specRigidbody()->Reinitialize();
}

void FloorChestPlacer::LockOrNot(Chest* chest) const {
    // A chest counts as wooden when its D_Chance is exactly 1.
    bool isWooden = chest->lootTable.D_Chance == 1;
    // A higher LockChance means fewer locks: at 0.3 about three chests in ten are unlocked. A
    // wooden one can skip the draw's verdict.
    if (Random::Value() < LockChance || (ForceUnlockedIfWooden && isWooden))
        chest->ForceUnlock();
    else
        chest->IsLocked = true;
}
