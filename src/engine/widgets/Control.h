#pragma once
#include "engine/core/Enum.h"
#include "engine/widgets/PointerEvents.h"
#include "engine/widgets/WidgetBranch.h"

ENUM(ControlState, Normal, Highlighted, Pressed, Selected, Disabled);

// The colours that a control takes on, with all that lies on it.
struct ControlTints {
    Color normal = {0.92f, 0.92f, 0.92f, 1};
    Color highlighted = Color::White();
    Color pressed = {0.7f, 0.7f, 0.7f, 1};
    Color selected = Color::White();
    Color disabled = {0.6f, 0.6f, 0.6f, 0.6f};
};

// The base of all that players press, push and type in. It stands beside a widget:
//     components:
//       - Image: {sprite: Widgets/Button, mode: Sliced, size: [240, 80]}
//       - Button
class Control : public WidgetBranch, public IPointerHover, public IPointerPress {
public:
    bool interactable = true;
    ControlTints tints;

    void SetInteractable(bool value);
    // False as well while a group above it doesn't allow it to react.
    bool IsInteractable() const;
    ControlState State() const;

    // What the pad and the keys do to the selected control: they push it in one of four directions, which moves the
    // selection unless the control has a use for it, and they press it.
    virtual bool Push(Vector2 direction) { return false; }
    virtual void Submit() {}

    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerLeave(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

    void Apply(WidgetSurroundings& surroundings) const override;
    void WhenDisabled() override;

protected:
    friend class Selection;

    // It is highlighted, pressed, selected or disabled, or no longer so.
    virtual void WhenStateChanged() { MarkChanged(); }

private:
    bool m_isHovered = false;
    bool m_isPressed = false;
};
