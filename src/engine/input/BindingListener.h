#pragma once
#include <optional>

#include "engine/input/PlayerAction.h"

// What was pressed in this frame, of the kinds that the options name.
std::optional<BindingSource> FindPressedBinding(const BindingListenOptions& options);
