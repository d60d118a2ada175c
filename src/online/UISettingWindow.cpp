#include "online/UISettingWindow.h"

CLASS(UISettingWindow, UIWindowBase);
