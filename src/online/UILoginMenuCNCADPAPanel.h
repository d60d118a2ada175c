#pragma once
#include "app/UIElementBase.h"
#include "engine/widgets/PointerEvents.h"

// For which age the game is. Calls back when it is touched.
class UILoginMenuCNCADPAPanel : public UIElementBase, public IPointerClick {
public:
    static constexpr const char* CLOSE_CADPA_EVENT = "CLOSE_CADPA_EVENT";

    void OnPointerClick(const PointerEvent& event) override { ExecuteCallback(CLOSE_CADPA_EVENT); }
};
