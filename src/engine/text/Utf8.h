#pragma once
#include <string>
#include <string_view>

namespace Utf8 {
// Reads the character at the position and moves past it. Bytes that are none become U+FFFD, one each.
char32_t Next(std::string_view text, size_t& position);
void Append(std::string& text, char32_t character);
// They change A to Z only; for names.
std::string LowerCase(std::string_view text);
std::string UpperCase(std::string_view text);
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);
}  // namespace Utf8
