/*
 * Shows one action's bindings on two buttons and lets the player replace or clear them. Initialize
 * picks what to show: a fixed key, pictures of pad controls, or names of keys. Capture makes the
 * action listen and opens the dialog; OnBindingFound judges each press, takes the binding from
 * other lines and stores it, while WaitForBinding tidies up once listening ends. A slot is 0 for
 * the main button and 1 for the other, and it is also the index in Bound(), which filters by the
 * same device rules as the display.
 */
#include "ui/menus/KeyboardBindingMenuOption.h"

#include "engine/audio/Audio.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "input/BindingNames.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WindowOptions.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OrvikOptionsMenuItem.h"

CLASS(KeyboardBindingMenuOption, Component, CenterColumnLabel, CommandLabel, KeyButton, AltKeyButton, AltAlignLabel,
      ActionType, IsControllerMode, NonBindable, OverrideKeyString, OverrideAltKeyString);

using enum BindingSourceType;

static int TargetPlayer() { return FullOptionsMenuController::CurrentBindingPlayerTargetIndex; }

// The main menu uses the instance without a player; elsewhere it is that of the player whose
// bindings are edited.
OrvikInput* KeyboardBindingMenuOption::GetBestInputInstance() {
    const bool isInMenu =
        GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER &&
        Foyer::DoMainMenu();
    return isInMenu ? OrvikInput::PlayerlessInstance() : OrvikInput::GetInstanceForPlayer(TargetPlayer());
}

// Looked up at each call and not kept, because the actions may be replaced while the page is open.
// Null without an instance or without active actions, so callers check it.
PlayerAction* KeyboardBindingMenuOption::Action() const {
    const OrvikInput* input = GetBestInputInstance();
    return input && input->ActiveActions() ? input->ActiveActions()->GetActionFromType(ActionType) : nullptr;
}

// --- What is shown ---

void KeyboardBindingMenuOption::Initialize() {
    // A fixed key wins over an action. With neither, the button texts stay as they are, and just
    // the caption's colour and response are set.
    if (FixedKey != KeyCode::None)
        InitializeFixed();
    else if (Action())
        IsControllerMode ? InitializeController() : InitializeKeyboard();
    CommandLabel->SetIsInteractive(!NonBindable);
    CommandLabel->SetColor(NonBindable ? Color(0.5f, 0.49f, 0.55f) : Color(0.78f, 0.76f, 0.84f));
}

void KeyboardBindingMenuOption::InitializeFixed() {
    CommandLabel->SetText(IsControllerMode ? FixedPadCaption : FixedCaption);
    const bool hasControl = FixedControl != InputControlType::None;
    const std::string control = hasControl ? UIControllerButtonHelper::GetUnifiedControllerButtonTag(
                                                 FixedControl, OrvikInput::GetCurrentSymbology(TargetPlayer()))
                                           : "-";
    Show(IsControllerMode ? control : ToText(FixedKey), "-");
}

// Controls without a picture aren't on this kind of pad, as those of the touch screen.
void KeyboardBindingMenuOption::InitializeController() {
    const auto symbology = OrvikInput::GetCurrentSymbology(TargetPlayer());
    std::vector<std::string> shown;
    for (const BindingSource& binding : Action()->Bindings()) {
        // Two buttons, so two at most; controls that are skipped below don't use one up.
        if (shown.size() == 2) break;
        if (binding.type == DeviceBindingSource &&
            !UIControllerButtonHelper::GetControllerButtonSpriteName(binding.control, symbology).empty())
            shown.push_back(UIControllerButtonHelper::GetUnifiedControllerButtonTag(binding.control, symbology));
        else if (binding.type == UnknownDeviceBindingSource)
            shown.push_back(ToText(binding.control));
    }
    // Fills up with dashes: one picture gives the picture and "-", none gives two dashes.
    shown.resize(2, "-");
    Show(OverrideKeyString.empty() ? shown[0] : OverrideKeyString,
         OverrideAltKeyString.empty() ? shown[1] : OverrideAltKeyString);
}

// The four keys of a row that stands for all directions; empty when there are none.
std::string KeyboardBindingMenuOption::KeysOfDirections(std::span<const TombrelActionsTombrelActionType> directions) {
    // Takes the first key of each direction and skips those without one; mouse bindings don't
    // count. Up W, Left A, Down S and Right D give "W A S D", and without a key for Left it is "W
    // S D".
    TombrelActions* actions = GetBestInputInstance()->ActiveActions();
    std::string keys;
    for (const auto type : directions) {
        const PlayerAction* action = actions ? actions->GetActionFromType(type) : nullptr;
        if (!action) continue;
        const auto key = std::ranges::find(action->Bindings(), KeyBindingSource, &BindingSource::type);
        if (key != action->Bindings().end()) keys += (keys.empty() ? "" : " ") + NameForPlayers(*key);
    }
    return keys;
}

void KeyboardBindingMenuOption::InitializeKeyboard() {
    using enum TombrelActionsTombrelActionType;
    // Comes first, as it may change the bindings that are read below.
    if (GameManager::IsLocalCoop()) ShareKeys();
    if (ActionType == Up || ActionType == AimUp) {
        const std::string keys = ActionType == Up ? KeysOfDirections(std::array{Up, Left, Down, Right})
                                                  : KeysOfDirections(std::array{AimUp, AimLeft, AimDown, AimRight});
        return Show(keys.empty() ? "-" : keys, "-");
    }
    std::vector<std::string> shown;
    for (const BindingSource& binding : Action()->Bindings())
        if (binding.type == KeyBindingSource || binding.type == MouseBindingSource)
            shown.push_back(NameInList(binding));
    // Cuts as well as fills: three bindings become the first two, and a single one gets a dash
    // beside it.
    shown.resize(2, "-");
    Show(shown[0], shown[1]);
}

// Two players have the same keys, and the mouse for the same: who has them may be either.
void KeyboardBindingMenuOption::ShareKeys() const {
    auto actionOf = [this](int playerId) {
        TombrelActions* actions = OrvikInput::HasInstanceForPlayer(playerId)
                                      ? OrvikInput::GetInstanceForPlayer(playerId)->ActiveActions()
                                      : nullptr;
        return actions ? actions->GetActionFromType(ActionType) : nullptr;
    };
    const PlayerAction* first = actionOf(0);
    PlayerAction* second = actionOf(1);
    if (!first || !second) return;
    // Player 0 is the source. The second player's keys and mouse buttons are cleared before the
    // copy, so that repeated calls don't pile them up; pad bindings are left alone.
    for (const auto type : {KeyBindingSource, MouseBindingSource}) second->ClearBindingsOfType(type);
    for (const BindingSource& binding : first->Bindings())
        if (binding.type == KeyBindingSource || binding.type == MouseBindingSource) second->AddBinding(binding);
}

void KeyboardBindingMenuOption::Show(const std::string& primary, const std::string& alternate) {
    using enum StringTableManagerTombrelSupportedLanguages;
    for (qvButton* button : {KeyButton.Get(), AltKeyButton.Get()})
        button->SetTextScale(IsControllerMode ? 3 : 2);  // small pictures, and long names
    KeyButton->SetText(primary);
    AltKeyButton->SetText(alternate);
    if (AltAlignLabel) {
        // Moves sideways to the centre of the alignment label and keeps height and depth.
        Vector3 place = AltKeyButton->transform()->Position();
        place.x = AltAlignLabel->GetCenter().x;
        AltKeyButton->transform()->SetPosition(place);
    }
    const auto language = GameManager::Options()->m_currentLanguage;
    // Left padding by language: 0 for English, 60 for Italian and German, 180 for the rest. The
    // column label gets the same, so that it stays in line with the keys.
    const int indent = language == ENGLISH ? 0 : language == ITALIAN || language == GERMAN ? 60 : 180;
    KeyButton->SetPadding({.left = indent});
    if (CenterColumnLabel) CenterColumnLabel->SetPadding({.left = indent});
    GetComponent<qvControl>()->PerformLayout();
    // Comes after the layout, so that the caption ends up at the left edge whatever the layout
    // did; its height is kept.
    CommandLabel->SetRelativePosition({0, CommandLabel->RelativePosition().y, 0});
}

// --- Keys lead through the lines ---

void KeyboardBindingMenuOption::ListenToButtons() {
    KeyButton->Click.Add<&KeyboardBindingMenuOption::KeyClicked>(this);
    AltKeyButton->Click.Add<&KeyboardBindingMenuOption::AltKeyClicked>(this);
}

static UIKeyControls& KeysOf(const qvControl* control) { return *control->GetComponent<UIKeyControls>(); }

// Sets the way up only; the caller sets the way down from the control above.
void KeyboardBindingMenuOption::LeadFrom(qvControl* above) { KeysOf(KeyButton).up = KeysOf(AltKeyButton).up = above; }

// Links both ways and column by column, so that moving up or down keeps to main or alternate keys.
void KeyboardBindingMenuOption::LeadFrom(const KeyboardBindingMenuOption* previous) {
    KeysOf(KeyButton).up = previous->KeyButton.Get();
    KeysOf(AltKeyButton).up = previous->AltKeyButton.Get();
    KeysOf(previous->KeyButton).down = KeyButton.Get();
    KeysOf(previous->AltKeyButton).down = AltKeyButton.Get();
}

// --- Another binding ---

void KeyboardBindingMenuOption::Capture(int slot) {
    PlayerAction* action = NonBindable ? nullptr : Action();
    if (!action) return;
    BindingListenOptions listen;
    listen.IncludeControllers = IsControllerMode;
    listen.IncludeNonStandardControls = IsControllerMode;
    listen.IncludeUnknownControllers = IsControllerMode && GameManager::Options()->allowUnknownControllers;
    // Keys are let in for pads too, so that Escape and Delete can cancel; OnBindingFound turns the
    // other keys down.
    listen.IncludeKeys = true;
    listen.IncludeMouseButtons = listen.IncludeMouseScrollWheel = !IsControllerMode;
    listen.IncludeModifiersAsFirstClassKeys = !IsControllerMode;
    listen.OnBindingFound = [this, slot](PlayerAction* found, const BindingSource& binding) {
        return OnBindingFound(found, binding, slot);
    };
    action->ListenOptions = std::move(listen);
    // Tells WaitForBinding whether listening ended with a binding or was cancelled. Reset before
    // listening starts, so that an earlier capture doesn't count.
    m_hasCaptured = false;
    if (!action->IsListeningForBinding()) action->ListenForBinding();
    MenuPages::OptionsMenu()->DoModalKeyBindingDialog(CommandLabel->Text());
    StartRoutine(WaitForBinding());
}

// A pad that comes or goes brings all players new actions, which don't listen.
Routine KeyboardBindingMenuOption::WaitForBinding() {
    // A reference to the old actions, held while waiting, so that comparing the old pointer with
    // Action() keeps its meaning if they are replaced. The loop ends on that or when listening
    // stops.
    const Ref<TombrelActions> actions = GetBestInputInstance()->ActiveActions();
    const PlayerAction* action = Action();
    while (action == Action() && action->IsListeningForBinding()) co_await NextFrame();
    // Only now, so that the key that cancels does nothing else.
    if (!m_hasCaptured) MenuPages::OptionsMenu()->ClearModalKeyBindingDialog();
    Initialize();
}

// Does nothing on a line that isn't listening, which the dialog counts on when it calls this for
// all lines.
void KeyboardBindingMenuOption::StopListening() const {
    PlayerAction* action = Action();
    if (action && action->IsListeningForBinding()) action->StopListeningForBinding();
}

// What moves the hero and opens the menus stays as it is.
static bool IsReserved(const BindingSource& binding) {
    using enum TombrelActionsTombrelActionType;
    // With W on Up, W is refused for Reload. OnBindingFound doesn't ask this for actions that may
    // share the binding.
    TombrelActions* actions = OrvikInput::GetInstanceForPlayer(TargetPlayer())->ActiveActions();
    return actions && std::ranges::any_of(
                          std::array{Left, Right, Up, Down, AimLeft, AimRight, AimUp, AimDown, Pause, EquipmentMenu},
                          [&](auto type) { return actions->GetActionFromType(type)->HasBinding(binding); });
}

// Controls of the touch screen aren't on a pad.
static bool IsOnDevice(const BindingSource& binding, bool isPad) {
    // Keys and mouse buttons belong to the keyboard page and nothing else does. On the pad page a
    // control of an unknown device passes without a picture; others need one in the current
    // symbology.
    if (binding.type == KeyBindingSource || binding.type == MouseBindingSource) return !isPad;
    return isPad && (binding.type == UnknownDeviceBindingSource ||
                     !UIControllerButtonHelper::GetControllerButtonSpriteName(
                          binding.control, OrvikInput::GetCurrentSymbology(TargetPlayer()))
                          .empty());
}

// Filters a copy, so the action keeps the bindings of the other device. The action isn't checked
// here, so there has to be one.
std::vector<BindingSource> KeyboardBindingMenuOption::Bound() const {
    std::vector<BindingSource> bound = Action()->Bindings();
    std::erase_if(bound, [this](const BindingSource& binding) { return !IsOnDevice(binding, IsControllerMode); });
    return bound;
}

// Called on a line that has just lost a binding. If nothing is left for this device, it gets the
// one the other line gave up, so the two swap: with R on Reload and just Space on UseItem, putting
// Space in place of R leaves UseItem empty, and it gets R. Returns the text that tells the player.
std::string KeyboardBindingMenuOption::MakeDoWith(const std::optional<BindingSource>& replaced) {
    if (Bound().empty() && replaced) Action()->AddBinding(*replaced);
    // The button's text is read below, so it has to be current.
    Initialize();
    const std::vector<BindingSource> bound = Bound();
    // A pad's picture on the button serves as the name; for keys it is the name for players. With
    // nothing bound the button reads "-", which picks the text for an action left without.
    const std::string key = IsControllerMode || bound.empty() ? KeyButton->Text() : NameForPlayers(bound.front());
    const std::string text = CommandLabel->getLocalizedValue(key == "-" ? "#BIND_WITHOUT" : "#BIND_MOVED");
    return Format(fmt::runtime(text), CommandLabel->Text(), key);
}

// Nobody gets far who can't open and take things.
static bool IsLastWayToUseThings(const BindingSource& binding, bool isPad) {
    // True if the binding is InteractAction's and the one left on this device. With E alone the
    // count is 1; with E and a mouse button it is 2 and either may go. On the keyboard page pad
    // controls don't count.
    TombrelActions* actions = OrvikInput::GetInstanceForPlayer(TargetPlayer())->ActiveActions();
    return actions && actions->InteractAction.HasBinding(binding) &&
           std::ranges::count_if(actions->InteractAction.Bindings(),
                                 [isPad](const BindingSource& at) { return IsOnDevice(at, isPad); }) == 1;
}

// The action never adds the binding by itself.
bool KeyboardBindingMenuOption::OnBindingFound(PlayerAction* action, const BindingSource& binding, int slot) {
    FullOptionsMenuController& menu = *MenuPages::OptionsMenu();
    // Stops with m_hasCaptured still false, so WaitForBinding closes the dialog. These two keys
    // can't be bound here.
    if (binding == BindingSource(KeyCode::Escape) || binding == BindingSource(KeyCode::Delete)) {
        action->StopListeningForBinding();
        return false;
    }
    // A click on the Close button is a mouse press too and would otherwise be bound. Returning
    // without stopping leaves the action listening.
    const bool clicksClose =
        binding.type == MouseBindingSource && menu.ModalKeyBindingDialogCloseButton->ContainsMouse();
    if (clicksClose || (IsControllerMode && binding.type == KeyBindingSource)) return false;
    if (WindowOptions::AreSwitchKeysPressed()) return false;
    const bool isShared = FullOptionsMenuController::MayShare(ActionType, binding);
    // Read before anything is cleared, while the slots still match what the player sees.
    const std::vector<BindingSource> bound = Bound();
    std::optional<BindingSource> replaced;
    if (slot < std::ssize(bound)) replaced = bound[slot];
    // The last binding for interacting may go if this slot has one to give in return. With M in
    // the slot, pressing E can hand M over; with an empty slot there is nothing to give back, so E
    // is refused.
    const bool isNeeded = !replaced && !action->HasBinding(binding) && IsLastWayToUseThings(binding, IsControllerMode);
    // A refusal makes a sound and keeps listening, so that the player can press something else.
    if (!isShared && (IsReserved(binding) || isNeeded)) {
        Audio::Post("Play_UI_menu_cancel_01", gameObject());
        return false;
    }
    m_hasCaptured = true;
    const BindingSource added = binding;  // what is cleared may be the one that was handed in
    action->StopListeningForBinding();
    std::vector<KeyboardBindingMenuOption*> others;
    // Cleared before the new binding is set, since this line is in the menu's list too and would
    // lose it again. It is then erased from the others, so that it isn't reported as one that lost
    // a key.
    if (!isShared) others = menu.ClearBindingFromAllControls(TargetPlayer(), added);
    std::erase(others, this);
    action->SetBindingOfTypeByNumber(added, added.type, slot,
                                     [this](PlayerAction*, const BindingSource&) { OnBindingAdded(); });
    std::string consequence;
    // The replaced binding goes to the first of the others and is empty after that, so two lines
    // can't both get it.
    for (KeyboardBindingMenuOption* other : others)
        consequence += (consequence.empty() ? "" : " ") + other->MakeDoWith(std::exchange(replaced, std::nullopt));
    OrvikInput::SaveBindingInfoToOptions();  // a pad that comes or goes brings new actions, which are made from there
    menu.ToggleKeyBindingDialogState(added, consequence);
    Initialize();
    return false;
}

// A hand-made binding belongs to no preset, so the target player's preset becomes CUSTOM, and the
// option rows of the page read it anew.
void KeyboardBindingMenuOption::OnBindingAdded() {
    GameOptions& options = *GameManager::Options();
    auto& preset = TargetPlayer() == 1 ? options.m_currentControlPresetP2 : options.m_currentControlPreset;
    preset = GameOptions::ControlPreset::CUSTOM;
    const qvControl* page = GetComponent<qvControl>()->Parent();
    for (OrvikOptionsMenuItem* row : page->gameObject()->GetComponentsInChildren<OrvikOptionsMenuItem>()) {
        row->InitializeFromOptions();
        row->ForceRefreshDisplayLabel();
    }
    Initialize();
}

void KeyboardBindingMenuOption::EachFrame() {
    // Delete clears the button that has the focus, so lines without it ignore the key.
    if (!Presses::OfAll(OverlayPlace::Menu).Has(KeyCode::Delete)) return;
    if (KeyButton->HasFocus())
        Clear(0);
    else if (AltKeyButton->HasFocus())
        Clear(1);
}

void KeyboardBindingMenuOption::Clear(int slot) {
    PlayerAction* action = NonBindable ? nullptr : Action();
    if (!action) return;
    const std::vector<BindingSource> bound = Bound();
    // The length is checked first, as an empty slot has no entry in bound: with one binding, slot
    // 1 skips the test.
    if (slot < std::ssize(bound) && IsLastWayToUseThings(bound[slot], IsControllerMode)) {
        Audio::Post("Play_UI_menu_cancel_01", gameObject());
        return;
    }
    // The types tie the slot to the page's device, so that clearing a key leaves pad controls as
    // they are, and the other way round.
    if (IsControllerMode)
        action->ClearSpecificBindingByType(slot, {DeviceBindingSource});
    else
        action->ClearSpecificBindingByType(slot, {KeyBindingSource, MouseBindingSource});
    OrvikInput::SaveBindingInfoToOptions();
    Initialize();
}
