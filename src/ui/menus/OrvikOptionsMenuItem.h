#pragma once
#include "engine/Core.h"
#include "engine/math/Color.h"

class GameOptions;
class InputDevice;
class OrvikInput;
class qvButton;
class qvCheckbox;
class qvControl;
class qvDropdown;
class qvFocusEventArgs;
class qvKeyEventArgs;
class qvLabel;
class qvListbox;
class qvMouseEventArgs;
class qvProgressBar;
enum class GameOptionsPreferredScalingMode : int;
enum class GameOptionsQuickstartCharacter : int;
enum class OrvikOptionsMenuItemOrvikOptionsOptionType : int;
struct Resolution;

ENUM(OrvikOptionsMenuItemOrvikOptionsMenuItemType, LeftRightArrow = 0, LeftRightArrowInfo = 1, Fillbar = 2,
     Checkbox = 3, Button = 4);

// A row of the options menu, which edits one option: at once, in the options that hold. This class is the row as
// players see and use it; what the options are stands in OrvikOptionsMenuItem_Options.cpp and OptionTables.cpp, the
// screen's in OrvikOptionsMenuItem_Display.cpp and the save slots in OrvikOptionsMenuItem_SaveSlots.cpp.
class OrvikOptionsMenuItem : public Component {
public:
    using OrvikOptionsMenuItemType = OrvikOptionsMenuItemOrvikOptionsMenuItemType;
    using OrvikOptionsOptionType = OrvikOptionsMenuItemOrvikOptionsOptionType;

    OrvikOptionsOptionType optionType{};
    OrvikOptionsMenuItemType itemType = OrvikOptionsMenuItemType::LeftRightArrow;
    Ref<qvLabel> labelControl;
    Ref<qvLabel> selectedLabelControl;
    Ref<qvLabel> infoControl;
    Ref<qvProgressBar> fillbarControl;
    Ref<qvButton> buttonControl;
    Ref<qvCheckbox> checkbox;
    Ref<qvControl> checkboxChecked;
    Ref<qvControl> checkboxUnchecked;
    Ref<qvDropdown> list;                   // shows the value in place of the label, and all others when it is pressed
    std::vector<std::string> labelOptions;  // what the arrows choose from
    std::vector<std::string> infoOptions;
    Ref<qvControl> up, down, left, right;  // where the keys lead; left and right are also the arrows
    bool selectOnAction = false;

    // Before the keys lead to another control.
    Event<void(qvControl* control)> OnNewControlSelected;
    bool IsFouce = false;  // it has the focus
    qvControl* Self() const { return m_self; }
    int SelectedIndex() const { return m_selectedIndex; }

    // Shows what the options say.
    void InitializeFromOptions();
    // One value on, round and round.
    void LeftArrow() { Step(-1); }
    void RightArrow() { Step(1); }
    // One step of the bar.
    void FillBarContorlSub() { StepShownValue(-1); }
    void FillBarControlAdd() { StepShownValue(1); }
    void ToggleCheckBox();
    void DoSelectedAction();
    void ForceRefreshDisplayLabel();
    // Greyed out for now.
    void BlockShow(bool isBlocked);

    void OnKeyDown(qvControl* sender, qvKeyEventArgs* args);
    void OnKeyUp(qvControl* sender, qvKeyEventArgs* args);

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override { StartRoutine(SetUp()); }
    void EachFrame() override { FollowDisplay(); }
    void EachFrameLate() override { m_changedThisFrame = false; }
    void WhenDestroyed() override;

private:
    // --- The row ---

    Routine SetUp();
    void ListenToControls();
    void ListenToDevices(bool listens);
    void Paint(Color32 color);
    bool IsArrowRow() const;
    bool IsControlPort() const;
    void Step(int step);
    void HandleValueChanged();
    void SoundChange();
    void UpdateSelectedLabelText();
    void SpreadArrows();
    void RepositionCheckboxControl();
    void ConvertPivots();
    // Takes it out of the chain that the keys follow.
    void Unlink(bool isGone);
    void ToggleAbledness(bool value);
    void DelControl();
    bool DisablePlatformSpecificOptions();
    // The player whose bindings count; in the main menu, that of nobody.
    static OrvikInput* GetBestInputInstance(int playerId);

    float FillbarDelta() const;
    void ShowFillbar();
    // To the nearest step.
    void TakeFillbarValue(float value);
    void StepShownValue(int step);

    void HandleVisibility(qvControl* control, bool isVisible);
    void HandleCaption(qvControl* control, const std::string& text) { RepositionCheckboxControl(); }
    void HandleLanguage(qvControl* control) { RepositionCheckboxControl(); }
    void HandleScroll(qvControl* control, Vector2 position);
    void HandleDevices(InputDevice* device) { InitializeFromOptions(); }
    void DoFocus(qvControl* control, qvFocusEventArgs* args);
    void LostFocus(qvControl* control, qvFocusEventArgs* args);
    void HandleFillbarClick(qvControl* control, qvMouseEventArgs* args);
    bool IsFingerPassing(const qvMouseEventArgs* args);
    void ToggleCheckbox(qvControl* control = nullptr, qvMouseEventArgs* args = nullptr);
    void OnButtonClicked(qvControl* control, qvMouseEventArgs* args) { DoSelectedAction(); }
    void DecrementArrow(qvControl* control, qvMouseEventArgs* args);
    void IncrementArrow(qvControl* control, qvMouseEventArgs* args);
    void ArrowHoverGrow(qvControl* control, qvMouseEventArgs* args);
    void ArrowReturnScale(qvControl* control, qvMouseEventArgs* args);
    Routine HandleArrowBounce(Ref<qvControl> arrow);

    // --- The list that opens ---

    void ShowInList();
    void ChooseFromList(qvControl* dropdown, int index);
    void TakeChoiceFromList(qvDropdown* dropdown, qvListbox* popup, bool& overridden) { DoSelectedAction(); }
    void PassFocusOn(qvControl* control, qvFocusEventArgs* args);

    // --- The options ---

    void DetermineAvailableOptions();
    void ListQuickstartCharacters();
    void ListDevices();
    void UpdateLabelOptions();
    void HandleLeftRightArrowValueChanged();
    void HandleCheckboxValueChanged();
    void HandleFillbarValueChanged();
    void ReadChoice(GameOptions& options);

    // --- The screen ---

    void InitializeVisualPreset();
    void ListScalingModes();
    void TakeScalingMode();
    int GetScalingIndex(GameOptionsPreferredScalingMode mode) const;
    void RelocalizeOptions();
    void FollowDisplay();
    void FollowScalingMode();
    static std::vector<Resolution> GetAvailableResolutions();
    void ListResolutions();
    void DoChangeResolution();
    void HandleResolutionChanged(qvControl* control, Vector3 before, Vector3 after);
    void UpdateInfoControl();
    void UpdateInfoControlHeight();

    // --- The save slots ---

    void AskToChangeSaveSlot();
    void KeepSaveSlot();
    void AskToResetSaveSlot();
    void AskAgainToResetSaveSlot();
    void ReturnFromQuestion();

    Ref<qvControl> m_self;
    int m_selectedIndex = 0;  // of labelOptions; 1 for a box that is checked
    float m_actualFillbarValue = 0;
    int m_listedMode = -1;  // the full screen or the window, for which sizes are offered
    bool m_isLocalized = false;
    bool m_changedThisFrame = false;
    bool m_ignoreLeftRightUntilReleased = false;
    std::optional<float> m_cachedLeftArrowX, m_cachedRightArrowX;  // where they were authored
    std::vector<GameOptionsPreferredScalingMode> m_scalingModes;
    std::vector<GameOptionsQuickstartCharacter> m_quickStartCharacters;
    // Negative until they are measured.
    float m_panelStartHeight = -1;
    float m_additionalStartHeight = -1;
    bool m_infoControlHeightModified = false;
    bool m_isAskingAboutSlot = false;
    Vector2 m_barTouch;        // where a finger went down on the bar
    bool m_isSliding = false;  // it moves along it
};
