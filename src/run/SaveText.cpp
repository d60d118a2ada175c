/*
 * Splits the text of a save file into version and body, and unscrambles the body where needed.
 * Read takes off the byte order mark and the version line, if there are any, then asks
 * IsDataEncrypted whether Decrypt has to run. Both get their key from FixSecret.
 */
#include "run/SaveText.h"

#include <charconv>

#include "engine/content/TextAsset.h"
#include "engine/core/Value.h"
#include "engine/text/TextParts.h"
#include "engine/text/Utf8.h"
#include "run/OrvikResources.h"

namespace {
// Without the marks at its ends. Its letters are ASCII, so that a scrambled text is a text too.
std::string_view FixSecret() {
    auto* secret = OrvikResources::Load<TextAsset>("SaveKey");
    std::string_view key = secret ? Trim(secret->Text()) : "";
    bool isMarked = key.size() > 2 && key.front() == key.back();
    return isMarked ? key.substr(1, key.size() - 2) : key;
}
}  // namespace

SaveText SaveText::Read(std::string_view text) {
    constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF", kStart = "version: ";
    SaveText read;
    if (text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());
    if (text.starts_with(kStart)) {
        size_t lineEnd = std::min(text.find('\n'), text.size());
        std::string_view number = Trim(text.substr(0, lineEnd).substr(kStart.size()));
        auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), read.version);
        if (error != std::errc() || end != number.data() + number.size()) throw DataError{std::string(number)};
        text.remove_prefix(std::min(lineEnd + 1, text.size()));
    }
    read.body = IsDataEncrypted(text) ? Decrypt(text) : std::string(text);
    return read;
}

bool SaveText::IsDataEncrypted(std::string_view text) {
    if (text.empty() || text.front() == '{') return false;
    // A record starts with a brace, so a scrambled one starts with that brace XORed with the key's
    // first letter.
    std::string_view key = FixSecret();
    return !key.empty() && text.front() == (key.front() ^ '{');
}

// Each half of a character that UTF-16 writes as a pair takes a letter of the key.
std::string SaveText::Decrypt(std::string_view text) {
    std::string_view key = FixSecret();
    std::string result;
    size_t place = 0;
    // The key must not be empty here, or % would divide by zero; Read asks IsDataEncrypted first,
    // which rules that out.
    auto next = [&] { return static_cast<char32_t>(key[place++ % key.size()]); };
    for (size_t position = 0; position < text.size();) {
        char32_t character = Utf8::Next(text, position);
        if (character >= 0x10000) {
            // Two statements, as the first letter has to go to the upper half. An ASCII letter has
            // seven bits, so the result stays at 0x10000 or more and a second pass takes this
            // branch again.
            char32_t halves = (character - 0x10000) ^ next() << 10;
            character = (halves ^ next()) + 0x10000;
        } else {
            character ^= next();
        }
        Utf8::Append(result, character);
    }
    return result;
}
