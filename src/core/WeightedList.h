#pragma once
#include <vector>

#include "engine/math/Random.h"

// The first item at which the running total of the weights exceeds draw times their sum, by its index; -1 when none
// does, as for a draw of 1 or when all weights are 0.
template <class Items>
int FindByWeight(const Items& items, float draw) {
    float sum = 0, total = 0;
    for (const auto& item : items) sum += item.weight;
    for (size_t i = 0; i < items.size(); ++i) {
        total += items[i].weight;
        if (sum * draw < total) return static_cast<int>(i);
    }
    return -1;
}

template <class T>
struct WeightedItem {
    T value;
    float weight = 0;
};

// Values of which some are drawn more often than others.
template <class T>
struct WeightedList {
    std::vector<WeightedItem<T>> elements;

    void Add(T item, float weight) { elements.push_back({std::move(item), weight}); }

    // Draws one number from Random, but for an empty list, which gives T().
    T SelectByWeight() const {
        if (elements.empty()) return T();
        int index = FindByWeight(elements, Random::Value());
        return index >= 0 ? elements[index].value : elements.back().value;
    }
};
