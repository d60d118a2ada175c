#pragma once
#include "engine/platform/DateTime.h"

// The online service's clock, in milliseconds of Unix time, as it was told with the login; before that, and without a
// service, the device's. Weeks are the service's, whatever the player has set here.
struct ServiceClock {
    static int64_t Now() { return DateTime::UnixMilliseconds() + s_ahead; }
    static void Set(int64_t time) { s_ahead = time - DateTime::UnixMilliseconds(); }

private:
    static inline int64_t s_ahead = 0;
};
