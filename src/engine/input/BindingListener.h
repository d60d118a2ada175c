#pragma once
#include <functional>
#include <optional>

#include "engine/input/BindingSource.h"

class PlayerAction;

// What an action listens for when it waits for a new binding, and what becomes of it.
struct BindingListenOptions {
    bool IncludeControllers = true;
    bool IncludeUnknownControllers = false;
    bool IncludeNonStandardControls = true;
    bool IncludeMouseButtons = false;
    bool IncludeMouseScrollWheel = false;
    bool IncludeKeys = true;
    // A modifier key is a binding of its own once it is let go; otherwise it waits for the key that it goes with.
    bool IncludeModifiersAsFirstClassKeys = false;
    int MaxAllowedBindingsPerType = 0;  // older ones make room; 0 for any number
    // False when the action shall not add the binding itself; it listens on until it is told to stop.
    std::function<bool(PlayerAction*, const BindingSource&)> OnBindingFound;
    std::function<void(PlayerAction*, const BindingSource&)> OnBindingAdded;
};

// Finds what a player presses for a new binding, from frame to frame.
class BindingListener {
public:
    // What was pressed in this frame, of the kinds that the options name.
    std::optional<BindingSource> Find(const BindingListenOptions& options);

private:
    std::optional<BindingSource> FindKey(const BindingListenOptions& options);
    std::optional<BindingSource> FindModifier();

    KeyCode m_modifier = KeyCode::None;  // went down and is held
    bool m_wasFocused = true;
};
