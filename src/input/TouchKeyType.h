#pragma once

// The controls on the touch screen that players can move.
enum class TouchKeyType : int {
    None = 0,
    LeftJoystick = 1,
    BlankBtn = 2,
    ReLoadBtn = 3,
    FireBtn = 4,
    RightRollBtn = 5,
    FuncBtn = 6,
    RollBtn = 7,
    UseItemBtn = 8,
    OldUseItemBtn = 9,
    OldUseWeapon = 10
};
