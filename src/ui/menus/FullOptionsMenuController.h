#pragma once
#include "engine/Core.h"

class GameOptions;
class KeyboardBindingMenuOption;
class OrvikOptionsMenuItem;
class PreOptionsMenuController;
class RunningRoutine;
class TombrelActions;
class qvButton;
class qvControl;
class qvDropdown;
class qvFocusEventArgs;
class qvLabel;
class qvMouseEventArgs;
class qvPanel;
class qvScrollPanel;
enum class StringTableManagerTombrelSupportedLanguages : int;
enum class TombrelActionsTombrelActionType : int;
struct BindingSource;

// The options. Their rows change them at once; the menu keeps a copy and brings it back when the player doesn't want to
// keep the changes. How it closes stands in FullOptionsMenuController_Closing.cpp, the page of the bindings in
// FullOptionsMenuController_Bindings.cpp.
class FullOptionsMenuController : public Component {
public:
    using TombrelActionType = TombrelActionsTombrelActionType;

    Ref<qvButton> PrimaryCancelButton;
    Ref<qvButton> PrimaryResetDefaultsButton;
    Ref<qvButton> PrimaryConfirmButton;
    // One of them is visible.
    Ref<qvScrollPanel> TabAudio;
    Ref<qvScrollPanel> TabVideo;
    Ref<qvScrollPanel> TabGameplay;
    Ref<qvScrollPanel> TabControls;
    Ref<qvScrollPanel> TabKeyboardBindings;
    Ref<qvScrollPanel> TabCredits;
    Ref<qvScrollPanel> TabHowToPlay;
    Ref<qvLabel> title;
    Ref<qvPanel> ModalKeyBindingDialog;  // waits for a key
    Ref<qvButton> ModalKeyBindingDialogCloseButton;
    Ref<PreOptionsMenuController> PreOptionsMenu;

    // Whose bindings are edited.
    static inline int CurrentBindingPlayerTargetIndex = 0;

    qvPanel* MainPanel() const { return m_panel; }
    bool IsVisible() const;
    // Of an option. To leave means to close that alone.
    bool HasOpenList() const { return m_openList || OpenList(); }
    void SetIsVisible(bool value);
    void CloneOptions();
    void ToggleToPanel(qvScrollPanel* targetPanel, bool doFocus = false);
    void ToggleToCredits();
    void ToggleToHowToPlay();
    // Null when there is none.
    qvScrollPanel* PageNamed(std::string_view name) const;

    void RegisterItem(OrvikOptionsMenuItem* item);
    void ReinitializeFromOptions();

    // --- Leaving ---

    // Back by one page; changes stay.
    void UpAllLevels();
    void ResetToDefaultsWithPrompt();
    void ResetToDefaults();
    // Asks only when something was changed.
    void CloseAndMaybeApplyChangesWithPrompt();
    void CloseAndRevertChangesWithPrompt();
    void CloseAndApplyChangesWithPrompt();
    void CloseAndApplyChanges();
    void CloseAndRevertChanges();

    // --- Bindings ---

    void ToggleToKeyboardBindingsPanel(bool isController);
    void ReinitializeKeyboardBindings();
    // Whether a key may do something else as well.
    static bool ActionIsMultibindable(TombrelActionType actionType);
    // On a pad, a press and a hold of one button are two things. A key has one job, but for those of the menus.
    static bool MayShare(TombrelActionType actionType, const BindingSource& binding);
    // From all actions that don't share.
    // Gives the lines that had it.
    std::vector<KeyboardBindingMenuOption*> ClearBindingFromAllControls(int playerId, const BindingSource& binding);
    // Waits for a key, shows it for a moment, and goes.
    void DoModalKeyBindingDialog(const std::string& controlName);
    // With what this changes for others, it stays until it is read.
    void ToggleKeyBindingDialogState(const BindingSource& binding, const std::string& consequence);
    void ClearModalKeyBindingDialog(qvControl* control = nullptr, qvMouseEventArgs* mouseEvent = nullptr);

    void WhenCreated() override;
    void WhenStarted() override { StartRoutine(SetUp()); }
    void EachFrame() override;

private:
    Routine SetUp();
    std::vector<qvScrollPanel*> Pages() const;
    static void LinkRows(const qvScrollPanel* tab);
    void ShowOptionsMenu();
    void EnableHierarchy();
    void MakeRoomToGrow();
    void SpreadRows(float wanted) const;
    void DisableHierarchy();
    Vector2 ScreenSize() const;
    Routine HandleShwoop(bool isOpening);
    void ShowTab(const qvScrollPanel* tab);
    void ShowText(qvScrollPanel* tab);
    void ShowTitle(const qvScrollPanel* tab);
    void LinkBottomRow(const qvScrollPanel* tab);
    std::array<qvButton*, 3> BottomButtons() const;
    qvControl* LastBottomButton() const;
    void BottomOptionFocused(qvControl* control, qvFocusEventArgs* args);
    void HandleLanguageSpecificModifications();

    // Of an option; null when none is open.
    qvDropdown* OpenList() const;
    void LeaveList(qvDropdown* list);

    void HandleCancel(qvControl*, qvMouseEventArgs*) { CloseAndRevertChangesWithPrompt(); }
    void HandleReset(qvControl*, qvMouseEventArgs*) { ResetToDefaultsWithPrompt(); }
    void HandleConfirm(qvControl*, qvMouseEventArgs*) { CloseAndApplyChanges(); }
    void Ask(const char* questionKey, bool focusYes, std::function<void()> yes, std::function<void()> no);
    void ReturnFromQuestion();

    void FullyReinitializeKeyboardBindings();
    void InitializeKeyboardBindingsPanel();
    KeyboardBindingMenuOption* AddKeyboardBindingLine(TombrelActionType actionType, const char* captionKey,
                                                      bool isNonBindable);
    void SwitchBindingsMenuMode(bool isController);
    OrvikOptionsMenuItem* PresetRow() const;
    void LinkLastLine(qvControl* below);
    Routine CloseKeyBindingDialogAfter(float seconds);

    Ref<qvPanel> m_panel;
    Ref<RunningRoutine> m_shwoop;
    bool m_isOpen = false;  // false as soon as it begins to close
    Ref<GameOptions> m_cloneOptions;
    std::vector<Ref<OrvikOptionsMenuItem>> m_menuItems;
    Ref<qvControl> m_cachedFocusedControl;  // before a question
    Ref<qvControl> m_lastSelectedBottomRowControl;
    Ref<qvDropdown> m_openList;  // in the last frame
    Vector2 m_cachedResolution;  // when the menu was last switched off
    Vector2 m_designedSize;
    float m_justResetToDefaultsWithPrompt = 0;
    std::optional<Vector2> m_confirmPosition, m_cancelPosition;  // as authored
    StringTableManagerTombrelSupportedLanguages m_cachedLanguage{};

    std::vector<Ref<KeyboardBindingMenuOption>> m_keyboardBindingLines;  // the template first
    bool m_finishedInitialization = false;
    bool m_firstTimeBindingsInitialization = true;
};
