#pragma once
#include <array>

#include "engine/core/Enum.h"

ENUM(LobbyOperationType, Query, Create, Join, QuickJoin, Get, GetJoined, Delete, Update, LeaveSelfOrRemoveOther,
     UpdatePlayer, Heartbeat, Reconnect);

// How long each operation of the lobby has to wait after the last one, in seconds.
class LobbyRateLimiter {
public:
    // For an operation that came too early.
    static constexpr const char* RateLimit = "操作太频繁，请稍后重试";

    static bool CanOp(LobbyOperationType op, float fixer = 1);
    static void RecordOp(LobbyOperationType op);
    static float GetPeriod(LobbyOperationType op);

private:
    static inline std::array<double, 12> s_lastTimes{};
};
