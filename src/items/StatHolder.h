#pragma once
#include "engine/Core.h"

class PlayerItem;
class StatModifier;

// On an active item: stats that it changes while it is held, or only while it is active.
class StatHolder : public Component {
public:
    bool RequiresPlayerItemActive = false;
    std::vector<Ref<StatModifier>> modifiers;

    void WhenStarted() override;

private:
    void HandleActivationStatusChanged(PlayerItem* item);
};
