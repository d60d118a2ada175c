/*
 * Converts between UTF-8 and single characters. Next decodes one character and Append encodes one;
 * the conversions of whole texts are loops over these two. Broken input never stops the decoding,
 * since Next moves on by at least one byte.
 */
#include "engine/text/Utf8.h"

// The position must lie inside the text. It passes the first byte at once and the others only
// after all checks, so after a broken sequence reading resumes at its second byte.
char32_t Utf8::Next(std::string_view text, size_t& position) {
    constexpr char32_t kUnreadable = 0xfffd;
    auto first = static_cast<unsigned char>(text[position++]);
    if (first < 0x80) return first;
    // How many bytes follow. 0xc0, 0xc1 and those from 0xf5 can't begin a valid character, nor can
    // a following byte.
    int more = first >= 0xc2 && first < 0xe0   ? 1
               : first >= 0xe0 && first < 0xf0 ? 2
               : first >= 0xf0 && first < 0xf5 ? 3
                                               : 0;
    if (more == 0 || position + more > text.size()) return kUnreadable;
    // Drops the length marks of the first byte. For c3 a9 this leaves 3, and the loop makes 3 << 6
    // | 0x29, which is 0xe9.
    char32_t character = first & (0x3f >> more);
    for (int i = 0; i < more; ++i) {
        auto next = static_cast<unsigned char>(text[position + i]);
        if ((next & 0xc0) != 0x80) return kUnreadable;
        character = character << 6 | (next & 0x3f);
    }
    // By the number of following bytes; a smaller character was written longer than needed, as in
    // e0 80 80.
    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
    bool isHalfPair = character >= 0xd800 && character < 0xe000;
    if (character < kSmallest[more] || isHalfPair || character > 0x10ffff) return kUnreadable;
    position += more;
    return character;
}

// The character isn't checked. 0x20ac, for example, becomes e2 82 ac.
void Utf8::Append(std::string& text, char32_t character) {
    auto add = [&](char32_t bits) { text += static_cast<char>(bits); };
    if (character < 0x80) return add(character);
    if (character < 0x800) {
        add(0xc0 | character >> 6);
    } else {
        if (character < 0x10000) {
            add(0xe0 | character >> 12);
        } else {
            add(0xf0 | character >> 18);
            add(0x80 | (character >> 12 & 0x3f));
        }
        add(0x80 | (character >> 6 & 0x3f));
    }
    add(0x80 | (character & 0x3f));
}

std::u32string Utf8::ToCharacters(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    for (size_t at = 0; at < text.size();) characters += Next(text, at);
    return characters;
}

std::string Utf8::FromCharacters(std::u32string_view characters) {
    std::string text;
    text.reserve(characters.size());
    for (char32_t character : characters) Append(text, character);
    return text;
}

std::string Utf8::UpperCase(std::string_view text) {
    std::string upper(text);
    // Bytes of longer characters are 0x80 or above and stay untouched.
    for (char& letter : upper)
        if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
    return upper;
}

std::string Utf8::LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return lower;
}
