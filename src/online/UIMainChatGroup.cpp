#include "online/UIMainChatGroup.h"

#include "engine/platform/ScreenKeyboard.h"

CLASS(UIMainChatGroup, UIElementBase);
