#pragma once
#include "engine/Core.h"

class OrvikBehaviour;

// Places of what is shown by sprites.
namespace OrvikUtility {
// Of its sprite, or where it stands without one.
Vector2 CenterOf(const OrvikBehaviour* behaviour);
// By their centres. Exclusions count only while there are fewer of them than sources. The limit is compared with the
// squared distance. Null when none is left.
template <class T>
T* GetClosestToPosition(const std::vector<Ref<T>>& sources, Vector2 pos,
                        const std::type_identity_t<std::function<bool(T*)>>& isValid = {}, float maxDistance = -1,
                        std::type_identity_t<std::span<T* const>> excluded = {}) {
    if (excluded.size() >= sources.size()) excluded = {};
    T* closest = nullptr;
    float closestDistance = INFINITY;
    for (T* source : sources) {
        if (!source || std::ranges::find(excluded, source) != excluded.end()) continue;
        if (isValid && !isValid(source)) continue;
        float distance = (CenterOf(source) - pos).SqrMagnitude();
        if (distance >= closestDistance || (maxDistance > 0 && distance > maxDistance)) continue;
        closest = source;
        closestDistance = distance;
    }
    return closest;
}
}  // namespace OrvikUtility
