#pragma once
#include "engine/Core.h"

ENUM(qvMarkupTokenType, Invalid = 0, Text = 1, Whitespace = 2, Newline = 3, StartTag = 4, EndTag = 5);

struct qvMarkupTokenAttribute;

// A word, a blank or a tag of a text, which must outlive it.
struct qvMarkupToken {
    qvMarkupTokenType TokenType = qvMarkupTokenType::Invalid;
    std::string_view Value;
    int StartOffset = 0;
    int Width = 0;  // in pixels of the font; set by renderers
    int Height = 0;
    std::vector<qvMarkupTokenAttribute> Attributes;

    int Length() const { return static_cast<int>(Value.size()); }
    int EndOffset() const { return StartOffset + Length() - 1; }
    // The case doesn't matter.
    bool Matches(std::string_view text) const;
    bool IsTag(qvMarkupTokenType type, std::string_view name) const { return TokenType == type && Matches(name); }
};
struct qvMarkupTokenAttribute {
    qvMarkupToken Key, Value;
};
