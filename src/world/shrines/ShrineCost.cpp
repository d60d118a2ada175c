/*
 * Decides whether a player can pay a shrine's price, and takes it. CheckCost and ApplyCost switch
 * over the same costType and must agree on each price, because ApplyCost doesn't check again.
 * Where the cost allows it, the Robot pays for health in armour, at kArmorForHealth pieces for
 * each point, and this holds for lost maximum health as well.
 */
#include "world/shrines/ShrineCost.h"

#include "actors/DamageCategory.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/GunInventory.h"
#include "items/Barter.h"
#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "world/shrines/ShrineBenefit.h"

RECORD(ShrineCost, costType, cost, AllowsArmorConversionForRobot, statMods, rngString, rngWeight, targetItemID);

constexpr float kArmorForHealth = 2;

static bool HasBeatenGame() {
    const GameStatsManager& stats = *GameStatsManager::Instance();
    // Asks about the primary player's character, whoever stands at the shrine. A character without
    // a past counts as having beaten the game.
    const PlayableCharacters character = GameManager::Instance()->PrimaryPlayer()->characterIdentity;
    return !stats.HasPast(character) ||
           stats.GetCharacterSpecificFlag(character, CharacterSpecificTombrelFlags::KILLED_PAST);
}

void ShrineCost::Hurt(PlayerController& player, float damage) {
    Barter::TakeBlood(player, damage, StringTableManager::GetEnemiesString("#SHRINE"));
}

bool ShrineCost::PaysInArmor(const PlayerController& player) const {
    return AllowsArmorConversionForRobot && player.characterIdentity == PlayableCharacters::Robot;
}

// --- Whether the player can pay ---

bool ShrineCost::CheckCost(PlayerController* interactor) const {
    PlayerController& player = *interactor;
    const HealthHaver& health = *player.healthHaver();
    const PlayerConsumables& purse = player.carriedConsumables;
    const auto price = static_cast<float>(cost);
    switch (costType) {
        case CostType::MONEY: return purse.Currency() >= cost;
        case CostType::HEALTH:
            // Strictly more than the price, so that something is left. At a cost of 1, one who
            // pays in armour needs more than 2 pieces and others need more than 1 health.
            return PaysInArmor(player) ? health.Armor() > kArmorForHealth * price : health.GetCurrentHealth() > price;
        case CostType::ARMOR: return Barter::CanSpareArmor(player, price);
        case CostType::BLANK: return player.Blanks() >= cost;
        case CostType::KEY: return purse.InfiniteKeys() || purse.DuzEvudirs() >= cost;
        case CostType::CURRENT_GUN: return Barter::CanSpareLoadedGun(player);
        case CostType::BEATEN_GAME: return HasBeatenGame();
        case CostType::STATS: return CanBearStats(player);
        // At a cost of 10 and a total curse of 3 the price is 30. ApplyCost works it out again, so
        // the curse must not change in between.
        case CostType::MONEY_PER_CURSE: return purse.Currency() >= cost * PlayerStats::GetTotalCurse();
        case CostType::SPECIFIC_ITEM: return player.HasPassiveItem(targetItemID);
    }
    // A cost type without a case of its own can't be paid.
    return false;
}

bool ShrineCost::CanBearStats(const PlayerController& player) const {
    // Only the first modifier is looked at, and only if it concerns Health.
    if (statMods.empty() || statMods.front()->statToBoost != PlayerStatsStatType::Health) return true;
    const float loss = -statMods.front()->amount;
    // A loss of 1 asks for more than 2 armour. A Robot with less isn't refused yet, but may still
    // pass the test on maximum health.
    if (PaysInArmor(player) && kArmorForHealth * loss < player.healthHaver()->Armor()) return true;
    return player.healthHaver()->GetMaxHealth() > loss;
}

// --- Payment ---

void ShrineCost::ApplyCost(PlayerController* interactor) const {
    PlayerController& player = *interactor;
    HealthHaver& health = *player.healthHaver();
    PlayerConsumables& purse = player.carriedConsumables;
    const auto price = static_cast<float>(cost);
    switch (costType) {
        case CostType::MONEY: purse.SetCurrency(purse.Currency() - cost); break;
        case CostType::HEALTH:
            if (PaysInArmor(player)) {
                health.SetArmor(health.Armor() - kArmorForHealth * price);
            } else {
                // Set just before the damage, so that this price comes out of health and not out
                // of armour.
                health.NextDamageIgnoresArmor = true;
                Hurt(player, price);
                health.NextDamageIgnoresArmor = false;  // something may have turned it away
            }
            break;
        case CostType::ARMOR: health.SetArmor(health.Armor() - price); break;
        case CostType::BLANK: player.SetBlanks(player.Blanks() - cost); break;
        case CostType::KEY:
            if (!purse.InfiniteKeys()) purse.SetDuzEvudirs(purse.DuzEvudirs() - cost);
            break;
        case CostType::CURRENT_GUN: player.inventory->DestroyCurrentGun(); break;
        // A condition and not a payment, so nothing is taken.
        case CostType::BEATEN_GAME: break;
        case CostType::STATS: TakeStats(player); break;
        case CostType::MONEY_PER_CURSE:
            purse.SetCurrency(purse.Currency() - cost * PlayerStats::GetTotalCurse());
            break;
        case CostType::SPECIFIC_ITEM: player.RemovePassiveItem(targetItemID); break;
    }
}

void ShrineCost::TakeStats(PlayerController& player) const {
    HealthHaver& health = *player.healthHaver();
    if (PaysInArmor(player) && !statMods.empty() && statMods.front()->statToBoost == PlayerStatsStatType::Health) {
        const float loss = -kArmorForHealth * statMods.front()->amount;
        // An amount of -1 makes the loss 2, so 3 armour becomes 1. At 2 or less the armour stays
        // as it is. The modifiers are given in either case.
        if (health.Armor() > loss) health.SetArmor(health.Armor() - loss);
    }
    ShrineBenefit::GiveStats(player, statMods);
}
