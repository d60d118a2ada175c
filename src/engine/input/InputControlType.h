#pragma once
#include "engine/core/Enum.h"

// The controls that a device can have, by their place on a pad: Action1 is the lowest of the four face buttons, then
// right, left and upper. The numbers are stored in content.
ENUM(InputControlType, None = 0, LeftStickUp = 1, LeftStickDown = 2, LeftStickLeft = 3, LeftStickRight = 4,
     LeftStickButton = 5, RightStickUp = 6, RightStickDown = 7, RightStickLeft = 8, RightStickRight = 9,
     RightStickButton = 10, RightStick2Up = 11, RightStick2Down = 12, RightStick2Left = 13, RightStick2Right = 14,
     DPadUp = 15, DPadDown = 16, DPadLeft = 17, DPadRight = 18, LeftTrigger = 19, RightTrigger = 20, LeftBumper = 21,
     RightBumper = 22, Action1 = 23, Action2 = 24, Action3 = 25, Action4 = 26, Action5 = 27, Action6 = 28, Action7 = 29,
     Action8 = 30, Back = 100, Start = 101, Select = 102, System = 103, Options = 104, Pause = 105, LeftCommand = 110,
     RightCommand = 111, TouchPadButton = 112, LeftStickX = 300, LeftStickY = 301, RightStickX = 302, RightStickY = 303,
     RightStick2X = 305, RightStick2Y = 306,
     // Of devices whose layout isn't known.
     Analog0 = 400, Analog1 = 401, Analog2 = 402, Analog3 = 403, Analog4 = 404, Analog5 = 405, Analog6 = 406,
     Analog7 = 407, Analog8 = 408, Analog9 = 409, Button0 = 500, Button1 = 501, Button2 = 502, Button3 = 503,
     Button4 = 504, Button5 = 505, Button6 = 506, Button7 = 507, Button8 = 508, Button9 = 509, Button10 = 510,
     Button11 = 511, Button12 = 512, Button13 = 513, Button14 = 514, Button15 = 515, Button16 = 516, Button17 = 517,
     Button18 = 518, Button19 = 519,
     // Of the controls on the touch screen.
     RightStick3Up = 520, RightStick3Down = 521, RightStick3Left = 522, RightStick3Right = 523, RightStick3X = 524,
     RightStick3Y = 525, TapButtonPause = 526, TapButtonBook = 527, TapButtonDodge = 528, TapButtonQuick = 529,
     TapButtonInteract = 530, TapButtonReload = 531, TapButtonMap = 532, TapButtonUseItem = 533,
     TapButtonNextItem = 534, TapButtonNextWeapon = 535, RightStick4Up = 536, RightStick4Down = 537,
     RightStick4Left = 538, RightStick4Right = 539);
constexpr int kInputControlTypeCount = 540;
