#pragma once
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"

// What a player uses isn't named to the other peer: it is found again by its kind and place, for both peers have built
// the same floor.

// The nearest one that the player could reach from where he stands.
template <class T, class Condition>
T* NearestInReach(const PlayerController* player, Condition isWanted) {
    T* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (T* thing : FindAll<T>(true)) {
        if (!isWanted(*thing)) continue;
        const float distance = thing->GetDistanceToPoint(player->CenterPosition());
        const float reach = thing->GetOverrideMaxDistance();
        if ((reach > 0 && distance >= reach) || distance >= least) continue;
        least = distance;
        nearest = thing;
    }
    return nearest;
}

// There it was used from that distance; here the player may stand a little farther off.
template <class T>
T* NearestWithin(const PlayerController* player, float distance) {
    T* thing = NearestInReach<T>(player, [](const T&) { return true; });
    return thing && thing->GetDistanceToPoint(player->CenterPosition()) <= distance + 1 ? thing : nullptr;
}
