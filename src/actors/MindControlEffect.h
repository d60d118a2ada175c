#pragma once
#include "core/OrvikBehaviour.h"

class PlayerController;

// On an enemy: lets a player steer it, with a cable between them. Set the owner right after adding it.
class MindControlEffect : public OrvikBehaviour {
public:
    Ref<PlayerController> owner;

    void WhenStarted() override;
    void EachFrame() override;
};
