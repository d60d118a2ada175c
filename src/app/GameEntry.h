#pragma once
#include "engine/Core.h"

class GameEntry : public Component {
public:
    static bool IsMultiplayerMode();
};
