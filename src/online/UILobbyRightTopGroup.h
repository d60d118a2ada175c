#pragma once
#include "app/UIElementBase.h"

// The buttons over the hub: to the friends, to the settings of the online room, and back to the choice of a mode.
class UILobbyRightTopGroup : public UIElementBase {
public:
    void OnOpen() override;
    // After the language has changed.
    void RefreshText();
};
