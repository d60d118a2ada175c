#pragma once
#include "engine/scene/Component.h"

class PlayerController;

// What an item throws, and what knows then whose it is.
class ThrownItem : public Component {
public:
    Ref<PlayerController> thrower;
};
