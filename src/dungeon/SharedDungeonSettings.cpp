/*
 * Turns an amount of money into coin templates, and draws whether something becomes a mimic or a
 * pot yields a fairy. Both mimic questions run through DrawMimic with their own prerequisites and
 * chances, while the fairy has a plain draw. The methods change no settings, but they use up
 * numbers from Random.
 */
#include "dungeon/SharedDungeonSettings.h"

#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/passive/MimicItems.h"
#include "items/pickups/CurrencyPickup.h"
#include "player/PlayerStats.h"

CLASS(SharedDungeonSettings, Component, currencyDropSettings, ChestsForBosses, MimicPrerequisites, MimicChance,
      MimicChancePerCurseLevel, PedestalMimicPrerequisites, PedestalMimicChance, PedestalMimicChancePerCurseLevel,
      PotFairyPrerequisites, PotFairyGuid, PotFairyChance, DefaultProceduralIdea, DefaultExplosionData,
      DefaultSmallExplosionData, DefaultFreezeExplosionEffect, DefaultFreezeGoop, DefaultFireGoop, DefaultPoisonGoop,
      additionalCheeseDustup, additionalWebDustup, additionalTableDustup, DefaultPermanentCharmEffect);

// --- Coins ---

static int ValueOf(const GameObject* coin) {
    // A missing template or one without a CurrencyPickup is worth 0, which keeps it out of the
    // drop.
    const auto* pickup = coin ? coin->GetComponent<CurrencyPickup>() : nullptr;
    return pickup ? pickup->currencyValue : 0;
}

std::vector<GameObject*> SharedDungeonSettings::GetCurrencyToDrop(int amountToDrop, bool isMetaCurrency,
                                                                  bool randomAmounts) const {
    constexpr float kGoldChance = 0.05f, kSilverChance = 0.25f;
    int amount = amountToDrop;
    if (isMetaCurrency) {
        GameObject* coin = currencyDropSettings.metaCoinPrefab();
        // Meta coins count one each, whatever their pickup says; a negative amount or a missing
        // template gives an empty list.
        return std::vector<GameObject*>(coin ? std::max(amount, 0) : 0, coin);
    }
    GameObject* gold = currencyDropSettings.goldCoinPrefab();
    GameObject* silver = currencyDropSettings.silverCoinPrefab();
    GameObject* bronze = currencyDropSettings.bronzeCoinPrefab();
    // Captures amount by reference, so it tests against what is left at that moment. Asking for a
    // value above 0 also makes each round lower the amount, so the loop ends.
    auto fits = [&amount](const GameObject* coin) { return ValueOf(coin) > 0 && amount >= ValueOf(coin); };
    std::vector<GameObject*> coins;
    while (amount >= 1) {
        // Takes the largest coin that fits. If the coins were worth 50, 5 and 1, an amount of 57
        // would give one gold, one silver and two bronze.
        GameObject* coin = fits(gold) ? gold : fits(silver) ? silver : bronze;
        if (randomAmounts && coin != bronze) {
            float draw = Random::Value();
            // Where gold fits, a draw below 0.05 keeps it, one from there to below 0.25 gives
            // silver if that fits, and the rest give bronze. Where silver is the largest that
            // fits, it stays for draws below 0.25.
            if (coin == silver || draw >= kGoldChance) coin = draw < kSilverChance && fits(silver) ? silver : bronze;
        }
        // Without a usable bronze coin the list can come to less than was asked for.
        if (!fits(coin)) break;
        coins.push_back(coin);
        amount -= ValueOf(coin);
    }
    return coins;
}

// --- Chests and pots that are something else ---

static bool DrawMimic(const char* kind, const std::vector<DungeonPrerequisite>& prerequisites, float overrideChance,
                      float chance, float chancePerCurse) {
    // Far above a draw between 0 and 1, so adding it makes the usual chance a certainty.
    constexpr float kSurely = 10;
    // Comes before the override, so even an override of 1 fails when a prerequisite does, and no
    // random number is used up.
    if (!DungeonPrerequisite::CheckConditionsFulfilled(prerequisites)) return false;
    // An override, 0 included, replaces the whole sum: neither curse nor the necklace counts then.
    if (overrideChance >= 0) {
        chance = overrideChance;
    } else {
        chance += chancePerCurse * PlayerStats::GetTotalCurse();
        if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<MimicToothNecklaceItem>)) chance += kSurely;
    }
    float draw = Random::Value();
    Log::Message("{0} {1}|{2}", kind, draw, chance);
    return draw <= chance;
}

bool SharedDungeonSettings::RandomShouldBecomeMimic(float overrideChance) const {
    return DrawMimic("mimic", MimicPrerequisites, overrideChance, MimicChance, MimicChancePerCurseLevel);
}

bool SharedDungeonSettings::RandomShouldBecomePedestalMimic(float overrideChance) const {
    return DrawMimic("pedestal mimic", PedestalMimicPrerequisites, overrideChance, PedestalMimicChance,
                     PedestalMimicChancePerCurseLevel);
}

bool SharedDungeonSettings::RandomShouldSpawnPotFairy() const {
    // Prerequisites go first, so nothing is drawn when they fail; curse and necklace have no say
    // here.
    return DungeonPrerequisite::CheckConditionsFulfilled(PotFairyPrerequisites) && Random::Value() <= PotFairyChance;
}
