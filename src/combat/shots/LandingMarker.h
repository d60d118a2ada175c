#pragma once
#include "engine/Core.h"

// Marks a place on the floor for so many seconds, in which its clip plays once. Null without a template.
GameObject* ShowLandingMarker(GameObject* original, Vector2 place, float seconds);
