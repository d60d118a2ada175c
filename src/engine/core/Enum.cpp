/*
 * Turns the source text of an enumeration into names with numbers, which are then looked up by
 * walking the list. The constructor cuts the text at commas, each entry at =, its value at | and
 * each part at <<; an entry without a value gets the number after the previous one. The names are
 * views into the source text, which therefore has to outlive the object.
 */
#include "engine/core/Enum.h"

#include <cstdlib>

#include "engine/core/Log.h"

namespace {
std::string_view Trim(std::string_view text) {
    size_t begin = text.find_first_not_of(" \n\t()");
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(" \n\t()") - begin + 1);
}

// Cuts off the text up to the separator and returns it.
std::string_view Next(std::string_view& rest, std::string_view separator) {
    size_t end = rest.find(separator);
    std::string_view piece = rest.substr(0, end);
    rest = end == std::string_view::npos ? std::string_view() : rest.substr(end + separator.size());
    return Trim(piece);
}
}  // namespace

EnumNames::EnumNames(const char* name, const char* source) : m_name(name) {
    auto number = [&](std::string_view text) -> int {
        // Earlier names are tried before digits: in "A = 1, B, C = A | 4", B becomes 2 and C
        // becomes 1 | 4 = 5.
        if (std::optional<int> earlier = ValueOf(text)) return *earlier;
        char* end;
        std::string copy(text);
        // Base 0 reads 0x10 as 16, and a number with a leading 0 as octal.
        long long value = std::strtoll(copy.c_str(), &end, 0);
        if (end == copy.c_str()) Fatal(Format("{0}: can't read the number '{1}'", name, text));
        return static_cast<int>(value);
    };
    auto shifted = [&](std::string_view text) {
        int value = number(Next(text, "<<"));
        return text.empty() ? value : value << number(Trim(text));
    };

    int next = 0;
    for (std::string_view rest = source; !rest.empty();) {
        std::string_view entry = Next(rest, ",");
        if (entry.empty()) continue;
        std::string_view entryName = Next(entry, "=");
        if (!entry.empty()) {
            next = 0;
            while (!entry.empty()) next |= shifted(Next(entry, "|"));
        }
        m_entries.push_back({entryName, next++});
    }
}

std::string_view EnumNames::TextOf(int value) const {
    for (const Entry& entry : m_entries)
        if (entry.value == value) return entry.name;
    return {};
}

std::optional<int> EnumNames::ValueOf(std::string_view text) const {
    for (const Entry& entry : m_entries)
        if (entry.name == text) return entry.value;
    return std::nullopt;
}

std::vector<int> EnumNames::Values() const {
    std::vector<int> values;
    for (const Entry& entry : m_entries) values.push_back(entry.value);
    return values;
}
