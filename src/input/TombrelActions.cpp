#include "input/TombrelActions.h"

#include "engine/input/InputDevice.h"

CLASS(TombrelActions, PlayerActionSet);

TombrelActions::TombrelActions() {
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
    return MenuSelectAction.WasPressed() || PauseAction.WasPressed() || CancelAction.WasPressed();
}

bool TombrelActions::AnyActionPressed() const {
    return std::ranges::any_of(Actions(), [](const PlayerAction* action) { return action->WasPressed(); });
}

bool TombrelActions::CheckBothSticksButton() const {
    InputDevice* device = Device();
    if (!device) return false;
    const InputControl& left = device->Control(InputControlType::LeftStickButton);
    const InputControl& right = device->Control(InputControlType::RightStickButton);
    return (left.WasPressed() && right.IsPressed()) || (right.WasPressed() && left.IsPressed());
}

bool TombrelActions::CheckAllFaceButtonsPressed() const {
    InputDevice* device = Device();
    int held = 0;
    for (InputControlType control :
         {InputControlType::Action1, InputControlType::Action2, InputControlType::Action3, InputControlType::Action4})
        if (device && device->Control(control).IsPressed()) ++held;
    return held > 2;
}

PlayerAction* TombrelActions::GetActionFromType(TombrelActionType type) {
    PlayerAction* const actions[] = {&Left,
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
    auto number = static_cast<size_t>(type);
    return number < std::size(actions) ? actions[number] : nullptr;
}
void TombrelActions::InitializeDefaults() { NotBuiltYet(); }
void TombrelActions::ReinitializeMenuDefaults() { NotBuiltYet(); }
InputControlType TombrelActions::LocalizedMenuSelectAction() { return NotBuiltYet(); }
InputControlType TombrelActions::LocalizedMenuCancelAction() { return NotBuiltYet(); }
void TombrelActions::PostProcessAdditionalBlankControls(int playerNum) { NotBuiltYet(); }
void TombrelActions::SetHighAccuracyAimMode(bool value) { NotBuiltYet(); }
