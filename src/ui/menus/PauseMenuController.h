#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

class EncounterTrackable;
class FullOptionsMenuController;
class RunningRoutine;
class qvButton;
class qvControl;
class qvLabel;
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
    Ref<qvButton> PartWaysButton;  // in a run for two on one device
    Ref<qvButton> GameShowButton;
    Ref<qvButton> ExitToModeSelectButton;
    Ref<qvLabel> Title;
    Ref<qvControl> Frame;                // around the upper buttons
    Ref<qvTextureSprite> PauseBGSprite;  // in a control of its own; the sprites below it move
    Ref<qvPanel> metaCurrencyPanel;
    Ref<qvLabel> NoticeLabel;  // why the game has paused by itself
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
    // The background as a whole, or none of it.
    void ForceMaterialVisibility() { SetReveal(1); }
    void ForceMaterialInvisibility() { SetReveal(0); }

    // Below the menu, until it closes. An empty text takes it back.
    void ShowNotice(const std::string& text);

    void SetDefaultFocus();
    // The first one that has the focus; it goes to the default one when none has.
    qvButton* GetCurrentFocus();
    void FocusUp();
    void FocusDown();

    void DoShowBestiary(qvControl* control = nullptr, qvMouseEventArgs* mouseEvent = nullptr);
    void DoShowBestiaryToTarget(EncounterTrackable* target);
    // The options' page of controls.
    void ControlBtn_OnClick();
    void ShowOptions();

    void MoveMetaCurrencyPanel();
    // In the hub only.
    void ForceRevealMetaCurrencyPanel();
    void ForceHideMetaCurrencyPanel();
    void ToggleExitCoopButtonOnCoopChange();

    void WhenStarted() override;
    void EachFrame() override;

private:
    void GiveWayToBook();
    void GiveWayToOptions();
    // --- Buttons ---

    void ListenToButtons();
    void ChooseButtons();
    void ShowExits();
    void OfferParting();
    void MakeRoomForParting();
    void ShowSettings();
    void DoReturnToGame(qvControl* control = nullptr, qvMouseEventArgs* mouseEvent = nullptr);
    void WikiBtn_OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoShowSetting(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoShowOptions(qvControl* control, qvMouseEventArgs* mouseEvent) { ShowOptions(); }
    void VideoBtn_OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);
    void AudioBtn_OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoShowGameShow(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoShowLanguage(qvControl* control, qvMouseEventArgs* mouseEvent);
    void ExitToModeSelectBtn(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoExitToMainMenu(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoPartWays(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DoQuitGameEntirely(qvControl* control, qvMouseEventArgs* mouseEvent);
    void ShowTab(qvScrollPanel* tab);
    void AskBefore(const char* questionKey, std::function<void()> leave, qvButton* asking, const char* more = "");
    void WaitForAnswer(std::function<void()> leave, qvButton* asking);
    void LeaveRun();

    // --- Coming and going ---

    void TellOfFight();
    Routine HandleShwoop(bool isOpening, float speed);
    Routine HandleBlockReveal(bool isOpening, float speed);
    Routine DelayTriggerAnimators(float speed);
    void ShowControlsOfBoxing();
    void ShowDecorations(bool isShown);
    void SetReveal(float percent);
    void HandleVisibility(qvControl* control, bool isVisible);
    void MoveButtonsForFrench(bool isFrench);

    Ref<qvScrollPanel> m_panel;
    Ref<RunningRoutine> m_shwoop, m_blockReveal, m_delayedAnimators;
    const char* m_fight = nullptr;  // of which its line tells
    bool m_justOpened = false;      // the key that opened it doesn't close it
    bool m_buttonsOffsetForDoubleHeight = false;
};
