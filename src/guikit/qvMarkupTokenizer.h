#pragma once
#include "guikit/qvMarkupToken.h"

struct qvMarkupTokenizer {
    // Knows the tags "color" and "sprite".
    static std::vector<qvMarkupToken> Tokenize(std::string_view source);
};

// The same for languages whose lines may break between any two characters.
struct qvJapaneseMarkupTokenizer {
    static std::vector<qvMarkupToken> Tokenize(std::string_view source);
};

// Knows no tags.
struct qvPlainTextTokenizer {
    static std::vector<qvMarkupToken> Tokenize(std::string_view source);
};
