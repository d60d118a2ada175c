#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/Object.h"

// What several multiply at once: each holds a factor of its own, for as long as it exists or until it lets go.
class HeldFactor {
public:
    void Hold(const Object* holder, float factor) {
        LetGo(holder);
        m_held.emplace_back(holder, factor);
    }
    void LetGo(const Object* holder) {
        std::erase_if(m_held, [=](const auto& held) { return !held.first || held.first.Identity() == holder; });
    }
    float Value() const {
        float product = 1;
        for (const auto& [holder, factor] : m_held)
            if (holder) product *= factor;
        return product;
    }

private:
    std::vector<std::pair<Ref<const Object>, float>> m_held;
};
