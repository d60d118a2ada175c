#pragma once
#include "app/UIWindowId.h"
#include "engine/Core.h"
#include "engine/core/AnyValue.h"
#include "engine/core/Enum.h"

// Windows of the groups above Default pop up over the game, but for the fly tips.
ENUM(UIGroupId, Default = 0, First = 1, Second = 2, FlyTips = 3, Cover = 100);

// What a window is opened with; each window says what it takes.
using UIWindowData = std::vector<AnyValue>;

// The base of the online layer's windows, which GameEntry::UI() opens and closes. A window's object stays and is used
// again.
class UIWindowBase : public Component {
public:
    bool IsNeedFocus = false;  // takes the pad while it is open

    virtual UIWindowId WindowId() const = 0;
    virtual UIGroupId GroupId() const = 0;

    // The first OnOpen comes before OnStart; OnClose comes for windows that aren't open, too. Overriding methods call
    // these.
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnOpen(const UIWindowData& data);
    virtual void OnUpdate() {}
    virtual void OnClose();
    virtual void OnFocus() {}
    virtual void OnUnfocus() {}

    void Close();
    void FocusUI();
    void UnFocusUI();

    // The controls on the touch screen.
    void EnableInputTouch();
    void DisableInputTouch();
    void ToggleInputTouch(bool isOn);

    // The game's time stands still, except in a game for two, until it may go on.
    void StopGame();
    void LetGameGoOn();

    void WhenCreated() override { OnAwake(); }
    void WhenStarted() override { OnStart(); }
    void EachFrame() override { OnUpdate(); }
};
