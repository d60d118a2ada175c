#include "guikit/qvMarkupToken.h"

bool qvMarkupToken::Matches(std::string_view text) const { return NotBuiltYet(); }
