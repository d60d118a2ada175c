/*
 * Turns a name into its bytes as decimal numbers joined by dots, and back: "Az" becomes "65.122".
 * Decoding passes over dots, and gives up on anything else that isn't a number up to 255.
 */
#include "cloud/PlayerNames.h"

#include <charconv>
#include <cstdint>

#include "engine/core/Log.h"

std::string CommonTool::EncodePlayerName(const std::string& playerName) {
    std::string encoded;
    for (char byte : playerName) {
        if (!encoded.empty()) encoded += '.';
        // Without the cast, bytes above 127 could come out negative where char is signed.
        encoded += std::to_string(static_cast<unsigned char>(byte));
    }
    return encoded;
}

std::string CommonTool::DecodePlayerName(const std::string& playerName) {
    std::string name;
    const char* const end = playerName.data() + playerName.size();
    for (const char* at = playerName.data(); at != end;) {
        uint8_t byte = 0;
        const auto [next, error] = std::from_chars(at, end, byte);
        if (*at == '.') {
            ++at;
        } else if (error == std::errc() && (next == end || *next == '.')) {
            // A number must run up to a dot or the end, so "65a" is refused rather than read as
            // "A".
            name += static_cast<char>(byte);
            at = next;
        } else {
            Log::Warning("'{0}' is no player's name", playerName);
            return "";
        }
    }
    return name;
}
