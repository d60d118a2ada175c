#include "engine/content/Base64.h"

#include <cstdint>

std::string ToBase64(std::string_view bytes) {
    static constexpr char kSigns[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        uint32_t group = 0;
        for (size_t j = i; j < i + 3; ++j) group = group << 8 | (j < bytes.size() ? uint8_t(bytes[j]) : 0);
        for (size_t j = 0; j < 4; ++j) text += i + j <= bytes.size() ? kSigns[group >> (18 - 6 * j) & 63] : '=';
    }
    return text;
}
