#include "guikit/qvMarkupStyle.h"

Color qvMarkupStyle::ParseColor(const std::string& color, Color defaultColor) { return NotBuiltYet(); }
