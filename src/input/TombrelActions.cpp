/*
 * Sets up the game's actions and the pad controls, keys and mouse buttons that trigger them.
 * InitializeDefaults gives each action its bindings; the menu's confirm and cancel are handled
 * apart, because they depend on the language and can be bound again later.
 * PostProcessAdditionalBlankControls then moves a button from one action to another if a player's
 * options ask for it. The remaining methods answer questions about presses or find an action by
 * its number.
 */
#include "input/TombrelActions.h"

#include "engine/input/InputDevice.h"
#include "input/StickGesture.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"

CLASS(TombrelActions, PlayerActionSet);

TombrelActions::TombrelActions() {
    // Choosing in menus takes half a push of the stick, so a slight tilt doesn't move the
    // selection. SelectAxis asks for nearly a full push, and the punchout moves below react
    // sooner, at 0.3.
    for (PlayerAction* action : {&SelectLeft, &SelectRight, &SelectUp, &SelectDown}) action->SetStateThreshold(0.5f);
    SelectAxis.SetStateThreshold(0.9f);
    for (PlayerAction* action : {&PunchoutDodgeLeft, &PunchoutDodgeRight, &PunchoutBlock, &PunchoutDuck})
        action->SetStateThreshold(0.3f);
}

void TombrelActions::IgnoreBindingsOfType(BindingSourceType sourceType) {
    for (PlayerAction* action : Actions()) action->IgnoreBindingsOfType(sourceType);
}

void TombrelActions::ClearBindingsOfType(BindingSourceType sourceType) {
    for (PlayerAction* action : Actions()) action->ClearBindingsOfType(sourceType);
}

bool TombrelActions::IntroSkipActionPressed() const {
    // Only these three skip an intro, so moving or shooting doesn't end it by accident.
    return MenuSelectAction.WasPressed() || PauseAction.WasPressed() || CancelAction.WasPressed();
}

bool TombrelActions::AnyActionPressed() const {
    // Counts presses that begin in this frame; a button that is merely held doesn't answer.
    return std::ranges::any_of(Actions(), [](const PlayerAction* action) { return action->WasPressed(); });
}

bool TombrelActions::CheckBothSticksButton() const { return ClicksBothSticks(Device()); }

bool TombrelActions::CheckAllFaceButtonsPressed() const {
    InputDevice* device = Device();
    int held = 0;
    // Without a device nothing is counted, and the answer is no.
    for (InputControlType control :
         {InputControlType::Action1, InputControlType::Action2, InputControlType::Action3, InputControlType::Action4})
        if (device && device->Control(control).IsPressed()) ++held;
    // Three of the four are enough, whatever the name says.
    return held > 2;
}

// Looks the action up by its number, so the table must follow the order of TombrelActionType
// exactly. ShareItemAction has no entry and can't be found this way.
PlayerAction* TombrelActions::GetActionFromType(TombrelActionType type) {
    PlayerAction* const actions[] = {&Left,  // in the order of their types
                                     &Right,
                                     &Up,
                                     &Down,
                                     &AimLeft,
                                     &AimRight,
                                     &AimUp,
                                     &AimDown,
                                     &ShootAction,
                                     &BrindlecrestAction,
                                     &InteractAction,
                                     &ReloadAction,
                                     &UseItemAction,
                                     &MapAction,
                                     &GunUpAction,
                                     &GunDownAction,
                                     &ItemUpAction,
                                     &ItemDownAction,
                                     &DuzevudirAction,
                                     &PauseAction,
                                     &SelectLeft,
                                     &SelectRight,
                                     &SelectUp,
                                     &SelectDown,
                                     &CancelAction,
                                     &DropGunAction,
                                     &EquipmentMenuAction,
                                     &BlankAction,
                                     &GunQuickEquipAction,
                                     &MenuSelectAction,
                                     &DropItemAction,
                                     &MinimapZoomInAction,
                                     &MinimapZoomOutAction,
                                     &SwapDualGunsAction,
                                     &PunchoutDodgeLeft,
                                     &PunchoutDodgeRight,
                                     &PunchoutBlock,
                                     &PunchoutDuck,
                                     &PunchoutPunchLeft,
                                     &PunchoutPunchRight,
                                     &PunchoutSuper,
                                     &FunctionAction,
                                     &SwapGunTriggerAction,
                                     &RollLeft,
                                     &RollRight,
                                     &RollUp,
                                     &RollDown,
                                     &RollLeft3,
                                     &RollRight3,
                                     &RollUp3,
                                     &RollDown3,
                                     &SwapItemTriggerAction};
    // Catches an entry that is missing or left over, but not two that have changed places.
    static_assert(std::size(actions) == static_cast<size_t>(TombrelActionType::SwapItemTrigger) + 1);
    // Unsigned, so a negative number becomes a huge one and fails the same check as one past the
    // end. Both give null.
    auto number = static_cast<size_t>(type);
    return number < std::size(actions) ? actions[number] : nullptr;
}

// The bindings of each action stand in the order in which menus show them.
void TombrelActions::InitializeDefaults() {
    using Control = InputControlType;
    // Adds to what the action has already, so a second call for the same action appends its
    // bindings at the end.
    auto bind = [](PlayerAction& action, std::initializer_list<BindingSource> bindings) {
        for (const BindingSource& binding : bindings) action.AddDefaultBinding(binding);
    };
    bind(Left, {Control::LeftStickLeft, KeyCode::A});
    bind(Right, {Control::LeftStickRight, KeyCode::D});
    bind(Up, {Control::LeftStickUp, KeyCode::W});
    bind(Down, {Control::LeftStickDown, KeyCode::S});
    // Two sticks aim, and no keys are bound for it here.
    bind(AimLeft, {Control::RightStickLeft, Control::RightStick4Left});
    bind(AimRight, {Control::RightStickRight, Control::RightStick4Right});
    bind(AimUp, {Control::RightStickUp, Control::RightStick4Up});
    bind(AimDown, {Control::RightStickDown, Control::RightStick4Down});
    // Rolling in a direction has two sets of actions, RollLeft and RollLeft3 and so on, each with
    // a stick of its own.
    bind(RollLeft, {Control::RightStick2Left});
    bind(RollRight, {Control::RightStick2Right});
    bind(RollUp, {Control::RightStick2Up});
    bind(RollDown, {Control::RightStick2Down});
    bind(RollLeft3, {Control::RightStick3Left});
    bind(RollRight3, {Control::RightStick3Right});
    bind(RollUp3, {Control::RightStick3Up});
    bind(RollDown3, {Control::RightStick3Down});

    // RightStick4 is bound to the aim actions as well, so pushing it aims and shoots at once.
    bind(ShootAction, {Control::RightBumper, Control::RightStick4Up, Control::RightStick4Down, Control::RightStick4Left,
                       Control::RightStick4Right, MouseControl::LeftButton});
    // LeftBumper and Action2 are the two buttons that PostProcessAdditionalBlankControls may take
    // away from here.
    bind(BrindlecrestAction,
         {Control::LeftBumper, Control::Action2, Control::TapButtonDodge, MouseControl::RightButton});
    bind(InteractAction, {Control::Action1, KeyCode::E, Control::TapButtonInteract});
    bind(ReloadAction, {Control::Action3, KeyCode::R, Control::TapButtonReload});
    // RightTrigger and TapButtonInteract each serve two actions: the trigger also sets off
    // SwapItemTriggerAction, and the tap button both InteractAction and FunctionAction.
    bind(UseItemAction, {Control::RightTrigger, KeyCode::Space, Control::TapButtonUseItem});
    bind(MapAction, {Control::LeftTrigger, KeyCode::Tab, Control::TapButtonMap});
    bind(GunUpAction, {Control::DPadLeft, Control::Action7, MouseControl::ScrollWheelUp});
    bind(GunDownAction, {Control::DPadRight, MouseControl::ScrollWheelDown});
    // DPadUp is bound to DropItemAction too, so whoever reads these actions has to tell the two
    // apart.
    bind(ItemUpAction, {Control::DPadUp, KeyCode::LeftShift});
    bind(PauseAction, {Control::RightCommand, Control::Action8, KeyCode::Escape, Control::TapButtonPause});
    bind(DropGunAction, {KeyCode::F, Control::DPadDown});
    bind(EquipmentMenuAction,
         {Control::TouchPadButton, Control::Back, KeyCode::I, Control::LeftCommand, Control::TapButtonBook});
    // RightStickButton is the pad's button for this; a player's options can add a second one
    // afterwards.
    bind(BlankAction, {KeyCode::Q, Control::RightStickButton, Control::TapButtonQuick});
    bind(GunQuickEquipAction, {Control::Action4, KeyCode::LeftControl});
#ifdef __APPLE__
    // On Apple's systems the command key is added, and LeftControl keeps working.
    bind(GunQuickEquipAction, {KeyCode::LeftCommand});
#endif
    bind(DropItemAction, {KeyCode::G, Control::DPadUp});
    bind(SwapDualGunsAction, {MouseControl::MiddleButton});
    bind(FunctionAction, {Control::TapButtonInteract, Control::Button10});
    bind(SwapGunTriggerAction, {Control::TapButtonNextWeapon, Control::Button11});
    bind(SwapItemTriggerAction, {Control::TapButtonNextItem, Control::RightTrigger});
    bind(ShareItemAction, {Control::Button12});

    // Menus share the stick, the D-pad and the letter keys with walking and the punchout. That
    // works because each is an action of its own and only the one being read matters.
    bind(SelectLeft, {Control::LeftStickLeft, Control::DPadLeft, KeyCode::A, KeyCode::LeftArrow});
    bind(SelectRight, {Control::LeftStickRight, Control::DPadRight, KeyCode::D, KeyCode::RightArrow});
    bind(SelectUp, {Control::LeftStickUp, Control::DPadUp, KeyCode::W, KeyCode::UpArrow});
    bind(SelectDown, {Control::LeftStickDown, Control::DPadDown, KeyCode::S, KeyCode::DownArrow});
    // Binds CancelAction and MenuSelectAction, which therefore don't appear in this list.
    ReinitializeMenuDefaults();
    bind(MinimapZoomInAction, {KeyCode::Equals, KeyCode::PadPlus});
    bind(MinimapZoomOutAction, {KeyCode::Minus, KeyCode::PadMinus});

    bind(PunchoutDodgeLeft, {Control::LeftStickLeft, Control::DPadLeft, KeyCode::A});
    bind(PunchoutDodgeRight, {Control::LeftStickRight, Control::DPadRight, KeyCode::D});
    bind(PunchoutBlock, {Control::LeftStickUp, Control::DPadUp, KeyCode::W});
    bind(PunchoutDuck, {Control::LeftStickDown, Control::DPadDown, KeyCode::S});
    // Action1, Action2 and the bumpers do other things outside the punchout; these actions have
    // their own bindings, so changing one doesn't affect the other.
    bind(PunchoutPunchLeft, {Control::Action1, Control::LeftBumper, KeyCode::Q});
    bind(PunchoutPunchRight, {Control::Action2, Control::RightBumper, KeyCode::E});
    bind(PunchoutSuper, {Control::Action3, KeyCode::Space});
}

// Can be called again when the language changes. It also drops whatever the player had bound to
// these two actions himself.
void TombrelActions::ReinitializeMenuDefaults() {
    auto rebind = [](PlayerAction& action, InputControlType control, KeyCode key) {
        // Both the defaults and the present bindings have to go; otherwise the old button would
        // still work beside the new one, and with confirm and cancel swapped one button would do
        // both.
        action.ClearDefaultBindings();
        action.ClearBindings();
        action.AddDefaultBinding(control);
        action.AddDefaultBinding(key);
    };
    rebind(CancelAction, LocalizedMenuCancelAction(), KeyCode::Escape);
    rebind(MenuSelectAction, LocalizedMenuSelectAction(), KeyCode::Return);
}

// Reads the game's options at each call, so the language must be set there before the menu actions
// are bound.
static bool IsJapanese() {
    return GameManager::Options()->m_currentLanguage == GameOptions::TombrelSupportedLanguages::JAPANESE;
}
InputControlType TombrelActions::LocalizedMenuSelectAction() {
    // In Japanese Action2 confirms and Action1 cancels; in other languages it is the other way
    // round. The two methods must stay mirrored, or both would name the same button.
    return IsJapanese() ? InputControlType::Action2 : InputControlType::Action1;
}
InputControlType TombrelActions::LocalizedMenuCancelAction() {
    return IsJapanese() ? InputControlType::Action1 : InputControlType::Action2;
}

// Keys and the buttons on the screen have a blank of their own.
static bool HasSecondPadButton(const PlayerAction& action) {
    // Relies on the order of InputControlType: only device controls numbered below RightStick3Up
    // are counted. Two or more of them mean that the action has its second button.
    return std::ranges::count_if(action.Bindings(), [](const BindingSource& binding) {
               return binding.type == BindingSourceType::DeviceBindingSource &&
                      binding.control < InputControlType::RightStick3Up;
           }) > 1;
}

void TombrelActions::PostProcessAdditionalBlankControls(int playerNum) {
    using BlankControl = GameOptions::ControllerBlankControl;
    GameOptions* options = GameManager::Options();
    // A reference, so that writing to it further down changes the option itself. Any number but 0
    // reads the second player's option.
    BlankControl& wanted = playerNum == 0 ? options->additionalBlankControl : options->additionalBlankControlTwo;
    // Other choices ask for no extra button and leave bindings and options alone.
    if (wanted != BlankControl::CIRCLE && wanted != BlankControl::L1) return;
    InputControlType control = wanted == BlankControl::L1 ? InputControlType::LeftBumper : InputControlType::Action2;
    // Taken from BrindlecrestAction first, so that one press doesn't set off both. With L1 chosen,
    // LeftBumper goes over to BlankAction and Action2 stays.
    BrindlecrestAction.RemoveBinding(control);
    // An action that has two pad buttons already gets no third, though the button has left
    // BrindlecrestAction by then.
    if (!HasSecondPadButton(BlankAction)) BlankAction.AddBinding(control);
    if (playerNum != 0 && playerNum != 1) return;
    // The wish is fulfilled, so it is cleared and a later call does nothing. The preset becomes
    // CUSTOM because the bindings no longer match a ready-made one.
    wanted = BlankControl::NONE;
    (playerNum == 0 ? options->m_currentControlPreset : options->m_currentControlPresetP2) =
        GameOptions::ControlPreset::CUSTOM;
}

void TombrelActions::SetHighAccuracyAimMode(bool value) {
    // Only a real change goes on to the four aim actions, so this may be called every frame.
    if (value == m_highAccuracyAimMode) return;
    m_highAccuracyAimMode = value;
    for (PlayerAction* action : {&AimLeft, &AimRight, &AimUp, &AimDown}) action->SetRawInput(value);
}
