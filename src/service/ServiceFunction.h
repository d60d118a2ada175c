#pragma once
#include <cstdint>
#include <string>

// Who asks a function of the service.
struct Caller {
    std::string id;  // of the account; empty before the login
    std::string address;
};

// Ends a function that doesn't do what it was asked. Players read the text of the key.
struct Refusal {
    int code;
    const char* reason;
};

// Codes of answers; those that nobody acts on differ only for readers of the log.
enum ServiceCode : int {
    kServiceSuccess = 100,
    kServiceBadRequest = 400,
    kServiceSessionEnded = 401,
    kServiceNotAllowed = 403,
    kServiceUnknown = 404,
    kServiceTaken = 409,
    kServiceTooLarge = 413,
    kServiceBusy = 429,
    kServiceFault = 500
};

inline constexpr Refusal kMalformed{kServiceBadRequest, "#T_SERVICE_REFUSED"};
inline constexpr Refusal kNotAllowed{kServiceNotAllowed, "#T_SERVICE_REFUSED"};
inline constexpr Refusal kUnknown{kServiceUnknown, "#T_SERVICE_REFUSED"};
inline constexpr Refusal kEnded{kServiceSessionEnded, "#T_SESSION_ENDED"};
inline constexpr Refusal kElsewhere{kServiceTaken, "#T_NEW_WINDOW_TIPS_18"};
inline constexpr Refusal kTooLarge{kServiceTooLarge, "#T_SERVICE_REFUSED"};
inline constexpr Refusal kFull{kServiceFault, "#T_SERVICE_SILENT"};  // the disk
inline constexpr Refusal kBusy{kServiceBusy, "#T_SERVICE_BUSY"};

// What the functions have in common.
namespace ServiceTools {
int64_t Now();      // milliseconds of Unix time
int64_t Elapsed();  // milliseconds by a clock that nobody sets
std::string NewSecret();
// From which nobody can find the secret itself.
std::string DigestOf(const std::string& secret);
// Whether the text is UTF-8 without control characters and no longer than that, in letters.
bool IsPlain(const std::string& text, size_t maxLetters);
}  // namespace ServiceTools
