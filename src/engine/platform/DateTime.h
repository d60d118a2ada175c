#pragma once
#include <cstdint>
#include <string>

// A point in time as the calendar names it.
struct DateTime {
    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0, millisecond = 0;
    int dayOfWeek = 0;  // 0 for Sunday

    // In runs that can be repeated, the first frame begins on 1 January 2024 and the place has no time zone.
    static DateTime Now();
    static DateTime UtcNow();
    // Since the beginning of 1970.
    static int64_t UnixMilliseconds();
    static DateTime FromUnix(int64_t milliseconds, bool isLocal);

    // In the notation of strftime: "%Y%m%d".
    std::string ToText(const char* format) const;
};
