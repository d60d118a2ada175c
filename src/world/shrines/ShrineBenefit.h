#pragma once
#include "engine/Core.h"

class Gun;
class PlayerController;
class StatModifier;

ENUM(ShrineBenefitBenefitType, MONEY = 0, HEALTH = 1, ARMOR = 2, BLANK = 3, KEY = 4, AMMO_PERCENTAGE = 5, STATS = 6,
     CLEANSE_CURSE = 7, SPAWN_CHEST = 8, SPECIFIC_ITEM = 9, COMPANION = 10, BLOODTHIRST = 11);

// What a shrine gives.
struct ShrineBenefit {
    using BenefitType = ShrineBenefitBenefitType;

    BenefitType benefitType = BenefitType::MONEY;
    float amount = 0;               // of ammo the share of a full gun
    bool appliesToAllGuns = false;  // the ammo, instead of the one in hand
    std::vector<Ref<StatModifier>> statMods;
    std::string rngString;  // its name among the items' texts, where dice choose it
    float rngWeight = 1;
    int targetItemID = 0;
    int TurkeyCompanionForCompanionShrine = 0;  // the second companion of an account
    bool IsRNGChest = false;

    // He would have more than before.
    bool IsOfUse(const PlayerController& player) const;
    // The unhurt get a blank instead of healing.
    bool HasSubstitute() const { return benefitType == BenefitType::HEALTH; }
    void ApplyBenefit(PlayerController* interactor) const;

    // A share of a full gun, at least one round. The sound comes from the source.
    static void GiveAmmo(Gun& gun, float share, GameObject* source);
    // The player keeps copies, so that a shrine can give them again.
    static void GiveStats(PlayerController& player, const std::vector<Ref<StatModifier>>& modifiers);

private:
    void Refill(PlayerController& player) const;
    void SpawnChest(PlayerController& player) const;
    void GiveCompanion(PlayerController& player) const;
};
