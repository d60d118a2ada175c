/*
 * Carries the login window's button actions; each may be left empty.
 */
#pragma once
#include <functional>

#include "engine/core/Object.h"

struct UILoginMenuWindowData : Object {
    std::function<void()> OnLoginClick;
    std::function<void()> OnGuestClick;
    std::function<void()> OnLogoutClick;
};
