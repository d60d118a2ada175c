#pragma once
#include "guikit/qvMarkupElement.h"

// Reads texts with tags as "<b>" and "<font color='red' size='20'>", and characters as "&lt;". Any end tag closes the
// innermost tag that is open.
struct qvMarkupParser {
    static std::vector<Ref<qvMarkupElement>> Parse(std::string_view source);
};

struct qvMarkupEntity {
    // Puts the characters in place of their names.
    static std::string Replace(std::string text);
};
