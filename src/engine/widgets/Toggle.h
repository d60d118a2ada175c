#pragma once
#include "engine/widgets/Control.h"

// Is on or off. Of the toggles below a ToggleGroup, one alone is on.
class Toggle : public Control, public IPointerClick {
public:
    bool isOn = false;
    Ref<GameObject> mark;  // shown while it is on
    Event<void(bool isOn)> OnValueChanged;

    void SetIsOn(bool value);

    void Submit() override;
    void OnPointerClick(const PointerEvent& event) override { Submit(); }
    void WhenCreated() override { ShowMark(); }

private:
    void ShowMark() const;
};

class ToggleGroup : public Component {
public:
    bool allowsNone = false;  // the one that is on can be switched off

    // Null when none is on.
    Toggle* ActiveToggle() const;
};
