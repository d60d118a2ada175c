#pragma once
#include "engine/Core.h"
#include "player/GodMode.h"

class GMPanelWidget;

// The testers' switches.
class GodModeManager : public Component, public GodMode {
public:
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
