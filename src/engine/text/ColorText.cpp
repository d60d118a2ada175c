/*
 * Turns the text of a colour into its value, from a table of names or from hexadecimal digits.
 * Both ways end in FromBits, which takes red in the highest byte and alpha in the lowest. A static
 * initializer also hands the parser to the type information of Color and Color32, so that fields
 * of these types can be read from text.
 */
#include "engine/text/ColorText.h"

#include <algorithm>
#include <charconv>
#include <cstdint>

#include "engine/core/Class.h"

namespace {
struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};
constexpr NamedColor kNamedColors[] = {
    {"aqua", 0x00ffff},   {"black", 0x000000}, {"blue", 0x0000ff},   {"brown", 0xa52a2a},  {"cyan", 0x00ffff},
    {"gray", 0x808080},   {"green", 0x008000}, {"grey", 0x808080},   {"lime", 0x00ff00},   {"magenta", 0xff00ff},
    {"navy", 0x000080},   {"olive", 0x808000}, {"orange", 0xffa500}, {"purple", 0x800080}, {"red", 0xff0000},
    {"silver", 0xc0c0c0}, {"teal", 0x008080},  {"white", 0xffffff},  {"yellow", 0xffff00},
};

Color32 FromBits(uint32_t rgba) {
    auto channel = [rgba](int shift) { return static_cast<uint8_t>(rgba >> shift & 0xff); };
    return {channel(24), channel(16), channel(8), channel(0)};
}
}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
    if (!text.starts_with('#')) {
        // Names must match exactly, so "Red" isn't found.
        auto found = std::ranges::find(kNamedColors, text, &NamedColor::name);
        if (found == std::end(kNamedColors)) return std::nullopt;
        return FromBits(found->rgb << 8 | 0xff);
    }
    text.remove_prefix(1);
    uint32_t bits = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    // Refuses "#" alone, a number too large for 32 bits, and digits followed by something else, as
    // in "#12345g".
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    // Six digits lack alpha and get a full one: 1a2b3c becomes 0x1a2b3cff. Other lengths such as
    // "#fff" are refused, though their digits are readable.
    if (text.size() == 6) return FromBits(bits << 8 | 0xff);
    if (text.size() == 8) return FromBits(bits);
    return std::nullopt;
}

// Content writes colours like this too.
template <class T>
static bool ReadColor(void* color, std::string_view text) {
    std::optional<Color> parsed = ParseColor(text);
    // A text that is no colour leaves the old value as it was.
    if (parsed) *static_cast<T*>(color) = T(*parsed);
    return parsed.has_value();
}
// The variable is there just so that the assignments run at program start.
[[maybe_unused]] static const bool s_areColorsReadable =
    (RecordInfoOf<Color>.fromText = &ReadColor<Color>, RecordInfoOf<Color32>.fromText = &ReadColor<Color32>, true);
