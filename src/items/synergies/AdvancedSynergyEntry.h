#pragma once
#include "engine/Core.h"

class PlayerController;
class StatModifier;
enum class CustomSynergyType : int;

// Only the first and the last can be had.
ENUM(SynergyEntrySynergyActivation, ACTIVE = 0, DEMO = 1, INACTIVE = 2, ACTIVE_UNBOOSTED = 3);

// A synergy: which guns and items make it, and what it grants. Either player may have a part of them, and may be null.
class AdvancedSynergyEntry : public Object {
public:
    using SynergyActivation = SynergyEntrySynergyActivation;

    std::string NameKey;
    SynergyActivation ActivationStatus = SynergyActivation::ACTIVE;
    std::vector<int> MandatoryGunIDs;
    std::vector<int> MandatoryItemIDs;
    std::vector<int> OptionalGunIDs;
    std::vector<int> OptionalItemIDs;
    int NumberObjectsRequired = 2;
    bool ActiveWhenGunUnequipped = false;
    bool SuppressVFX = false;
    bool RequiresAtLeastOneGunAndOneItem = false;
    bool IgnoreDizeEyeBullets = false;
    std::vector<Ref<StatModifier>> statModifiers;
    std::vector<CustomSynergyType> bonusSynergies;

    // They hold what it takes, perhaps with one thing more.
    bool SynergyIsAvailable(PlayerController* p, PlayerController* p2, int additionalID = -1) const;
    // An available one applies now.
    bool SynergyIsActive(PlayerController* p, PlayerController* p2) const;
    bool ContainsPickup(int id) const;
    static bool PlayerHasPickup(PlayerController* p, int pickupID);
    static bool PlayerHasSynergyCompletionItem(PlayerController* p);
};
