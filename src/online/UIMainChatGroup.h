#pragma once
#include "app/UIElementBase.h"

class ScreenKeyboard;

// The chat in the main window.
class UIMainChatGroup : public UIElementBase {
public:
    // While a line is typed.
    static inline Ref<ScreenKeyboard> touchScreenKeyboard;
};
