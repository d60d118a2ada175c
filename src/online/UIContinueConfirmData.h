/*
 * Carries a mode and one action for each of two answers.
 */
#pragma once
#include <functional>

#include "engine/core/Object.h"

struct UIContinueConfirmData : Object {
    int Mode = 0;  // a NetGameModeEnum
    std::function<void()> LeaveAction;
    std::function<void()> ContinueAction;
};
