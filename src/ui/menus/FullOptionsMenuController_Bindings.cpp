/*
 * Builds the lines of the bindings page, chains them for focus by keys, and runs the dialog that
 * waits for a press. The lines live in m_keyboardBindingLines: the front one belongs to the page
 * and is the pattern the others are cloned from. Opening the page rebuilds the list, then sets
 * keyboard or pad mode, then links the last line to the bottom buttons, since the later steps walk
 * the list. A line opens the dialog, hands back what it found, and is told to stop listening when
 * the dialog closes.
 */
#include "engine/text/Utf8.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "input/BindingNames.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "modes/PunchoutController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/KeyboardBindingMenuOption.h"
#include "ui/menus/OrvikOptionsMenuItem.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"

using enum TombrelActionsTombrelActionType;

static UIKeyControls& KeysOf(const qvControl* control) { return *control->GetComponent<UIKeyControls>(); }

static bool IsEnglish() {
    return GameManager::Options()->m_currentLanguage == GameOptions::TombrelSupportedLanguages::ENGLISH;
}

// --- The lines ---

namespace {
struct Line {
    TombrelActionsTombrelActionType action;
    const char* captionKey;
    bool isNonBindable = false;
};
// The page's own first line comes on top of these. Up and AimUp each stand for four directions, so
// they are shown but can't be rebound.
constexpr Line kLines[] = {{Brindlecrest, "#OPTIONS_RIZOVORIV"},
                           {Interact, "#OPTIONS_INTERACT"},
                           {Reload, "#OPTIONS_RELOAD"},
                           {Up, "#OPTIONS_MOVE", true},
                           {AimUp, "#OPTIONS_AIM", true},
                           {UseItem, "#OPTIONS_USEITEM"},
                           {Blank, "#OPTIONS_USEBLANK"},
                           {Map, "#OPTIONS_MAP"},
                           {CycleGunUp, "#OPTIONS_CYCLEGUNUP"},
                           {CycleGunDown, "#OPTIONS_CYCLEGUNDOWN"},
                           {CycleItemUp, "#OPTIONS_CYCLEITEMUP"},
                           {CycleItemDown, "#OPTIONS_CYCLEITEMDOWN"},
                           {GunQuickEquip, "#OPTIONS_GUNMENU"},
                           {DropGun, "#OPTIONS_DROPGUN"},
                           {DropItem, "#OPTIONS_DROPITEM"},
                           {Pause, "#OPTIONS_PAUSE", true},
                           {EquipmentMenu, "#OPTIONS_INVENTORY", true}};
constexpr Line kMenuLines[] = {{SelectUp, "#OPTIONS_MENUUP"},         {SelectDown, "#OPTIONS_MENUDOWN"},
                               {SelectLeft, "#OPTIONS_MENULEFT"},     {SelectRight, "#OPTIONS_MENURIGHT"},
                               {MenuInteract, "#OPTIONS_MENUSELECT"}, {Cancel, "#OPTIONS_MENUCANCEL"}};
// Used three times: to add the lines, to tell which actions may share a binding, and, by its size,
// to find the first boxing line from the end of the list. So these have to stay the last lines
// added.
constexpr Line kBoxingLines[] = {
    {PunchoutDodgeLeft, "#OPTIONS_PUNCHOUT_DODGELEFT"}, {PunchoutDodgeRight, "#OPTIONS_PUNCHOUT_DODGERIGHT"},
    {PunchoutBlock, "#OPTIONS_PUNCHOUT_BLOCK"},         {PunchoutDuck, "#OPTIONS_PUNCHOUT_DUCK"},
    {PunchoutPunchLeft, "#OPTIONS_PUNCHOUT_PUNCHLEFT"}, {PunchoutPunchRight, "#OPTIONS_PUNCHOUT_PUNCHRIGHT"},
    {PunchoutSuper, "#OPTIONS_PUNCHOUT_SUPER"}};
// What two who play online have buttons for, which are no actions.
constexpr auto kNoAction = static_cast<TombrelActionsTombrelActionType>(-1);
struct FixedLine {
    const char* captionKey;
    KeyCode key;
    InputControlType control;
    const char* padCaptionKey = nullptr;  // where a pad's is held
};
// One key may stand in two lines, as C does, since these lines show it and can't be bound.
constexpr FixedLine kOnlineLines[] = {
    {"#OPTIONS_CALL", KeyCode::C, InputControlType::LeftStickButton},
    {"#OPTIONS_COME", KeyCode::C, InputControlType::LeftStickButton},
    {"#OPTIONS_DECLINE", KeyCode::X, InputControlType::LeftStickButton, "#OPTIONS_DECLINE_PAD"},
    {"#OPTIONS_OFFER", KeyCode::H, InputControlType::LeftStickButton}};
}  // namespace

// Says whether an action may keep a binding that another action has too. The boxing actions count
// even while no boxing goes on, as the table is asked and not the mode.
bool FullOptionsMenuController::ActionIsMultibindable(TombrelActionType actionType) {
    static constexpr TombrelActionType kShared[] = {SelectLeft, SelectRight, SelectUp,     SelectDown,
                                                    Cancel,     DropGun,     MenuInteract, DropItem};
    auto isAction = [actionType](const Line& line) { return line.action == actionType; };
    return std::ranges::count(kShared, actionType) > 0 || std::ranges::any_of(kBoxingLines, isAction);
}

// Narrows the rule above by device: DropGun and DropItem may share a pad's control but not a key
// or mouse button. DropGun with a key gives true && !(true && true), so false; with a pad control
// isKey is false and it may share. Cancel may share either.
bool FullOptionsMenuController::MayShare(TombrelActionType actionType, const BindingSource& binding) {
    const bool isKey =
        binding.type == BindingSourceType::KeyBindingSource || binding.type == BindingSourceType::MouseBindingSource;
    return ActionIsMultibindable(actionType) && !(isKey && (actionType == DropGun || actionType == DropItem));
}

// Expects m_keyboardBindingLines to be empty. The first line has to be in the list before others
// are added, because AddKeyboardBindingLine clones the front and links to the back.
void FullOptionsMenuController::InitializeKeyboardBindingsPanel() {
    KeyboardBindingMenuOption* first =
        TabKeyboardBindings->gameObject()->GetComponentsInChildren<KeyboardBindingMenuOption>(true).front();
    // A start value; SwitchBindingsMenuMode gives the lines the mode that was asked for.
    first->IsControllerMode = true;
    first->LeadFrom(PresetRow()->Self());
    PresetRow()->down = first->KeyButton.Get();
    // The first line outlives rebuilds and keeps its click handlers, so they are added the first
    // time round only. Clones are new and get theirs in AddKeyboardBindingLine.
    if (std::exchange(m_firstTimeBindingsInitialization, false)) first->ListenToButtons();
    first->Initialize();
    m_keyboardBindingLines.emplace_back(first);

    auto add = [this](std::span<const Line> lines) {
        for (const Line& line : lines) AddKeyboardBindingLine(line.action, line.captionKey, line.isNonBindable);
    };
    add(kLines);
    for (const FixedLine& fixed : kOnlineLines) {
        KeyboardBindingMenuOption* line = AddKeyboardBindingLine(kNoAction, fixed.captionKey, true);
        line->FixedKey = fixed.key;
        line->FixedControl = fixed.control;
        line->FixedCaption = fixed.captionKey;
        line->FixedPadCaption = fixed.padCaptionKey ? fixed.padCaptionKey : fixed.captionKey;
        // The line was initialized once as it was added, before its fixed key was known; this
        // second run shows the key.
        line->Initialize();
    }
    if (GameManager::Options()->allowUnknownControllers) add(kMenuLines);
    if (PunchoutController::IsActive) add(kBoxingLines);
}

KeyboardBindingMenuOption* FullOptionsMenuController::AddKeyboardBindingLine(TombrelActionType actionType,
                                                                             const char* captionKey,
                                                                             bool isNonBindable) {
    const KeyboardBindingMenuOption* first = m_keyboardBindingLines.front();
    KeyboardBindingMenuOption* previous = m_keyboardBindingLines.back();
    auto* panel = first->GetComponent<qvControl>()->Parent()->AddPrefab(first->gameObject());
    panel->transform()->SetLocalScale(first->transform()->LocalScale());
    auto* line = panel->GetComponent<KeyboardBindingMenuOption>();
    line->ActionType = actionType;
    line->CommandLabel->SetText(captionKey);
    line->NonBindable = isNonBindable;
    line->LeadFrom(previous);
    line->ListenToButtons();
    // Needs ActionType and NonBindable from above, as it looks up the action and picks the colour
    // by them.
    line->Initialize();
    m_keyboardBindingLines.emplace_back(line);
    return line;
}

// Goes from the last clone down to index 1 and leaves index 0, which the next build clones again.
// With three lines it destroys 2, then 1; with an empty list 0 > 1 fails at once.
void FullOptionsMenuController::FullyReinitializeKeyboardBindings() {
    Log::Message("FullyReinitializeKeyboardBindings");
    for (size_t i = m_keyboardBindingLines.size(); i-- > 1;) {
        const KeyboardBindingMenuOption* line = m_keyboardBindingLines[i];
        auto* panel = line->GetComponent<qvControl>();
        // Taken out first, so that the parent isn't left holding a destroyed control.
        panel->Parent()->RemoveControl(panel);
        line->gameObject()->Destroy();
    }
    m_keyboardBindingLines.clear();
    m_finishedInitialization = true;
    InitializeKeyboardBindingsPanel();
    LinkLastLine(PrimaryConfirmButton);
}

void FullOptionsMenuController::ReinitializeKeyboardBindings() {
    // Shows the lines anew without rebuilding them, which is enough when bindings changed but the
    // set of lines didn't.
    for (KeyboardBindingMenuOption* line : m_keyboardBindingLines) line->Initialize();
}

// --- The page ---

OrvikOptionsMenuItem* FullOptionsMenuController::PresetRow() const {
    // Looked up at each call and used unchecked by the callers, so the tab needs at least one such
    // item.
    return TabKeyboardBindings->gameObject()->GetComponentInChildren<OrvikOptionsMenuItem>();
}

// Closes the ring of focus: both columns of the last line lead down to the given control, and the
// bottom buttons lead up to its main key and down to the preset row on top.
void FullOptionsMenuController::LinkLastLine(qvControl* below) {
    const KeyboardBindingMenuOption* last = m_keyboardBindingLines.back();
    KeysOf(last->KeyButton).down = KeysOf(last->AltKeyButton).down = below;
    for (const qvButton* button : BottomButtons()) {
        KeysOf(button).up = last->KeyButton.Get();
        KeysOf(button).down = PresetRow()->Self();
    }
}

void FullOptionsMenuController::ToggleToKeyboardBindingsPanel(bool isController) {
    FullyReinitializeKeyboardBindings();
    SwitchBindingsMenuMode(isController);
    ShowTitle(isController ? TabControls : TabKeyboardBindings);
    ShowTab(TabKeyboardBindings);
    PresetRow()->InitializeFromOptions();
    // Replaces the link to PrimaryConfirmButton that the rebuild made.
    LinkLastLine(LastBottomButton());
    PresetRow()->up = PrimaryConfirmButton.Get();
    if (!PunchoutController::IsActive) {
        PresetRow()->Self()->Focus();
        return;
    }
    // With 1 + 17 + 4 lines before the boxing ones and 7 of their own the list has 29, and 29 - 7
    // = 22 is the index of the first. The six menu lines, if added, move both numbers alike.
    m_keyboardBindingLines[m_keyboardBindingLines.size() - std::size(kBoxingLines)]->KeyButton->Focus();
    TabKeyboardBindings->ScrollToBottom();
}

// Turns the lines that are there into keyboard or pad lines. The preset row is pointed at the
// target player's own preset before it reads the options.
void FullOptionsMenuController::SwitchBindingsMenuMode(bool isController) {
    using enum OrvikOptionsMenuItemOrvikOptionsOptionType;
    const bool isSecond = CurrentBindingPlayerTargetIndex != 0;
    OrvikOptionsMenuItem& preset = *PresetRow();
    preset.optionType = isSecond ? CURRENT_BINDINGS_PRESET_P2 : CURRENT_BINDINGS_PRESET;
    // English has a fixed text here; other languages use the string table, with one caption for
    // the keyboard and one per player for pads.
    if (IsEnglish()) {
        preset.labelControl->ModifyLocalizedText("Binding Preset");
        preset.labelControl->PerformLayout();
        preset.labelControl->Parent()->PerformLayout();
    } else {
        preset.labelControl->SetIsLocalized(true);
        preset.labelControl->SetText(!isController                          ? "#OPTIONS_EDITKEYBOARDBINDINGS"
                                     : CurrentBindingPlayerTargetIndex == 1 ? "#OPTIONS_EDITP2BINDINGS"
                                                                            : "#OPTIONS_EDITP1BINDINGS");
    }
    preset.InitializeFromOptions();
    preset.ForceRefreshDisplayLabel();
    for (KeyboardBindingMenuOption* line : m_keyboardBindingLines) {
        // Initialize reads the mode, so it has to be set first.
        line->IsControllerMode = isController;
        line->Initialize();
    }
    TabKeyboardBindings->PerformLayout();
}

// Takes the binding from the actions that have a line here, except those that may share it, and
// returns the lines that lost it, so that the caller can find them something else. The line that
// asks may be among them. The binding must not be a reference into an action's own list, which
// RemoveBinding changes.
std::vector<KeyboardBindingMenuOption*> FullOptionsMenuController::ClearBindingFromAllControls(
    int playerId, const BindingSource& binding) {
    std::vector<KeyboardBindingMenuOption*> cleared;
    TombrelActions* actions = OrvikInput::GetInstanceForPlayer(playerId)->ActiveActions();
    for (KeyboardBindingMenuOption* line : m_keyboardBindingLines) {
        if (MayShare(line->ActionType, binding)) continue;
        PlayerAction* action = actions->GetActionFromType(line->ActionType);
        if (!action || !action->HasBinding(binding)) continue;
        action->RemoveBinding(binding);
        line->Initialize();
        cleared.push_back(line);
    }
    return cleared;
}

// --- The dialog that waits for a key ---

void FullOptionsMenuController::DoModalKeyBindingDialog(const std::string& controlName) {
    // Remembered before the page is hidden and the dialog takes over, so that
    // ClearModalKeyBindingDialog can put the focus back.
    m_cachedFocusedControl = qvGUIManager::ActiveControl();
    ModalKeyBindingDialog->SetIsVisible(true);
    m_panel->SetIsVisible(false);
    ModalKeyBindingDialog->BringToFront();
    qvGUIManager::PushModal(ModalKeyBindingDialog, {}, [this] { ClearModalKeyBindingDialog(); });
    const std::string name = Utf8::UpperCase(controlName);
    // With the name Reload this reads BIND RELOAD? in English and RELOAD alone in other languages.
    ModalKeyBindingDialog->Find<qvLabel>("TopLabel")->ModifyLocalizedText(IsEnglish() ? "BIND " + name + "?" : name);
    auto* shown = ModalKeyBindingDialog->Find<qvButton>("Input Thing");
    shown->SetText("___");
    shown->PerformLayout();
    ModalKeyBindingDialog->Find<qvLabel>("SecondaryLabel")->SetText("#BIND_HINT");
    ModalKeyBindingDialog->Find<qvButton>("Close")->SetIsVisible(true);
}

// Second state of the dialog: shows what was bound and starts the clock that closes it, 0.25 for a
// plain binding, 3 when there is a text to read about other actions.
void FullOptionsMenuController::ToggleKeyBindingDialogState(const BindingSource& binding,
                                                            const std::string& consequence) {
    constexpr float kGlance = 0.25f, kReadingTime = 3;
    auto* shown = ModalKeyBindingDialog->Find<qvButton>("Input Thing");
    const bool isButton = binding.type == BindingSourceType::DeviceBindingSource;
    shown->SetText(isButton ? UIControllerButtonHelper::GetUnifiedControllerButtonTag(
                                  binding.control, OrvikInput::GetCurrentSymbology(CurrentBindingPlayerTargetIndex))
                            : NameInList(binding));
    shown->PerformLayout();
    shown->Focus();
    // Taken off again in ClearModalKeyBindingDialog, as the same button serves the next time.
    shown->Click.Add<&FullOptionsMenuController::ClearModalKeyBindingDialog>(this);
    ModalKeyBindingDialog->Find<qvButton>("Close")->SetIsVisible(false);  // there is nothing left to cancel
    if (!consequence.empty()) ModalKeyBindingDialog->Find<qvLabel>("SecondaryLabel")->ModifyLocalizedText(consequence);
    StartRoutine(CloseKeyBindingDialogAfter(consequence.empty() ? kGlance : kReadingTime));
}

// Or by whatever is pressed next.
Routine FullOptionsMenuController::CloseKeyBindingDialogAfter(float seconds) {
    // Ends on time, on a press, or when the dialog was closed some other way, as by a click; the
    // last call then finds it hidden and returns. A frame passes before presses are first looked
    // at, so those of the frame that made the binding don't count.
    bool isRead = false;
    for (float elapsed = 0; elapsed < seconds && !isRead && ModalKeyBindingDialog->IsVisible();) {
        co_await NextFrame();
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        isRead = Presses::OfAll(OverlayPlace::Menu).HasAnything();
    }
    if (isRead) co_await NextFrame();  // actions hear the same press a frame later
    ClearModalKeyBindingDialog();
}

void FullOptionsMenuController::ClearModalKeyBindingDialog(qvControl*, qvMouseEventArgs*) {
    // One dialog may see several calls: from the click, from the closing routine and from a line
    // whose listening ended. The first does the work, the rest return here.
    if (!ModalKeyBindingDialog->IsVisible()) return;
    ModalKeyBindingDialog->Find<qvButton>("Input Thing")
        ->Click.Remove<&FullOptionsMenuController::ClearModalKeyBindingDialog>(this);
    // Asked of all lines, since nothing here remembers which one opened the dialog. It also ends
    // that line's WaitForBinding loop.
    for (const KeyboardBindingMenuOption* line : m_keyboardBindingLines) line->StopListening();
    // The page is shown before control goes back to it, and the remembered focus comes last, so
    // that the steps before can't override it.
    m_panel->SetIsVisible(true);
    qvGUIManager::PopModalToControl(m_panel);
    ModalKeyBindingDialog->SetIsVisible(false);
    if (m_cachedFocusedControl) m_cachedFocusedControl->Focus();
}
