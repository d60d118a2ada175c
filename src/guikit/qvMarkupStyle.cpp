/*
 * Reads the values that tags give as text: colours, sizes, font styles, alignments, decorations
 * and borders. Input that can't be read is not reported; a usual value, the first of an enum, or
 * red for bad hexadecimal digits takes its place. Relative values refer to what the caller passes
 * in, mostly the inherited style, and the functions share no changing state.
 */
#include "guikit/qvMarkupStyle.h"

#include <charconv>
#include <sstream>

#include "engine/text/Utf8.h"

::Color qvMarkupStyle::ParseColor(const std::string& color, ::Color defaultColor) {
    if (color.starts_with('#')) {
        uint32_t number = 0;
        const char* end = color.data() + color.size();
        auto [stop, error] = std::from_chars(color.data() + 1, end, number, 16);
        // All characters must be digits, so "#12g" and a lone "#" give red and not the default.
        if (error != std::errc() || stop != end) return ::Color::Red();
        // Each cast keeps the lowest byte: #FF8000 gives 255, 128 and 0.
        return Color32(static_cast<uint8_t>(number >> 16), static_cast<uint8_t>(number >> 8),
                       static_cast<uint8_t>(number));
    }
    static const std::pair<std::string_view, ::Color> kNamedColors[] = {
        {"aqua", Color32(0, 255, 255)},     {"black", Color32(0, 0, 0)},       {"blue", Color32(0, 0, 255)},
        {"cyan", Color32(0, 255, 255)},     {"fuchsia", Color32(255, 0, 255)}, {"gray", ::Color::Gray()},
        {"green", Color32(0, 255, 0)},      {"lime", Color32(0, 255, 0)},      {"magenta", Color32(255, 0, 255)},
        {"maroon", Color32(128, 0, 0)},     {"navy", Color32(0, 0, 128)},      {"olive", Color32(128, 128, 0)},
        {"orange", Color32(255, 165, 0)},   {"purple", Color32(128, 0, 128)},  {"red", Color32(255, 0, 0)},
        {"silver", Color32(192, 192, 192)}, {"teal", Color32(0, 128, 128)},    {"white", Color32(255, 255, 255)},
        {"yellow", Color32(255, 235, 4)}};
    // Colour names may be written in any case; the other words read here must match exactly.
    std::string name = Utf8::LowerCase(color);
    for (const auto& [known, value] : kNamedColors)
        if (name == known) return value;
    return defaultColor;
}

int qvMarkupStyle::ParseSize(std::string_view text, int usual) {
    // A lone "%" has no number and falls through to the usual size.
    const bool isPart = text.size() > 1 && text.ends_with('%');
    if (isPart)
        text.remove_suffix(1);
    else if (text.ends_with("px"))
        text.remove_suffix(2);
    int number = 0;
    auto [stop, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the text: "20px" gives 20, but "1.5" stops at the point and gives the
    // usual size, as does a number too large for an int.
    if (error != std::errc() || stop != text.data() + text.size()) return usual;
    // Multiplies first, since a division first would lose the fraction: 150% of 16 gives 24, and
    // 50% of 15 gives 7.
    return isPart ? number * usual / 100 : number;
}

::FontStyle qvMarkupStyle::ParseFontStyle(std::string_view text, ::FontStyle usual) {
    if (text == "normal") return ::FontStyle::Normal;
    const int added = static_cast<int>(text == "bold" ? ::FontStyle::Bold : ::FontStyle::Italic);
    // Bold and italic add to what is there, so italic within bold gives both. Only "normal" takes
    // them away.
    return text == "bold" || text == "italic" ? static_cast<::FontStyle>(static_cast<int>(usual) | added) : usual;
}

template <class T>
static T Named(std::string_view text, std::initializer_list<std::pair<std::string_view, T>> names) {
    for (const auto& [name, value] : names)
        if (text == name) return value;
    // The value 0, which is Left, Baseline or None. That is why the lists below don't name those
    // words.
    return T();
}

qvMarkupTextAlign qvMarkupStyle::ParseTextAlignment(std::string_view text) {
    using enum qvMarkupTextAlign;
    return Named<qvMarkupTextAlign>(text, {{"right", Right}, {"center", Center}, {"justify", Justify}});
}

qvMarkupVerticalAlign qvMarkupStyle::ParseVerticalAlignment(std::string_view text) {
    using enum qvMarkupVerticalAlign;
    return Named<qvMarkupVerticalAlign>(text,
                                        {{"top", Top}, {"center", Middle}, {"middle", Middle}, {"bottom", Bottom}});
}

qvMarkupTextDecoration qvMarkupStyle::ParseTextDecoration(std::string_view text) {
    using enum qvMarkupTextDecoration;
    return Named<qvMarkupTextDecoration>(
        text, {{"underline", Underline}, {"overline", Overline}, {"line-through", LineThrough}});
}

qvMarkupBorders qvMarkupBorders::Parse(std::string_view text) {
    std::vector<int> sides;
    std::istringstream parts{std::string(text)};
    // There is no usual size here, so a percentage or an unreadable part counts as 0 but still
    // holds its place.
    for (std::string part; parts >> part;) sides.push_back(qvMarkupStyle::ParseSize(part, 0));
    switch (sides.size()) {
        case 1: return {{sides[0], sides[0], sides[0], sides[0]}};
        // The fields run left, right, top, bottom, unlike the text: "10 20" gives 10 above and
        // below and 20 at the sides.
        case 2: return {{sides[1], sides[1], sides[0], sides[0]}};
        case 3: return {{sides[1], sides[1], sides[0], sides[2]}};
        // "1 2 3 4" gives 4 left, 2 right, 1 above and 3 below.
        case 4: return {{sides[3], sides[1], sides[0], sides[2]}};
        default: return {};
    }
}
