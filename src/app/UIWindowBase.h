#pragma once
#include "core/GameWindows.h"
#include "core/Overlays.h"
#include "engine/Core.h"
#include "engine/core/Enum.h"

// Windows of the groups above Default pop up over the game, but for the fly tips.
ENUM(UIGroupId, Default = 0, First = 1, Second = 2, FlyTips = 3, Cover = 100);

class InputField;

// The base of the online layer's windows, which GameEntry::UI() opens and closes. A window's object stays and is used
// again.
class UIWindowBase : public Component {
public:
    bool IsNeedFocus = false;    // takes the pad while it is open
    Ref<InputField> firstField;  // in which players with keys write at once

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

    // What it takes from the game while it is open. What isn't open has nothing, so there is nothing to give back.
    virtual OverlayClaims Claims() const;
    const Overlay& Place() const { return m_overlay; }
    // Something stronger comes: a fight, or the end of a life or a run.
    virtual void Withdraw() { Close(); }

    void WhenCreated() override { OnAwake(); }
    void WhenStarted() override { OnStart(); }
    void EachFrame() override { OnUpdate(); }

protected:
    // In the first field.
    void BeginWriting();

private:
    friend class UIComponent;
    void LieOverGame();

    Overlay m_overlay;
};
