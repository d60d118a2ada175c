#pragma once
#include "items/loot/WeightedGameObject.h"

// Objects of which one is drawn, some more often than others: above all the items of loot tables. Draws come from
// Random, or with useSeedRandom from the stream that peers share. Null when nothing is left to draw.
struct WeightedGameObjectCollection {
    // Another weight for an object in this draw.
    using WeightModifier = std::function<float(GameObject* object, float weight)>;

    std::vector<WeightedGameObject> elements;

    void Add(WeightedGameObject w) { elements.push_back(std::move(w)); }
    // Of those whose prerequisites hold.
    float GetTotalWeight() const;

    GameObject* SelectByWeight();
    GameObject* SelectByWeight(int& outIndex, bool useSeedRandom = false);
    GameObject* SelectByWeightWithoutDuplicates(const std::vector<Ref<GameObject>>& extant, bool useSeedRandom = false);
    // Also leaves out items that are locked, special, or were met lately.
    GameObject* SelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                           const WeightModifier& weightModifier = {},
                                                           bool useSeedRandom = false);
    // Draws from items met lately too when there are fewer than minElements others.
    GameObject* SubshopStyleSelectByWeightWithoutDuplicatesFullPrereqs(const std::vector<Ref<GameObject>>& extant,
                                                                       const WeightModifier& weightModifier,
                                                                       int minElements, bool useSeedRandom = false);
};
