#pragma once
#include "items/PickupObject.h"

class GenericLootTable;
class RandomGenerator;
class RewardManager;

// Draws one item of a quality from a table. Whoever asks gives each item that comes into question its weight.
class ItemChoice {
public:
    using ItemQuality = PickupObjectItemQuality;

    // Puts the item among the candidates for the quality, or leaves it out.
    using Judge = std::function<void(PickupObject* item, float weight, ItemQuality quality)>;

    // Tries lower and lower qualities until there is an item. Null when there is none at all. The draw gives 0 to 1.
    GameObject* Choose(GenericLootTable* table, ItemQuality quality, const Judge& judge,
                       const std::function<float()>& draw, bool isBaseShop = false);
    void Add(PickupObject* item, float weight) { m_candidates.push_back({item, weight}); }
    // To be drawn only when there is nothing else.
    void AddFallback(PickupObject* item, float weight) { m_fallbacks.push_back({item, weight}); }

    // 0 to 1; without a generator from Random.
    static float DrawFrom(RandomGenerator* random);
    // 0 to 1; in a seeded run the same for both players, as long as both draw.
    static float DrawForRun();

    // --- What most judges ask ---

    // May be had at any of the middle qualities, whatever its own is.
    static bool IsHeartTier(const PickupObject* item);
    static bool FitsAsHeartTier(const PickupObject* item, ItemQuality quality);
    static bool IsSpiceForUser(const PickupObject* item, const PlayerController* player);
    static bool IsRodIza(const PickupObject* item);
    // Not made for two players.
    static bool IsBannedFromSession(const PickupObject* item);
    // One that a player begins with.
    static bool IsStarterGun(const PickupObject* item);

    static float ClassFactor(const PickupObject* item, const PlayerController* player);
    static float HeartTierFactor(const PickupObject* item, const RewardManager& rewards);
    // Met lately, or on sale on this floor.
    static bool IsFamiliar(const PickupObject* item, bool ignoresEncounters = false);
    // More for what the encyclopedia has announced, until it is found.
    static float NoveltyFactor(const PickupObject* item);

private:
    struct Candidate {
        PickupObject* item;
        float weight;
    };
    static GameObject* Draw(const std::vector<Candidate>& candidates, const std::function<float()>& draw);

    std::vector<Candidate> m_candidates;
    std::vector<Candidate> m_fallbacks;
};
