/*
 * Numbers the keys of a keyboard, from None at 0 to Menu at 319. Letters carry the codes of their
 * small forms, so A is 97, while the keypad starts at 256, which keeps Pad1 at 257 apart from Key1
 * at 49. The numbers have gaps, such as 128 to 255, so one within the range need not be a key.
 */
#pragma once
#include "engine/core/Enum.h"

// The keys of a keyboard, named as on an American one. Those that write a character have its code as their number.
ENUM(KeyCode, None = 0, Backspace = 8, Tab = 9, Clear = 12, Return = 13, Pause = 19, Escape = 27, Space = 32,
     Quote = 39, Comma = 44, Minus = 45, Period = 46, Slash = 47, Key0 = 48, Key1 = 49, Key2 = 50, Key3 = 51, Key4 = 52,
     Key5 = 53, Key6 = 54, Key7 = 55, Key8 = 56, Key9 = 57, Semicolon = 59, Equals = 61, LeftBracket = 91,
     Backslash = 92, RightBracket = 93, Backquote = 96, A = 97, B = 98, C = 99, D = 100, E = 101, F = 102, G = 103,
     H = 104, I = 105, J = 106, K = 107, L = 108, M = 109, N = 110, O = 111, P = 112, Q = 113, R = 114, S = 115,
     T = 116, U = 117, V = 118, W = 119, X = 120, Y = 121, Z = 122, Delete = 127, Pad0 = 256, Pad1 = 257, Pad2 = 258,
     Pad3 = 259, Pad4 = 260, Pad5 = 261, Pad6 = 262, Pad7 = 263, Pad8 = 264, Pad9 = 265, PadPeriod = 266,
     PadDivide = 267, PadMultiply = 268, PadMinus = 269, PadPlus = 270, PadEnter = 271, PadEquals = 272, UpArrow = 273,
     DownArrow = 274, RightArrow = 275, LeftArrow = 276, Insert = 277, Home = 278, End = 279, PageUp = 280,
     PageDown = 281, F1 = 282, F2 = 283, F3 = 284, F4 = 285, F5 = 286, F6 = 287, F7 = 288, F8 = 289, F9 = 290,
     F10 = 291, F11 = 292, F12 = 293, F13 = 294, F14 = 295, F15 = 296, Numlock = 300, CapsLock = 301, ScrollLock = 302,
     RightShift = 303, LeftShift = 304, RightControl = 305, LeftControl = 306, RightAlt = 307, LeftAlt = 308,
     RightCommand = 309, LeftCommand = 310, Print = 316, Menu = 319);
// One more than the highest number, Menu at 319, so an array of this size can be indexed by any
// key.
constexpr int kKeyCount = 320;
