#pragma once
#include <string>
#include <string_view>

namespace Utf8 {
// Reads the character at the position and moves past it. Bytes that are none become U+FFFD, one each.
char32_t Next(std::string_view text, size_t& position);
void Append(std::string& text, char32_t character);
// Changes A to Z only; for names that are compared without regard to capitals.
std::string LowerCase(std::string_view text);
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);
}  // namespace Utf8
