#pragma once
#include "items/PlayerItem.h"

// Throws a hook. Another use, also one that a teleport causes, ends it.
class GrapplingHookItem : public PlayerItem {};
