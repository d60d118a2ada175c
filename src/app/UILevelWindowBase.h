#pragma once
#include "app/UIWindowBase.h"

class EventBase;

// A window over the game, which closes before the next level is loaded and before all windows are hidden.
class UILevelWindowBase : public UIWindowBase {
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void OnCloseUIEvent(Object* sender, EventBase* event);
};
