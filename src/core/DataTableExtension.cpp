/*
 * Turns the text of table cells into values, and splits text for the templates in the header.
 * Numbers go through ParseNumber, which throws a DataError for what it can't read in full.
 */
#include "core/DataTableExtension.h"

#include <charconv>

#include "engine/core/Log.h"
#include "engine/core/Value.h"

namespace DataTableExtension {
template <class T>
static void ParseNumber(std::string_view column, T& value) {
    value = 0;
    std::string_view text = Trim(column);
    // std::from_chars takes a minus but no plus. So " +12 " gives 12, while "12a" fails.
    if (text.starts_with('+')) text.remove_prefix(1);
    if (text.empty()) return;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size())
        throw DataError{Format("'{0}' should be a number", column)};
}

void Parse(std::string_view column, std::string& value) { value = Trim(column); }
void Parse(std::string_view column, int& value) { ParseNumber(column, value); }
void Parse(std::string_view column, float& value) { ParseNumber(column, value); }

// "a,,b" gives a, an empty piece and b; an empty text gives one empty piece. The pieces point into
// the text, which has to outlive them.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    size_t begin = 0;
    for (size_t end; (end = text.find_first_of(separators, begin)) != std::string_view::npos; begin = end + 1)
        pieces.push_back(text.substr(begin, end - begin));
    pieces.push_back(text.substr(begin));
    return pieces;
}

void FailForColumns() { throw DataError{"The row has too few columns"}; }
}  // namespace DataTableExtension
