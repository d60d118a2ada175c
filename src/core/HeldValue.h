#pragma once
#include <utility>
#include <vector>

#include "engine/core/Object.h"

// What several may want to be otherwise at once. Of those who hold it and still exist, the last one has his way, and
// when he lets go, the one before him.
template <class T>
class HeldValue {
public:
    void Hold(const Object* holder, T value) {
        LetGo(holder);
        m_held.emplace_back(holder, std::move(value));
    }
    void LetGo(const Object* holder) {
        std::erase_if(m_held, [=](const auto& held) { return !held.first || held.first.Identity() == holder; });
    }
    T Or(T usual) const {
        for (auto held = m_held.rbegin(); held != m_held.rend(); ++held)
            if (held->first) return held->second;
        return usual;
    }

private:
    std::vector<std::pair<Ref<const Object>, T>> m_held;
};
