/*
 * Declares the handlers that the menu's buttons call and the state behind them. The handlers for
 * new games end in NewGameInternal or DoQuickStart, and the panel of controls lives from
 * ShowControlsPanel to HideControlsPanel.
 */
#pragma once
#include "engine/Core.h"

class Image;
class TempControlsController;
class qvButton;
class qvControl;
class qvMouseEventArgs;
class qvSprite;

// The classic main menu, which starts runs without the hub.
class MainMenuController : public Component {
public:
    Ref<qvButton> NewGameButton;
    Ref<qvButton> CoopGameButton;
    Ref<qvButton> ControlsButton;
    // May be null, unlike the other buttons; it is hidden at the start.
    Ref<qvButton> PlayVideoButton;
    Ref<qvButton> QuitGameButton;
    Ref<qvSprite> TEMP_ControlsPrefab;  // templates of pictures that show the controls
    Ref<qvSprite> TEMP_ControlsSonyPrefab;
    Ref<Image> FadeImage;

    void OnNewGameSelected(qvControl* control, qvMouseEventArgs* args);
    void OnStageModeSelected(qvControl* control, qvMouseEventArgs* args);
    void OnStageModeBackupSelected(qvControl* control, qvMouseEventArgs* args) { OnStageModeSelected(control, args); }
    // Takes the quick start and leaves the game type as it is, whereas OnStageModeSelected sets
    // the type for two players.
    void OnNewCoopGameSelected(qvControl* control, qvMouseEventArgs* args) { DoQuickStart(); }
    void ShowControlsPanel(qvControl* control, qvMouseEventArgs* args);
    void HideControlsPanel();
    void Quit(qvControl* control, qvMouseEventArgs* args);

    void WhenStarted() override;
    void EachFrame() override;

private:
    void NewGameInternal();
    void DoQuickStart();
    Routine LerpFadeAlpha(float startAlpha, float targetAlpha, float duration);

    // The copy on screen, null while none is open.
    Ref<GameObject> m_extantControlsPanel;
    Ref<TempControlsController> m_controlsPanelController;
};
