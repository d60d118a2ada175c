/*
 * Declares synergies as data: an entry lists gun and item ids, and answers separately whether the
 * players own what it asks for and whether a fitting gun is in hand.
 */
#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "items/synergies/AdvancedSynergyEntry.h"

class PlayerController;
class StatModifier;
enum class CustomSynergyType : int;

// A synergy in the older format.
class SynergyEntry : public Object {
public:
    using SynergyActivation = SynergyEntrySynergyActivation;

    std::string NameKey;
    SynergyActivation ActivationStatus = SynergyActivation::ACTIVE;
    std::vector<int> gunIDs;
    std::vector<int> itemIDs;
    bool GunsOR = false;
    bool ItemsOR = false;
    // An entry without guns is active whatever this says.
    bool ActiveWhenGunUnequipped = false;
    bool SuppressVFX = false;
    // Read only with ItemsOR: how many listed items are needed beyond the first, so 0 asks for
    // one.
    int ExtraItemsOrForTovins = 0;
    std::vector<Ref<StatModifier>> statModifiers;
    std::vector<CustomSynergyType> bonusSynergies;

    bool SynergyIsAvailable(PlayerController* p, PlayerController* p2) const;
    bool SynergyIsActive(PlayerController* p, PlayerController* p2) const;
};

// Players get their synergies from the AdvancedSynergyDatabase now.
class SynergyDatabase : public Asset {
public:
    // What shows a synergy has this colour.
    static constexpr Color SynergyBlue{0.59607846f, 0.98039216f, 1};

    std::vector<Ref<SynergyEntry>> synergies;

    void RebuildSynergies(PlayerController* p, const std::vector<int>& previouslyActiveSynergies);
};
