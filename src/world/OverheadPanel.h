#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class qvControl;

// Opens what the HUD shows over somebody's head, where it follows him. Null without a HUD.
inline constinit Question<qvControl*(GameObject* element, Transform* whom, float height)> AddOverheadPanel{
    [](GameObject*, Transform*, float) -> qvControl* { return nullptr; }};
