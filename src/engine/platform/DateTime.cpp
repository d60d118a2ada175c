/*
 * Turns the present moment into calendar fields, and those into text. The milliseconds come from
 * the shared step if it is on, else from the game's time in runs with fixed steps, else from the
 * system's clock.
 */
#include "engine/platform/DateTime.h"

#include <chrono>
#include <ctime>

#include "engine/net/Step.h"

int64_t DateTime::UnixMilliseconds() {
    if (Step::IsOn()) return Step::UnixMilliseconds();
    if (Time::HasFixedSteps()) return Step::kFirstDate + static_cast<int64_t>(Time::SecondsSinceStart() * 1000);
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

DateTime DateTime::Now() { return FromUnix(UnixMilliseconds(), !Time::HasFixedSteps()); }
DateTime DateTime::UtcNow() { return FromUnix(UnixMilliseconds(), false); }

DateTime DateTime::FromUnix(int64_t milliseconds, bool isLocal) {
    // The remainder takes the sign of the number, so it is lifted to 0 to 999 for times before
    // 1970: -1 gives a rest of 999 in second -1.
    int64_t rest = ((milliseconds % 1000) + 1000) % 1000;
    std::time_t seconds = (milliseconds - rest) / 1000;
    std::tm parts{};
    isLocal ? localtime_r(&seconds, &parts) : gmtime_r(&seconds, &parts);
    return {.year = parts.tm_year + 1900,
            .month = parts.tm_mon + 1,
            .day = parts.tm_mday,
            .hour = parts.tm_hour,
            .minute = parts.tm_min,
            .second = parts.tm_sec,
            .millisecond = static_cast<int>(rest),
            .dayOfWeek = parts.tm_wday};
}

std::string DateTime::ToText(const char* format) const {
    std::tm parts{};
    parts.tm_year = year - 1900;
    parts.tm_mon = month - 1;
    parts.tm_mday = day;
    parts.tm_hour = hour;
    parts.tm_min = minute;
    parts.tm_sec = second;
    parts.tm_wday = dayOfWeek;
    char text[256];
    // strftime returns 0 when the text and its closing zero don't fit, which makes an empty
    // string.
    return {text, std::strftime(text, sizeof(text), format, &parts)};
}
