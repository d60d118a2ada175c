/*
 * Switches a toggle, its marks and, when it goes on, the others of its group. Clicks come through
 * Submit, which refuses to switch off the one that is on in a group; SetIsOn itself does not
 * refuse.
 */
#include "engine/widgets/Toggle.h"

CLASS(Toggle, Control, isOn, marks);
CLASS(ToggleGroup, Component);

void Toggle::SetIsOn(bool value) {
    // Also keeps toggles that are already off from raising events when another goes on.
    if (isOn == value) return;
    isOn = value;
    ShowMarks();
    // Looked for only when switching on, so turning the others off doesn't spread further. Their
    // events come before this one's.
    const auto* group = value ? gameObject()->GetComponentInParent<ToggleGroup>() : nullptr;
    if (group)
        for (Toggle* other : group->gameObject()->GetComponentsInChildren<Toggle>(true))
            if (other != this) other->SetIsOn(false);
    OnValueChanged(value);
}

void Toggle::Submit() {
    // The one that is on in a group stays so until another one is.
    if (IsInteractable() && !(isOn && gameObject()->GetComponentInParent<ToggleGroup>())) SetIsOn(!isOn);
}

void Toggle::ShowMarks() const {
    for (const Ref<GameObject>& mark : marks)
        if (mark) mark->SetActive(isOn);
}

Toggle* ToggleGroup::ActiveToggle() const {
    auto toggles = gameObject()->GetComponentsInChildren<Toggle>(true);
    // The first one found, should several have been set on without SetIsOn.
    auto found = std::ranges::find_if(toggles, [](const Toggle* toggle) { return toggle->isOn; });
    return found == toggles.end() ? nullptr : *found;
}
