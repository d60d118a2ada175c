/*
 * Reads numbers and texts one after the other from a block of bytes. Byte, Int and Text all go
 * through Take, which moves the start forward and throws at the end, so the calls must follow the
 * order in which the values were written.
 */
#include "service/MessageBytes.h"

#include <sodium.h>

#include "service/ServiceFunction.h"

std::string MessageBytes::FromBase64(const std::string& text) {
    // Four characters hold at most three bytes; padding makes it fewer, hence the resize below.
    std::string bytes(text.size() / 4 * 3, '\0');
    size_t size = 0;
    if (sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), text.data(), text.size(),
                          nullptr, &size, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0)
        throw kMalformed;
    bytes.resize(size);
    return bytes;
}

std::string_view MessageBytes::Take(size_t size) {
    if (size > m_bytes.size()) throw kMalformed;
    const std::string_view taken = m_bytes.substr(0, size);
    m_bytes.remove_prefix(size);
    return taken;
}

int MessageBytes::Byte() { return static_cast<unsigned char>(Take(1)[0]); }

int MessageBytes::Int() {
    uint32_t number = 0;
    int shift = 0;
    for (const char byte : Take(4)) {
        // The lowest byte comes first: 01 02 00 00 is 513.
        number |= static_cast<uint32_t>(static_cast<unsigned char>(byte)) << shift;
        shift += 8;
    }
    return static_cast<int>(number);
}

std::string MessageBytes::Text() {
    size_t size = 0;
    // The length comes in groups of seven bits, lowest first, and a set high bit says that another
    // follows: AC 02 is 44 + 2 * 128 = 300. A fifth byte is refused.
    for (int shift = 0;; shift += 7) {
        const int byte = Byte();
        if (shift > 21) throw kMalformed;
        size |= static_cast<size_t>(byte & 0x7F) << shift;
        if (byte < 0x80) break;
    }
    return std::string(Take(size));
}
