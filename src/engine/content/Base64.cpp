/*
 * Encodes bytes with libsodium, padded with = at the end.
 */
#include "engine/content/Base64.h"

#include <sodium.h>

std::string ToBase64(std::string_view bytes) {
    // The length counts a closing zero: 3 bytes need 5 characters.
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                      sodium_base64_VARIANT_ORIGINAL);
    text.pop_back();  // the closing zero
    return text;
}
