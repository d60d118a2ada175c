#pragma once
#include "engine/Core.h"

class AIActor;
class PickupObject;

// What an enemy bears hidden, for whoever beats him: a cell's key, say, or what a chest held that was a mimic. Who
// takes his place takes it over.
class HiddenItems {
public:
    void TakeFrom(AIActor& bearer);
    void GiveTo(AIActor& bearer) const;
    // Where nobody is left who could bear them.
    void LayDown(Vector3 place) const;
    // Who needn't be beaten bears nothing, nor who would leave nothing.
    static bool CanBear(const AIActor* enemy);

private:
    std::vector<Ref<PickupObject>> m_simple, m_safe;  // as he would drop them
};
