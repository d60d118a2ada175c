#pragma once
#include "engine/Core.h"

class PlayerController;
class StatModifier;

ENUM(ShrineCostCostType, MONEY = 0, HEALTH = 1, ARMOR = 2, BLANK = 3, KEY = 4, CURRENT_GUN = 5, BEATEN_GAME = 6,
     STATS = 7, MONEY_PER_CURSE = 8, SPECIFIC_ITEM = 9);

// What a shrine takes.
struct ShrineCost {
    using CostType = ShrineCostCostType;

    CostType costType = CostType::MONEY;
    int cost = 0;
    bool AllowsArmorConversionForRobot = false;  // two pieces of armour for each heart
    std::vector<Ref<StatModifier>> statMods;     // the first one decides who can bear them
    std::string rngString;                       // its name among the items' texts, where dice choose it
    float rngWeight = 1;
    int targetItemID = 0;

    bool CheckCost(PlayerController* interactor) const;
    // Without asking whether the player can pay.
    void ApplyCost(PlayerController* interactor) const;

    // The shrine is what kills.
    static void Hurt(PlayerController& player, float damage);

private:
    bool PaysInArmor(const PlayerController& player) const;
    bool CanBearStats(const PlayerController& player) const;
    void TakeStats(PlayerController& player) const;
};
