/*
 * Compares a token's text with a name after lowercasing both.
 */
#include "guikit/qvMarkupToken.h"

#include "engine/text/Utf8.h"

bool qvMarkupToken::Matches(std::string_view text) const { return Utf8::LowerCase(Value) == Utf8::LowerCase(text); }
