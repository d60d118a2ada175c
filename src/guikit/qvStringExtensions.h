/*
 * Tells whether a text contains a pattern, comparing byte by byte.
 */
#pragma once
#include <algorithm>
#include <cctype>
#include <string_view>

namespace qvStringExtensions {
// An empty pattern is in every text.
inline bool Contains(std::string_view value, std::string_view pattern, bool caseInsensitive) {
    // The bytes are unsigned because std::tolower is undefined for negative values other than EOF.
    auto equal = [=](unsigned char a, unsigned char b) {
        return a == b || (caseInsensitive && std::tolower(a) == std::tolower(b));
    };
    // A search for nothing returns an empty range, which would otherwise look like a miss.
    return pattern.empty() || !std::ranges::search(value, pattern, equal).empty();
}
}  // namespace qvStringExtensions
using namespace qvStringExtensions;
