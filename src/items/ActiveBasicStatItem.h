#pragma once
#include "items/PlayerItem.h"

// Changes stats for some seconds.
class ActiveBasicStatItem : public PlayerItem {
public:
    float duration = 5;
    std::vector<Ref<StatModifier>> modifiers;
};
