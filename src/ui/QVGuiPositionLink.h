#pragma once
#include "engine/Core.h"

class TouchButtonControl;

ENUM(QVGuiPositionLinkType, WeaponBox = 0, ItemBox = 1);

// Keeps the HUD's gun or item box where its touch button is.
class QVGuiPositionLink : public Component {
public:
    using Type = QVGuiPositionLinkType;

    Type linkGUIType = Type::WeaponBox;
    Ref<TouchButtonControl> thisButton;

    static void SyncAllPositions();
    void OnChanged();
};
