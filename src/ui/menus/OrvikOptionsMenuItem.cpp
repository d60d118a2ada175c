/*
 * Runs one row of the options menu, which is a bar, a box, a button or a choice between two
 * arrows, depending on itemType. WhenCreated hooks up the events, and SetUp waits a frame before
 * it reads the options and registers the row with the menu. Clicks, touches, keys and the
 * drop-down list change m_selectedIndex or m_actualFillbarValue, and the handler for the row's
 * type then passes the value on. The links up, down, left and right lead the focus to neighbours,
 * except that left and right change the value in bars and arrow rows. A row that is disabled or
 * removed takes itself out of the chain through Unlink.
 */
#include "ui/menus/OrvikOptionsMenuItem.h"

#include <sstream>

#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/input/InputManager.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "engine/widgets/PointerEvents.h"
#include "guikit/qvButton.h"
#include "guikit/qvCheckbox.h"
#include "guikit/qvDropdown.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvProgressBar.h"
#include "guikit/qvScrollPanel.h"
#include "input/CtrlwiseInputAdapter.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/SaveManager.h"
#include "text/StringTableManager.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"

CLASS(OrvikOptionsMenuItem, Component, optionType, itemType, labelControl, selectedLabelControl, infoControl,
      fillbarControl, buttonControl, checkbox, checkboxChecked, checkboxUnchecked, list, labelOptions, infoOptions, up,
      down, left, right, selectOnAction);
METHODS(OrvikOptionsMenuItem, OnKeyDown, OnKeyUp);

static constexpr Color32 kUnselected = Color(0.78f, 0.76f, 0.84f), kSelected = Color(0.965f, 0.69f, 0.243f);
static constexpr Color32 kDisabled = Color(0.45f, 0.44f, 0.5f);
static constexpr Vector2 kArrowScale(3, 3);  // easy to hit with a thumb

// False while there is no GameManager, so such a row counts as being outside the hub.
static bool IsHub() {
    return GameManager::HasInstance() &&
           GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER;
}

// --- Life ---

void OrvikOptionsMenuItem::WhenCreated() {
    // Comes first, as everything below, and Unlink's callers too, work on m_self.
    m_self = GetComponent<qvControl>();
    m_isLocalized = m_self->IsLocalized();
    m_self->IsVisibleChanged.Add<&OrvikOptionsMenuItem::HandleVisibility>(this);
    m_self->SetCanFocus(true);
    m_self->GotFocus.Add<&OrvikOptionsMenuItem::DoFocus>(this);
    m_self->LostFocus.Add<&OrvikOptionsMenuItem::LostFocus>(this);

    using enum OrvikOptionsOptionType;
    // Save slots can be changed only in the hub. This can't be undone for the row, since its
    // neighbours are linked past it.
    if ((optionType == SAVE_SLOT || optionType == RESET_SAVE_SLOT) && !IsHub()) ToggleAbledness(false);
    // A leading # marks the key of a text; the first label decides for the whole row.
    if (!labelOptions.empty() && labelOptions[0].starts_with('#') && selectedLabelControl) {
        selectedLabelControl->SetIsLocalized(true);
        selectedLabelControl->Localize();
    }
    RelocalizeOptions();
    if (IsControlPort()) ListenToDevices(true);
    if (optionType == VISUAL_PRESET || optionType == RESOLUTION || optionType == SCALING_MODE)
        m_self->ResolutionChangedPostLayout.Add<&OrvikOptionsMenuItem::HandleResolutionChanged>(this);
    ListenToControls();
    Paint(kUnselected);
}

void OrvikOptionsMenuItem::ListenToControls() {
    if (fillbarControl) {
        // All four events share a handler, so that a press sets the bar, a drag keeps setting it,
        // and a finger's lifting can still be recognised as a tap.
        fillbarControl->Click.Add<&OrvikOptionsMenuItem::HandleFillbarClick>(this);
        fillbarControl->MouseDown.Add<&OrvikOptionsMenuItem::HandleFillbarClick>(this);
        fillbarControl->MouseMove.Add<&OrvikOptionsMenuItem::HandleFillbarClick>(this);
        fillbarControl->MouseUp.Add<&OrvikOptionsMenuItem::HandleFillbarClick>(this);
    }
    if (itemType == OrvikOptionsMenuItemType::Checkbox) {
        // One click may arrive from both the row and the mark, which is why ToggleCheckbox accepts
        // only one change per frame.
        m_self->Click.Add<&OrvikOptionsMenuItem::ToggleCheckbox>(this);
        checkboxUnchecked->Click.Add<&OrvikOptionsMenuItem::ToggleCheckbox>(this);
        checkboxChecked->SetIsInteractive(false);
        checkboxUnchecked->SetIsInteractive(false);
        if (labelControl) {
            labelControl->TextChanged.Add<&OrvikOptionsMenuItem::HandleCaption>(this);
            labelControl->LanguageChanged.Add<&OrvikOptionsMenuItem::HandleLanguage>(this);
        }
    }
    if (buttonControl) buttonControl->Click.Add<&OrvikOptionsMenuItem::OnButtonClicked>(this);
    // What follows is for arrow rows only; handlers for other types belong above this line.
    if (!IsArrowRow()) return;
    for (qvControl* arrow : {left.Get(), right.Get()}) {
        if (!arrow) continue;
        arrow->SetHotZoneScale(kArrowScale);
        arrow->MouseEnter.Add<&OrvikOptionsMenuItem::ArrowHoverGrow>(this);
        arrow->MouseLeave.Add<&OrvikOptionsMenuItem::ArrowReturnScale>(this);
    }
    if (list) {
        list->SelectedIndexChanged.Add<&OrvikOptionsMenuItem::ChooseFromList>(this);
        list->DropdownClose.Add<&OrvikOptionsMenuItem::TakeChoiceFromList>(this);
        list->GotFocus.Add<&OrvikOptionsMenuItem::PassFocusOn>(this);
    }
    if (left) left->Click.Add<&OrvikOptionsMenuItem::DecrementArrow>(this);
    if (right) right->Click.Add<&OrvikOptionsMenuItem::IncrementArrow>(this);
}

// Ports follow the devices, and in the hub the number of players.
void OrvikOptionsMenuItem::ListenToDevices(bool listens) {
    for (auto* event : {&InputManager::OnDeviceAttached, &InputManager::OnDeviceDetached})
        listens ? event->Add<&OrvikOptionsMenuItem::HandleDevices>(this)
                : event->Remove<&OrvikOptionsMenuItem::HandleDevices>(this);
}

// Waits a frame first. If DisablePlatformSpecificOptions answers true, the row isn't filled or
// registered at all.
Routine OrvikOptionsMenuItem::SetUp() {
    co_await NextFrame();
    if (DisablePlatformSpecificOptions()) co_return;
    if (buttonControl) buttonControl->SetAutoSize(true);
    if (auto* panel = itemType == OrvikOptionsMenuItemType::Checkbox ? As<qvScrollPanel>(m_self->Parent()) : nullptr)
        panel->ScrollPositionChanged.Add<&OrvikOptionsMenuItem::HandleScroll>(this);
    Paint(kUnselected);
    InitializeFromOptions();
    if (FullOptionsMenuController* menu = MenuPages::OptionsMenu()) menu->RegisterItem(this);
    if (IsControlPort() && IsHub() && Foyer::FoyerExist())
        Foyer::Instance()->OnCoopModeChanged.Add<&OrvikOptionsMenuItem::InitializeFromOptions>(this);
    // The heights are taken before UpdateInfoControlHeight is called; -1 stands for a row without
    // an info text.
    m_panelStartHeight = m_self->Height();
    m_additionalStartHeight = infoControl ? infoControl->Height() : -1;
    UpdateInfoControlHeight();
}

void OrvikOptionsMenuItem::WhenEnabled() {
    // Checked on each enabling, since the mode may have changed while the row was off. BlockShow
    // can be undone, unlike ToggleAbledness.
    if (optionType == OrvikOptionsOptionType::BEASTMODE) BlockShow(GameNetPortal::IsMultiplayerMode());
}

void OrvikOptionsMenuItem::WhenDestroyed() {
    // InputManager's events are static and outlive the row, so its handlers have to be taken out
    // again.
    if (IsControlPort()) ListenToDevices(false);
}

bool OrvikOptionsMenuItem::IsArrowRow() const {
    return itemType == OrvikOptionsMenuItemType::LeftRightArrow ||
           itemType == OrvikOptionsMenuItemType::LeftRightArrowInfo;
}

bool OrvikOptionsMenuItem::IsControlPort() const {
    return optionType == OrvikOptionsOptionType::PLAYER_ONE_CONTROL_PORT ||
           optionType == OrvikOptionsOptionType::PLAYER_TWO_CONTROL_PORT;
}

// --- Choosing with arrows ---

void OrvikOptionsMenuItem::DecrementArrow(qvControl*, qvMouseEventArgs*) { Step(-1); }
void OrvikOptionsMenuItem::IncrementArrow(qvControl*, qvMouseEventArgs*) { Step(1); }

void OrvikOptionsMenuItem::Step(int step) {
    const int count = static_cast<int>(labelOptions.size());
    // Without labels there is nothing to choose, and the remainder below would divide by zero.
    if (count == 0) return;
    // Adding count keeps the sum from going negative when stepping left: of 4 labels, from the
    // first, (0 - 1 + 4) % 4 = 3, the last.
    m_selectedIndex = (m_selectedIndex + step + count) % count;
    HandleValueChanged();
    SoundChange();
}

// One hears how loud something is to be.
void OrvikOptionsMenuItem::SoundChange() {
    const auto eventOf = [](OrvikOptionsMenuItemType type) {
        switch (type) {
            case OrvikOptionsMenuItemType::Fillbar: return "Play_UI_menu_slide_01";
            case OrvikOptionsMenuItemType::Checkbox: return "Play_UI_menu_box_01";
            default: return "Play_UI_menu_select_01";
        }
    };
    // The row for the volume of effects plays a sample in place of the sound of its type, so the
    // new volume can be judged by ear.
    const bool isOfEffects = optionType == OrvikOptionsOptionType::SOUND_VOLUME;
    Audio::Post(isOfEffects ? "Play_UI_sound_sample_01" : eventOf(itemType), gameObject());
}

// Both kinds of arrow row fall under default; a button has no value to pass on. The layout comes
// last, as the handlers may have changed the texts.
void OrvikOptionsMenuItem::HandleValueChanged() {
    switch (itemType) {
        case OrvikOptionsMenuItemType::Fillbar: HandleFillbarValueChanged(); break;
        case OrvikOptionsMenuItemType::Checkbox: HandleCheckboxValueChanged(); break;
        case OrvikOptionsMenuItemType::Button: break;
        default: HandleLeftRightArrowValueChanged();
    }
    if (selectedLabelControl) selectedLabelControl->PerformLayout();
    if (infoControl) infoControl->PerformLayout();
}

void OrvikOptionsMenuItem::UpdateSelectedLabelText() {
    // Done before the checks below, so the list is updated even where the row has no label for the
    // choice.
    if (list) ShowInList();
    if (!selectedLabelControl || m_selectedIndex < 0 || m_selectedIndex >= static_cast<int>(labelOptions.size()))
        return;
    const std::string& text = labelOptions[m_selectedIndex];
    if (text.starts_with('%')) {
        std::istringstream words(text);
        std::string shown;
        // The label is split at white space, each word is replaced, and the results are joined
        // without spaces between them.
        for (std::string word; words >> word;) shown += StringTableManager::EvaluateReplacementToken(word);
        selectedLabelControl->ModifyLocalizedText(shown);
    } else {
        selectedLabelControl->SetText(text);
    }
    // The arrows move only when both can be seen, and after the text is set, since its width
    // decides their distance.
    if (left && right && left->IsVisible() && right->IsVisible()) SpreadArrows();
}

// They never come closer than where they were authored, and leave some room around the text.
void OrvikOptionsMenuItem::SpreadArrows() {
    constexpr float kRoom = 45, kPixel = 3;
    // Remembered once, before the arrows are first moved. Later calls would find places that are
    // already shifted, and the distance could never shrink back to the authored one.
    if (IsArrowRow() && !m_cachedLeftArrowX) {
        m_cachedLeftArrowX = left->RelativePosition().x;
        m_cachedRightArrowX = right->RelativePosition().x;
    }
    left->PerformLayout();
    right->PerformLayout();
    if (!m_cachedLeftArrowX) return;
    // With arrows authored at 100 and 200 and a text 130 wide, needed is max(100, 130 + 45) = 175
    // and span is rounded up to 177, a multiple of 3. Each arrow moves out by (177 - 100) / 2 =
    // 38.5. A later text 40 wide needs only 100, so span becomes 102 and a negative shift of 37.5
    // brings them back in.
    const float needed = std::max(*m_cachedRightArrowX - *m_cachedLeftArrowX, selectedLabelControl->Width() + kRoom);
    const float span = std::ceil(needed / kPixel) * kPixel;
    const Vector3 leftPlace = left->RelativePosition(), rightPlace = right->RelativePosition();
    const Vector3 shift((span - (rightPlace.x - leftPlace.x)) / 2, 0, 0);
    left->SetRelativePosition(leftPlace - shift);
    right->SetRelativePosition(rightPlace + shift);
}

void OrvikOptionsMenuItem::ForceRefreshDisplayLabel() {
    if (!selectedLabelControl) return;
    UpdateSelectedLabelText();
    selectedLabelControl->PerformLayout();
}

// --- The list that opens ---

void OrvikOptionsMenuItem::ShowInList() {
    if (list->Popup()) return;  // which shows the choice itself
    list->SetItems(labelOptions);
    // If this raises SelectedIndexChanged, ChooseFromList drops it, because the index equals
    // m_selectedIndex.
    list->SetSelectedIndex(m_selectedIndex);
}

// Takes a choice only while the popup is open. An index below 0 or equal to the present one is no
// change, and a change in the closed list is put back to the row's own value.
void OrvikOptionsMenuItem::ChooseFromList(qvControl*, int index) {
    if (index < 0 || index == m_selectedIndex) return;
    if (!list->Popup()) return ShowInList();  // the wheel, on its way over the page
    m_selectedIndex = index;
    HandleValueChanged();
    SoundChange();
}

// The row knows where the keys lead.
void OrvikOptionsMenuItem::PassFocusOn(qvControl*, qvFocusEventArgs*) { m_self->Focus(); }

Routine OrvikOptionsMenuItem::HandleArrowBounce(Ref<qvControl> arrow) {
    constexpr float kDuration = 0.15f, kGrowth = 0.25f;
    co_await Over(kDuration, InvariantTime, [&](float part, float elapsed) {
        // PingPong rises to 1 after half the duration and falls back to 0 at its end, so the arrow
        // is at 1.25 times its size at 0.075 seconds and normal again at 0.15.
        const float way = Mathf::Clamp01(Mathf::PingPong(elapsed / (kDuration / 2), 1));
        arrow->transform()->SetLocalScale(Vector3::One() * (1 + kGrowth * way));
    });
}

void OrvikOptionsMenuItem::ArrowHoverGrow(qvControl* control, qvMouseEventArgs*) {
    control->transform()->SetLocalScale(Vector3::One() * 1.25f);
}

void OrvikOptionsMenuItem::ArrowReturnScale(qvControl* control, qvMouseEventArgs*) {
    control->transform()->SetLocalScale(Vector3::One());
}

// --- The bar ---

float OrvikOptionsMenuItem::FillbarDelta() const {
    // Five steps for the safe area, the same 0.2 to which WriteBar rounds it, and twenty for other
    // bars.
    return optionType == OrvikOptionsOptionType::DISPLAY_SAFE_AREA ? 0.2f : 0.05f;
}

// Some of the bar and some of its ground can always be seen.
void OrvikOptionsMenuItem::ShowFillbar() { fillbarControl->SetValue(0.01f + 0.98f * m_actualFillbarValue); }

void OrvikOptionsMenuItem::TakeFillbarValue(float value) {
    constexpr float kRounding = 0.0001f;
    const float step = FillbarDelta(), former = m_actualFillbarValue;
    // Rounds to the nearest step: with a step of 0.05, 0.37 becomes 0.395, which is 7.9 steps, cut
    // to 7, so 0.35. kRounding keeps a quotient that float arithmetic leaves just below a whole
    // number from losing a step.
    m_actualFillbarValue = std::floor(Mathf::Clamp01(value + step / 2) / step + kRounding) * step;
    ShowFillbar();
    HandleFillbarValueChanged();
    // Half a step is enough to tell a real change from a rounding error; dragging within one step
    // makes no sound.
    if (std::abs(m_actualFillbarValue - former) > step / 2) SoundChange();
}

// Starts from the shown value, which is squeezed into 0.01 to 0.99; the rounding in
// TakeFillbarValue absorbs the difference. From a full bar, 0.99 - 0.05 = 0.94 ends at 0.95.
void OrvikOptionsMenuItem::StepShownValue(int step) {
    TakeFillbarValue(fillbarControl->Value() + static_cast<float>(step) * FillbarDelta());
}

// A finger may scroll the page and only begin on the bar: until it moves along it, or is lifted as a tap, it sets
// nothing.
bool OrvikOptionsMenuItem::IsFingerPassing(const qvMouseEventArgs* args) {
    const auto* finger = As<qvTouchEventArgs>(args);
    // A mouse has no passing phase, so its press sets the bar at once.
    if (!finger) return false;
    // Each new touch starts undecided, with its own starting point.
    if (finger->Touch.phase == TouchPhase::Began) {
        m_barTouch = finger->Position;
        m_isSliding = false;
    }
    const Vector2 way = finger->Position - m_barTouch;
    const bool isTap = finger->Touch.phase == TouchPhase::Ended && way.Magnitude() < PointerEvent::DragSlack();
    // Once sliding, the touch stays so until the next one begins, even if it wanders off. The way
    // across has to be more than twice the way up or down: 30 across and 10 down can be a slide,
    // 30 across and 20 down can't.
    m_isSliding |= std::abs(way.x) > PointerEvent::DragSlack() && std::abs(way.x) > 2 * std::abs(way.y);
    return !m_isSliding && !isTap;
}

void OrvikOptionsMenuItem::HandleFillbarClick(qvControl*, qvMouseEventArgs* args) {
    // The event of a passing finger is left unused, so that others can still take it to scroll the
    // page.
    if (!HasFlag(args->Buttons, qvMouseButtons::Left) || IsFingerPassing(args)) return;
    // The hit as a part of the width may fall outside 0 to 1 during a drag; TakeFillbarValue
    // clamps it.
    TakeFillbarValue(fillbarControl->GetHitPosition(args).x / fillbarControl->Width());
    args->Use();
}

// --- The box ---

void OrvikOptionsMenuItem::ToggleCheckbox(qvControl*, qvMouseEventArgs* args) {
    // Guards against the same click coming in twice, which would toggle the box back.
    // ToggleCheckBox, with a capital B, has no such guard and is what the page's list calls
    // directly.
    if (m_changedThisFrame || (args && args->Used)) return;
    m_changedThisFrame = true;
    if (args) args->Use();
    ToggleCheckBox();
}

void OrvikOptionsMenuItem::ToggleCheckBox() {
    m_selectedIndex = (m_selectedIndex + 1) % 2;
    HandleValueChanged();
    SoundChange();
}

void OrvikOptionsMenuItem::HandleScroll(qvControl*, Vector2) {
    checkboxChecked->Invalidate();
    checkboxUnchecked->Invalidate();
}

// The mark, then the caption; together they are as wide as they need to be.
void OrvikOptionsMenuItem::RepositionCheckboxControl() {
    constexpr float kGap = 21, kTop = 6;
    if (itemType != OrvikOptionsMenuItemType::Checkbox || !labelControl) return;
    // With a mark 24 wide the caption begins at 24 + 21 = 45, and a caption 100 wide makes the
    // parent 145 wide.
    const float indent = checkboxChecked->Width() + kGap;
    // Has to come before the width is read, which is then that of the text.
    labelControl->SetAutoSize(true);
    labelControl->Parent()->SetWidth(indent + labelControl->Width());
    checkboxChecked->Parent()->SetRelativePosition({0, kTop, 0});
    checkboxChecked->SetRelativePosition({});
    checkboxUnchecked->SetRelativePosition({});
    labelControl->SetRelativePosition({indent, labelControl->RelativePosition().y, 0});
}

// --- Keys ---

// Past the rows that are there for other devices.
static qvControl* FindShown(qvControl* next, Ref<qvControl> OrvikOptionsMenuItem::* way) {
    while (next && !next->GetIsVisibleRaw()) {
        const auto* row = next->GetComponent<OrvikOptionsMenuItem>();
        // A hidden control that isn't a row names no neighbour to go on to, so the search ends
        // with it.
        if (!row) break;
        next = row->*way;
    }
    return next;
}

void OrvikOptionsMenuItem::OnKeyDown(qvControl*, qvKeyEventArgs* args) {
    if (args->Used) return;
    auto lead = [this](const Ref<qvControl>& next) {
        if (!next) return;
        OnNewControlSelected(next);
        next->Focus();
    };
    const bool isRight = args->KeyCode == KeyCode::RightArrow;
    if (args->KeyCode == KeyCode::UpArrow || args->KeyCode == KeyCode::DownArrow) {
        // A pointer to the member lets FindShown follow the same direction from row to row.
        const auto way = args->KeyCode == KeyCode::UpArrow ? &OrvikOptionsMenuItem::up : &OrvikOptionsMenuItem::down;
        qvControl* next = FindShown(this->*way, way);
        // The resolution is applied before the focus moves on, and only if there is somewhere to
        // go.
        if (next && optionType == OrvikOptionsOptionType::RESOLUTION) DoChangeResolution();
        lead(next);
    } else if (isRight || args->KeyCode == KeyCode::LeftArrow) {
        const Ref<qvControl>& neighbour = isRight ? right : left;
        if (itemType == OrvikOptionsMenuItemType::Fillbar) {
            // Steps from the real value instead of the shown one, and stays within 0 to 1.
            m_actualFillbarValue = Mathf::Clamp01(m_actualFillbarValue + (isRight ? FillbarDelta() : -FillbarDelta()));
            ShowFillbar();
            HandleValueChanged();
            SoundChange();
        } else if (!IsArrowRow()) {
            // In rows without a value to step through, left and right are links like up and down.
            lead(neighbour);
        } else if (!m_ignoreLeftRightUntilReleased) {
            // The arrow control may be missing: the step is taken all the same, and only the
            // bounce needs it.
            isRight ? IncrementArrow(neighbour, nullptr) : DecrementArrow(neighbour, nullptr);
            if (neighbour) StartRoutine(HandleArrowBounce(neighbour));
        }
    }
    // Return counts only for rows with selectOnAction, and is the one key here that marks the
    // event as used.
    if (!selectOnAction || args->KeyCode != KeyCode::Return) return;
    DoSelectedAction();
    args->Use();
}

void OrvikOptionsMenuItem::OnKeyUp(qvControl*, qvKeyEventArgs* args) {
    // Letting go of either key ends the wait, after which OnKeyDown steps through arrow rows
    // again.
    if (!args->Used && (args->KeyCode == KeyCode::LeftArrow || args->KeyCode == KeyCode::RightArrow))
        m_ignoreLeftRightUntilReleased = false;
}

// --- The focus ---

void OrvikOptionsMenuItem::Paint(Color32 color) {
    if (labelControl) labelControl->SetColor(color);
    if (buttonControl) buttonControl->SetTextColor(color);
    if (IsArrowRow())
        for (qvControl* control : {left.Get(), right.Get(), static_cast<qvControl*>(selectedLabelControl.Get())})
            if (control) control->SetColor(color);
    // Both marks are coloured, whichever is showing, so a checkbox row must have both of them.
    if (itemType == OrvikOptionsMenuItemType::Checkbox)
        for (qvControl* mark : {checkboxChecked.Get(), checkboxUnchecked.Get()}) mark->SetColor(color);
}

// Where the focus moved by itself, the list stays where it is.
static bool WasAnythingPressed(const OrvikInput* input) {
    // Without an input or its actions it answers yes, so the row is scrolled into view when in
    // doubt.
    return !input || !input->ActiveActions() || Presses::OfAll(OverlayPlace::Menu).HasKeyOrClick() ||
           input->ActiveActions()->AnyActionPressed();
}

void OrvikOptionsMenuItem::DoFocus(qvControl*, qvFocusEventArgs*) {
    // GetCurrentFocus of the page's list finds the focused row by this flag, so it has to follow
    // the focus events exactly.
    IsFouce = true;
    Paint(kSelected);
    if (IsControlPort() || optionType == OrvikOptionsOptionType::ALLOWED_CONTROLLER_TYPES) {
        CtrlwiseInputAdapter::CurrentlyUsingAllDevices = true;
        // Keeps the press that brought the focus here from also acting on this row in the same
        // frame.
        CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);
    }
    auto* panel = As<qvScrollPanel>(m_self->Parent());
    // -1 makes GetBestInputInstance take the primary player.
    const int playerId = GameManager::HasInstance() ? GameManager::Instance()->LastPausingPlayerID : -1;
    if (panel && WasAnythingPressed(GetBestInputInstance(playerId))) panel->ScrollIntoView(m_self);
}

void OrvikOptionsMenuItem::LostFocus(qvControl*, qvFocusEventArgs*) {
    IsFouce = false;
    Paint(kUnselected);
    // Switched off by any row that loses the focus, while DoFocus switches it on only for rows
    // about devices.
    CtrlwiseInputAdapter::CurrentlyUsingAllDevices = false;
    if (optionType == OrvikOptionsOptionType::RESOLUTION) DoChangeResolution();
    // Stepping through the slots only sets the target; the decision falls when the row is left. An
    // empty target means that nothing was chosen.
    if (optionType != OrvikOptionsOptionType::SAVE_SLOT || !SaveManager::TargetSaveSlot) return;
    // Whoever steps to another slot and back again has changed nothing, so the target is dropped
    // without a question.
    if (SaveManager::TargetSaveSlot == SaveManager::CurrentSaveSlot)
        SaveManager::TargetSaveSlot.reset();
    else
        AskToChangeSaveSlot();
}

OrvikInput* OrvikOptionsMenuItem::GetBestInputInstance(int playerId) {
    // The main menu in the hub is worked by the input that belongs to no player, whatever the id.
    if (IsHub() && Foyer::DoMainMenu()) return OrvikInput::PlayerlessInstance();
    return playerId == -1 ? OrvikInput::PrimaryPlayerInstance() : OrvikInput::GetInstanceForPlayer(playerId);
}

void OrvikOptionsMenuItem::HandleVisibility(qvControl*, bool isVisible) {
    if (!isVisible) return;
    // The pivots are set before the layout and the texts, so that a change of size already grows
    // from the bottom left.
    ConvertPivots();
    m_self->PerformLayout();
    UpdateSelectedLabelText();
    UpdateInfoControl();
}

// Texts grow up and to the right.
void OrvikOptionsMenuItem::ConvertPivots() {
    for (qvControl* control :
         {static_cast<qvControl*>(labelControl.Get()), static_cast<qvControl*>(infoControl.Get()),
          static_cast<qvControl*>(selectedLabelControl.Get()), static_cast<qvControl*>(buttonControl.Get())})
        if (control) control->SetPivot(qvPivotPoint::BottomLeft);
}

// --- Rows that can't be used ---

// Rows name their neighbours themselves, all other controls beside them.
static Ref<qvControl>* NeighbourOf(qvControl* control, bool isAbove, bool alsoKeys) {
    // Gives the address of the link instead of the control it names, so that Unlink can overwrite
    // it; null means there is no link to change.
    if (!control) return nullptr;
    if (auto* row = control->GetComponent<OrvikOptionsMenuItem>()) return isAbove ? &row->up : &row->down;
    auto* keys = alsoKeys ? control->GetComponent<UIKeyControls>() : nullptr;
    if (!keys) return nullptr;
    return isAbove ? &keys->up : &keys->down;
}

// Joins the neighbours: with rows A, B and C, B makes A lead down to C and C lead up to A. At an
// end of the chain the neighbour gets an empty link. The row's own links stay as they are.
// Controls that aren't rows are relinked only when the row is going away for good.
void OrvikOptionsMenuItem::Unlink(bool isGone) {
    if (Ref<qvControl>* next = NeighbourOf(up, false, isGone)) *next = down;
    if (Ref<qvControl>* next = NeighbourOf(down, true, isGone)) *next = up;
}

static void SetUsable(qvControl* control, bool isUsable) {
    // Lets the callers pass optional controls without checking them.
    if (!control) return;
    control->SetIsEnabled(isUsable);
    control->SetIsInteractive(isUsable);
    if (!isUsable) control->SetDisabledColor(kDisabled);
}

void OrvikOptionsMenuItem::ToggleAbledness(bool value) {
    // Works in one direction only: true changes nothing, as the neighbours no longer know of this
    // row once it is unlinked.
    if (value) return;
    SetUsable(m_self, false);
    m_self->SetCanFocus(false);
    for (qvControl* control : {static_cast<qvControl*>(labelControl.Get()), left.Get(), right.Get(),
                               static_cast<qvControl*>(selectedLabelControl.Get())})
        if (control) control->SetDisabledColor(kDisabled);
    if (buttonControl) {
        SetUsable(buttonControl, false);
        buttonControl->SetCanFocus(false);
        buttonControl->SetDisabledTextColor(kDisabled);
    }
    Unlink(false);
}

void OrvikOptionsMenuItem::BlockShow(bool isBlocked) {
    // m_self is set in WhenCreated; before that there is nothing to block.
    if (!m_self) return;
    for (qvControl* control : {m_self.Get(), static_cast<qvControl*>(labelControl.Get()),
                               static_cast<qvControl*>(checkbox.Get()), checkboxChecked.Get(), checkboxUnchecked.Get()})
        SetUsable(control, !isBlocked);
    // The neighbours' links are left alone, so that the row can be released again by a later call
    // with false.
    m_self->SetCanFocus(!isBlocked);
}

void OrvikOptionsMenuItem::DelControl() {
    // First of all, while the row still exists and its links can be read; then the parent lets go
    // of the control before the object is destroyed.
    Unlink(true);
    if (qvControl* parent = m_self->Parent()) parent->RemoveControl(m_self);
    gameObject()->Destroy();
}
