#pragma once
#include "engine/Core.h"

class spkSprite;

// Dancers, who run at the first shot.
class NightclubCrowdController : public Component {
public:
    std::vector<Ref<Transform>> Dancers;
    std::vector<Ref<spkSprite>> DanceFloors;

    Event<void()> OnPanic;
};
