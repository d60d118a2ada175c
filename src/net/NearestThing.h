#pragma once
#include "engine/scene/Scene.h"
#include "player/PlayerController.h"

// What a player uses isn't named to the other peer: it is found again by its kind and place, for both peers have built
// the same floor.

// The nearest one that the player could reach from where he stands. There it was used from that distance; here he may
// stand a little farther off.
template <class T>
T* NearestWithin(const PlayerController* player, float distance) {
    T* nearest = nullptr;
    float least = distance + 1;
    for (T* thing : FindAll<T>(true)) {
        const float its = thing->GetDistanceToPoint(player->CenterPosition()), reach = thing->GetOverrideMaxDistance();
        if ((reach > 0 && its >= reach) || its >= least) continue;
        least = its;
        nearest = thing;
    }
    return nearest;
}
