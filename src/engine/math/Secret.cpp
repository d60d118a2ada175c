/*
 * Turns random bytes from libsodium into hexadecimal text.
 */
#include "engine/math/Secret.h"

#include <sodium.h>

std::string NewSecret(size_t digits) {
    // 32 digits take 16 bytes and 33 characters, as sodium_bin2hex ends its text with a zero.
    std::string bytes(digits / 2, '\0'), text(digits + 1, '\0');
    randombytes_buf(bytes.data(), bytes.size());
    sodium_bin2hex(text.data(), text.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    text.resize(digits);
    return text;
}
