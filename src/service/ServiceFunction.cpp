/*
 * Small tools that the service's parts share: clocks in milliseconds, secrets with their digests,
 * and a check of text from outside. In step, Now follows the stepped time instead of the system's.
 */
#include "service/ServiceFunction.h"

#include <sodium.h>

#include <chrono>

#include "engine/math/Secret.h"
#include "engine/net/Budget.h"
#include "engine/net/Step.h"

int64_t ServiceTools::Now() {
    using namespace std::chrono;
    if (Step::IsOn()) return Step::UnixMilliseconds();
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

int64_t ServiceTools::Elapsed() { return static_cast<int64_t>(Budget::Now() * 1000); }

std::string ServiceTools::NewSecret() { return ::NewSecret(64); }

std::string ServiceTools::DigestOf(const std::string& secret) {
    std::string digest(crypto_generichash_BYTES, '\0');
    // Without a key, the same secret always gives the same digest, so one can be compared with
    // another. It is raw bytes, not text.
    crypto_generichash(reinterpret_cast<unsigned char*>(digest.data()), digest.size(),
                       reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), nullptr, 0);
    return digest;
}

// The bytes that follow in a letter that begins with this one; -1 when none does.
static int FollowersOf(unsigned char first) {
    if (first < 0x80) return 0;
    // C0 and C1 could only begin needlessly long forms, which UTF-8 forbids.
    if (first >= 0xC2 && first < 0xE0) return 1;
    if (first >= 0xE0 && first < 0xF0) return 2;
    return first >= 0xF0 && first < 0xF5 ? 3 : -1;
}

// Counts letters, not bytes: é has two bytes and counts once. Empty text passes.
bool ServiceTools::IsPlain(const std::string& text, size_t maxLetters) {
    size_t letters = 0;
    for (size_t i = 0; i < text.size(); ++letters) {
        const auto first = static_cast<unsigned char>(text[i++]);
        int followers = FollowersOf(first);
        if (first < ' ' || first == 0x7F || followers < 0) return false;
        // The end is tested first, so a letter cut short is refused without reading past the text.
        for (; followers > 0; --followers, ++i)
            if (i >= text.size() || (text[i] & 0xC0) != 0x80) return false;
    }
    return letters <= maxLetters;
}
