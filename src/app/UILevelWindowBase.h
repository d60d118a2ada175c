#pragma once
#include "app/UIWindowBase.h"

class EventBase;

// A window over the game, which closes before the next level is loaded and before all windows are hidden.
class UILevelWindowBase : public UIWindowBase {
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    // On small screens what is said to the player needs the window's place.
    static bool GivesWayToSpeech();

private:
    void OnCloseUIEvent(Object* sender, EventBase* event);
};
