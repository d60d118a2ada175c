#pragma once
#include "app/UIElementBase.h"

// For which age the game is. Calls back when it is touched.
class UILoginMenuCNCADPAPanel : public UIElementBase {
public:
    static constexpr const char* CLOSE_CADPA_EVENT = "CLOSE_CADPA_EVENT";

    void OnStart() override;
    void WhenEnabled() override;

private:
    void HandleClick() { ExecuteCallback(CLOSE_CADPA_EVENT); }
};
