#pragma once
#include "core/TimeInvariantBehaviour.h"

class qvButton;
class qvControl;
class qvMouseEventArgs;
class qvPanel;
class spkSprite;

// Asks after a death whether to begin again, between two who enjoy it.
class GameOverPanelController : public TimeInvariantBehaviour {
public:
    Ref<qvButton> QuickRestartButton;
    Ref<qvButton> MainMenuButton;
    Ref<spkSprite> deathGuyLeft;
    Ref<spkSprite> deathGuyRight;

    // On the HUD.
    static void Open();

    // The caller shows the panel itself.
    void Activate();
    void Deactivate();

    void WhenStarted() override;
    void InvariantUpdate(float realDeltaTime) override;

private:
    void DoMainMenu(qvControl* control, qvMouseEventArgs* args);
    void DoQuickRestart(qvControl* control, qvMouseEventArgs* args);
    // False while the panel is hidden.
    bool Leave();
    void UpdateDeathGuys();

    Ref<qvPanel> m_panel;
};
