/*
 * Gathers the player's controls in one set: each PlayerAction member is built with a pointer to
 * the set and a name, and each PlayerTwoAxisAction joins four of them into a direction. Callers
 * that hold only a number from the enum go through GetActionFromType and have to expect null. The
 * numbers don't follow the order of the members: SelectLeft is 20 but is declared before
 * ShootAction, while Shoot is 8. One order therefore can't stand in for the other. The other
 * methods set up, reset or filter bindings, or answer a question with a bool.
 */
#pragma once
#include "engine/Core.h"
#include "engine/input/PlayerActionSet.h"

// The actions by number, for what refers to them in content and in buffers.
ENUM(TombrelActionsTombrelActionType, Left = 0, Right = 1, Up = 2, Down = 3, AimLeft = 4, AimRight = 5, AimUp = 6,
     AimDown = 7, Shoot = 8, Brindlecrest = 9, Interact = 10, Reload = 11, UseItem = 12, Map = 13, CycleGunUp = 14,
     CycleGunDown = 15, CycleItemUp = 16, CycleItemDown = 17, Duzevudir = 18, Pause = 19, SelectLeft = 20,
     SelectRight = 21, SelectUp = 22, SelectDown = 23, Cancel = 24, DropGun = 25, EquipmentMenu = 26, Blank = 27,
     GunQuickEquip = 28, MenuInteract = 29, DropItem = 30, MinimapZoomIn = 31, MinimapZoomOut = 32, SwapDualGuns = 33,
     PunchoutDodgeLeft = 34, PunchoutDodgeRight = 35, PunchoutBlock = 36, PunchoutDuck = 37, PunchoutPunchLeft = 38,
     PunchoutPunchRight = 39, PunchoutSuper = 40, FunctionInteract = 41, SwapGunTrigger = 42, RollLeft = 43,
     RollRight = 44, RollUp = 45, RollDown = 46, RollLeft3 = 47, RollRight3 = 48, RollUp3 = 49, RollDown3 = 50,
     SwapItemTrigger = 51);

// All that a player can do with pad, keyboard or touch screen. The names are those under which bindings are saved.
class TombrelActions : public PlayerActionSet {
public:
    using TombrelActionType = TombrelActionsTombrelActionType;

    TombrelActions();

    // The base class is complete before the members are built, so passing this from here on is
    // allowed. The members are built from top to bottom.
    PlayerAction Left{this, "Move Left"};
    PlayerAction Right{this, "Move Right"};
    PlayerAction Up{this, "Move Up"};
    PlayerAction Down{this, "Move Down"};
    // Has to stay below its four directions, which are built first for that reason. The arguments
    // run Left, Right, Down, Up, whereas the members above have Up before Down.
    PlayerTwoAxisAction Move{this, Left, Right, Down, Up};
    PlayerAction AimLeft{this, "Aim Left"};
    PlayerAction AimRight{this, "Aim Right"};
    PlayerAction AimUp{this, "Aim Up"};
    PlayerAction AimDown{this, "Aim Down"};
    PlayerTwoAxisAction Aim{this, AimLeft, AimRight, AimDown, AimUp};
    // Selecting has four directions of its own, so its bindings are saved apart from those of Move
    // and Aim.
    PlayerAction SelectLeft{this, "Select Left"};
    PlayerAction SelectRight{this, "Select Right"};
    PlayerAction SelectUp{this, "Select Up"};
    PlayerAction SelectDown{this, "Select Down"};
    PlayerTwoAxisAction SelectAxis{this, SelectLeft, SelectRight, SelectDown, SelectUp};
    // With the roll stick, and with a swipe.
    PlayerAction RollLeft{this, "Roll Left"};
    PlayerAction RollRight{this, "Roll Right"};
    PlayerAction RollUp{this, "Roll Up"};
    PlayerAction RollDown{this, "Roll Down"};
    PlayerTwoAxisAction Roll{this, RollLeft, RollRight, RollDown, RollUp};
    // A second set of roll directions. The 3 in the names keeps their saved bindings apart from
    // those of Roll.
    PlayerAction RollLeft3{this, "Roll Left3"};
    PlayerAction RollRight3{this, "Roll Right3"};
    PlayerAction RollUp3{this, "Roll Up3"};
    PlayerAction RollDown3{this, "Roll Down3"};
    PlayerTwoAxisAction Roll3{this, RollLeft3, RollRight3, RollDown3, RollUp3};

    PlayerAction ShootAction{this, "Shoot"};
    // Saved as "Dodge Roll", not under the member's name. Changing the text would cut the action
    // off from the bindings players have already saved.
    PlayerAction BrindlecrestAction{this, "Dodge Roll"};
    PlayerAction InteractAction{this, "Interact"};
    PlayerAction CancelAction{this, "Cancel"};
    PlayerAction ReloadAction{this, "Reload"};
    PlayerAction UseItemAction{this, "Use Item"};
    PlayerAction MapAction{this, "Map"};
    PlayerAction GunUpAction{this, "Cycle Gun Up"};
    PlayerAction GunDownAction{this, "Cycle Gun Down"};
    PlayerAction ItemUpAction{this, "Cycle Item Up"};
    PlayerAction ItemDownAction{this, "Cycle Item Down"};
    PlayerAction DuzevudirAction{this, "Duzevudir"};
    PlayerAction PauseAction{this, "Pause"};
    PlayerAction DropGunAction{this, "Drop Gun"};
    PlayerAction DropItemAction{this, "Drop Item"};
    PlayerAction EquipmentMenuAction{this, "Equipment Menu"};
    PlayerAction BlankAction{this, "Blank"};
    PlayerAction GunQuickEquipAction{this, "Gun Quick Equip"};
    PlayerAction SwapDualGunsAction{this, "Swap Dual Guns"};
    PlayerAction MenuSelectAction{this, "Menu Select"};
    PlayerAction MinimapZoomInAction{this, "Minimap Zoom In"};
    PlayerAction MinimapZoomOutAction{this, "Minimap Zoom Out"};
    // In the boxing match.
    PlayerAction PunchoutDodgeLeft{this, "Dodge Left"};
    // The texts in this group leave out the member's prefix, so a new action elsewhere must not
    // take a plain name such as "Block" or "Duck" again.
    PlayerAction PunchoutDodgeRight{this, "Dodge Right"};
    PlayerAction PunchoutBlock{this, "Block"};
    PlayerAction PunchoutDuck{this, "Duck"};
    PlayerAction PunchoutPunchLeft{this, "Punch Left"};
    PlayerAction PunchoutPunchRight{this, "Punch Right"};
    PlayerAction PunchoutSuper{this, "Super"};
    // Of the touch screen.
    PlayerAction FunctionAction{this, "Function"};
    // This name and the two below are written without spaces, unlike the others, and must stay so
    // for saved bindings to match.
    PlayerAction SwapGunTriggerAction{this, "SwapGunTrigger"};
    PlayerAction SwapItemTriggerAction{this, "SwapItemTrigger"};
    // Has no number in the enum, so content that refers to actions by number has no value for it.
    PlayerAction ShareItemAction{this, "ShareItemAction"};

    // Null for none.
    PlayerAction* GetActionFromType(TombrelActionType type);

    void InitializeDefaults();
    void ReinitializeDefaults() { ResetBindings(); }
    // The preset binds nothing differently.
    void InitializeSwappedTriggersPreset() { ReinitializeDefaults(); }
    // Confirm and cancel change places in some languages.
    void ReinitializeMenuDefaults();
    // Static, as is its partner for cancel, so the buttons for the current language can be asked
    // for without a set of actions.
    static InputControlType LocalizedMenuSelectAction();
    static InputControlType LocalizedMenuCancelAction();
    void IgnoreBindingsOfType(BindingSourceType sourceType);
    void ClearBindingsOfType(BindingSourceType sourceType);
    // Moves the control that the options name from the roll to the blank, once.
    void PostProcessAdditionalBlankControls(int playerNum);

    bool IntroSkipActionPressed() const;
    bool AnyActionPressed() const;
    bool CheckBothSticksButton() const;
    bool CheckAllFaceButtonsPressed() const;

    // The aim stick without its dead zone.
    bool HighAccuracyAimMode() const { return m_highAccuracyAimMode; }
    void SetHighAccuracyAimMode(bool value);

private:
    // Off until SetHighAccuracyAimMode is called, so a new set starts with the dead zone in place.
    bool m_highAccuracyAimMode = false;
};
