#pragma once
#include "engine/Core.h"

class UIComponent;

class GameEntry : public Component {
public:
    // Null until the shell starts.
    static UIComponent* UI();
    static void SetUI(UIComponent* ui);

    static bool IsMultiplayerMode();

private:
    static inline Ref<UIComponent> s_ui;
};
