#pragma once
#include "engine/Core.h"

// Cuts a sprite on the map down to what the map shows.
class MinimapSpriteClipper : public Component {};
