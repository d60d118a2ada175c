#pragma once
#include "core/IntVector2.h"
#include "items/PickupObject.h"

class Chest;

// A chest that waits for the next floor.
struct CachedChestData {
    PickupObjectItemQuality chestQuality = PickupObjectItemQuality::D;
    bool m_glitch = false;
    bool m_rainbow = false;
    bool m_synergy = false;
    bool m_isLocked = false;
    bool m_isLockBroken = false;
    std::optional<bool> m_isForGuns;  // or else for items; older ones don't say
    std::vector<int> m_forcedContent;

    explicit CachedChestData(const Chest* chest);
    // The other way of Serialize; what can't be read stays as it is.
    explicit CachedChestData(const std::string& data) { Deserialize(data); }
    std::string Serialize() const;
    void Deserialize(const std::string& data);

    void Upgrade();
    Chest* SpawnChest(IntVector2 cell) const;
};
