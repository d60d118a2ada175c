#pragma once
#include "items/PassiveItem.h"

// Changes stats while its holder is alone.
class CoopPassiveItem : public PassiveItem {
public:
    std::vector<Ref<StatModifier>> modifiers;
};
