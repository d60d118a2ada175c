#pragma once
#include "engine/Core.h"

// Marks a key bullet: the door or chest that it hits opens.
class DuzEvudir : public Component {
public:
};
