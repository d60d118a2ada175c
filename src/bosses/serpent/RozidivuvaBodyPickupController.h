#pragma once
#include "core/OrvikBehaviour.h"

class AIActorBuffEffect;

// A small creature that the snake eats to grow.
class RozidivuvaBodyPickupController : public OrvikBehaviour {
public:
    Ref<Transform> center;
    Ref<AIActorBuffEffect> buffEffect;  // for who eats it

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;
};
