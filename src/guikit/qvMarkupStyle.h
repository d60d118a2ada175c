#pragma once
#include "engine/Core.h"

struct qvMarkupStyle {
    // "#" and hexadecimal digits, or a name; the default when nobody knows the name.
    static Color ParseColor(const std::string& color, Color defaultColor);
};
