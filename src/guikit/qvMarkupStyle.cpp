#include "guikit/qvMarkupStyle.h"

#include <charconv>

#include "engine/text/Utf8.h"

Color qvMarkupStyle::ParseColor(const std::string& color, Color defaultColor) {
    if (color.starts_with('#')) {
        uint32_t number = 0;
        const char* end = color.data() + color.size();
        auto [stop, error] = std::from_chars(color.data() + 1, end, number, 16);
        if (error != std::errc() || stop != end) return Color::Red();
        return Color32(static_cast<uint8_t>(number >> 16), static_cast<uint8_t>(number >> 8),
                       static_cast<uint8_t>(number));
    }
    static const std::pair<std::string_view, Color> kNamedColors[] = {
        {"aqua", Color32(0, 255, 255)},     {"black", Color32(0, 0, 0)},       {"blue", Color32(0, 0, 255)},
        {"cyan", Color32(0, 255, 255)},     {"fuchsia", Color32(255, 0, 255)}, {"gray", Color::Gray()},
        {"green", Color32(0, 255, 0)},      {"lime", Color32(0, 255, 0)},      {"magenta", Color32(255, 0, 255)},
        {"maroon", Color32(128, 0, 0)},     {"navy", Color32(0, 0, 128)},      {"olive", Color32(128, 128, 0)},
        {"orange", Color32(255, 165, 0)},   {"purple", Color32(128, 0, 128)},  {"red", Color32(255, 0, 0)},
        {"silver", Color32(192, 192, 192)}, {"teal", Color32(0, 128, 128)},    {"white", Color32(255, 255, 255)},
        {"yellow", Color32(255, 235, 4)}};
    std::string name = Utf8::LowerCase(color);
    for (const auto& [known, value] : kNamedColors)
        if (name == known) return value;
    return defaultColor;
}
