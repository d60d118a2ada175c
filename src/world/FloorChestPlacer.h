#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

class Chest;
enum class PickupObjectItemQuality : int;

// Stands where a room gets a chest, and goes when it has one.
class FloorChestPlacer : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    bool OverrideItemQuality = false;  // by this one, in place of a draw
    PickupObjectItemQuality ItemQuality{};
    float OverrideMimicChance = -1;
    bool CenterChestInRegion = false;
    int xPixelOffset = 0;
    int yPixelOffset = 0;
    bool OverrideLockChance = false;
    float LockChance = 0.5f;  // that it isn't locked
    bool ForceUnlockedIfWooden = false;
    bool UseOverrideChest = false;
    DungeonPrerequisite OverrideChestPrereq;
    Ref<Chest> OverrideChestPrefab;

    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    Chest* PlaceChest(RoomHandler* room) const;
    void Center(Chest* chest) const;
    void LockOrNot(Chest* chest) const;
};
