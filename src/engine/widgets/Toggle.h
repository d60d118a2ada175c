#pragma once
#include "engine/widgets/Control.h"

// Is on or off. Of the toggles below a ToggleGroup, one alone is on.
class Toggle : public Control, public IPointerClick {
public:
    bool isOn = false;
    std::vector<Ref<GameObject>> marks;  // shown while it is on: a tick, the page of a tab
    Event<void(bool isOn)> OnValueChanged;

    void SetIsOn(bool value);

    void Submit() override;
    void OnPointerClick(const PointerEvent& event) override { Submit(); }
    void WhenCreated() override { ShowMarks(); }

private:
    void ShowMarks() const;
};

class ToggleGroup : public Component {
public:
    // Null when none is on.
    Toggle* ActiveToggle() const;
};
