#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

class EncounterTrackable;
class FullOptionsMenuController;
class qvButton;
class qvControl;
class qvMouseEventArgs;
class qvPanel;
class qvScrollPanel;
class qvTextureSprite;

// The menu of a paused game.
class PauseMenuController : public Component {
public:
    // From top to bottom, as the focus goes.
    std::vector<Ref<qvButton>> allBtn;
    Ref<qvButton> ReturnToGameButton;
    Ref<qvButton> WikiButton;
    Ref<qvButton> BestiaryButton;
    Ref<qvButton> QuitGameButton;
    Ref<qvButton> SettingButton;
    Ref<qvButton> OptionsButton;
    Ref<qvButton> QuickRestartButton;
    Ref<qvButton> VideoButton;
    Ref<qvButton> AudioButton;
    Ref<qvButton> LanguageButton;
    Ref<qvButton> ExitToMainMenuButton;
    Ref<qvButton> GameShowButton;
    Ref<qvButton> ExitToModeSelectButton;
    Ref<qvTextureSprite> PauseBGSprite;
    Ref<qvPanel> metaCurrencyPanel;
    Ref<FullOptionsMenuController> OptionsMenu;
    // How menus grow and shrink.
    AnimationCurve ShwoopInCurve;
    AnimationCurve ShwoopOutCurve;
    float DelayQVAnimatorsTime = 0.3f;

    // What other pages put here; it goes when the menu is back at its first page.
    std::vector<Ref<GameObject>> AdditionalMenuElementsToClear;

    void ShowOpen();
    void ShwoopClosed();
    // Back to the first page.
    void RevertToBaseState();
    void ToggleVisibility(bool value);
    void ForceMaterialVisibility();
    void ForceMaterialInvisibility();

    void SetDefaultFocus();
    // The first one that has the focus; it goes to the default one when none has.
    qvButton* GetCurrentFocus();
    void FocusUp();
    void FocusDown();

    void DoShowBestiary(qvControl* control = nullptr, qvMouseEventArgs* mouseEvent = nullptr);
    void DoShowBestiaryToTarget(EncounterTrackable* target);
    // The options' page of controls.
    void ControlBtn_OnClick();

    void MoveMetaCurrencyPanel();
    // In the hub only.
    void ForceRevealMetaCurrencyPanel();
    void ForceHideMetaCurrencyPanel();
    void ToggleExitCoopButtonOnCoopChange();

    void WhenStarted() override;
    void EachFrame() override;

private:
    void DoReturnToGame(qvControl* control = nullptr, qvMouseEventArgs* mouseEvent = nullptr);
    void DoExitToMainMenu(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoQuitGameEntirely(qvControl* control, qvMouseEventArgs* mouseEvent);
    Routine AskToExit();
    Routine AskToQuit();
    Routine HandleShwoop(bool isOpening);
    void ShowAgain(qvButton* focus);
    void FocusNext(int step);

    Ref<qvScrollPanel> m_panel;
    Ref<RunningRoutine> m_shwoop;
    bool m_justOpened = false;
};
