/*
 * Keeps the time of each lobby operation's last call and tells whether its period has passed
 * since; CanOp records nothing, so callers follow it with RecordOp.
 */
#include "net/LobbyRateLimiter.h"

#include <limits>

#include "engine/scene/Time.h"

// Seconds in the order of LobbyOperationType: Query 2, Create 5, QuickJoin 15. A fixer of 2 makes
// Create wait 10.
static constexpr std::array<float, 12> kPeriods = {2, 5, 5, 15, 2, 35, 2, 2, 0.5f, 2, 8, 4};

bool LobbyRateLimiter::CanOp(LobbyOperationType op, float fixer) {
    return Time::SecondsSinceStart() >= s_lastTimes[static_cast<size_t>(op)] + GetPeriod(op) * fixer;
}

void LobbyRateLimiter::RecordOp(LobbyOperationType op) {
    s_lastTimes[static_cast<size_t>(op)] = Time::SecondsSinceStart();
}

float LobbyRateLimiter::GetPeriod(LobbyOperationType op) {
    const auto index = static_cast<size_t>(op);
    return index < kPeriods.size() ? kPeriods[index] : std::numeric_limits<float>::infinity();
}
