#pragma once
#include "guikit/qvComponentMemberInfo.h"

class qvControl;
class qvKeyEventArgs;
enum class KeyCode : int;

// Calls a method of a component when a key goes down on a control.
class qvControlKeyBinding : public Component, public IDataBindingComponent {
public:
    Ref<qvControl> control;
    ::KeyCode keyCode{};
    // Each is held, or isn't.
    bool shiftPressed = false;
    bool altPressed = false;
    bool controlPressed = false;
    qvComponentMemberInfo target;

    qvControl* Control() const { return control; }
    void SetControl(qvControl* value);
    const qvComponentMemberInfo& Target() const { return target; }
    void SetTarget(const qvComponentMemberInfo& value);

    bool IsBound() const override { return m_isBound; }
    void Bind() override;
    void Unbind() override;
    void WhenStarted() override;

private:
    void eventSource_KeyDown(qvControl* sourceControl, qvKeyEventArgs* args);

    bool m_isBound = false;
};
