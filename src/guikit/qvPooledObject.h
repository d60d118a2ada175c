#pragma once
#include "engine/Core.h"

class qvPoolManagerObjectPool;

// On each copy of a pool: tells its other components when it is taken and given back.
class qvPooledObject : public Component {
public:
    Event<void(GameObject* instance)> Spawned, Despawned;

    qvPoolManagerObjectPool* Pool = nullptr;  // which holds it

    void Despawn();
    void OnSpawned();
    void OnDespawned();
};
