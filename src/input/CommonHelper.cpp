#include "input/CommonHelper.h"

#include "engine/input/Input.h"

static bool IsFirstTouchIn(TouchPhase phase) { return !Input::Touches().empty() && Input::Touches()[0].phase == phase; }

bool CommonHelper::GetMouseButton(int) { return !Input::Touches().empty(); }
bool CommonHelper::GetMouseButtonDown(int) { return IsFirstTouchIn(TouchPhase::Began); }
bool CommonHelper::GetMouseButtonUp(int) { return IsFirstTouchIn(TouchPhase::Ended); }
