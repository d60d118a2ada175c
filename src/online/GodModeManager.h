#pragma once
#include "engine/Core.h"

class GMPanelWidget;

// What testers may switch on.
class GodModeManager : public Component {
public:
    static inline bool GOD_MODE_ON = false;      // players can't be hurt
    static inline bool GOD_MODE_AddAtk = false;  // and kill at once

    Ref<::GMPanelWidget> GMPanelWidget;

    static GodModeManager* Instance() { return _instance; }

    // Gives money and shows the map when it is switched on, and the next of all guns and items when it is switched off.
    void OnGodModToggleChange(bool isOn);
    void OnClick();
    void WhenCreated() override { _instance = this; }

    // The switches count with the player's next stats.
    static void RecalculateStats();

private:
    static inline Ref<GodModeManager> _instance;
    int m_CurGunId = 0;  // the last one that was given
};
