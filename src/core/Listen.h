#pragma once
#include "engine/core/Class.h"
#include "engine/core/Event.h"

// Who hears an event as long as the program runs says so beside his CLASS line. So what lies below needn't know of him:
//     LISTEN(PlayerService::OnWeekLevelPassed, [](int level, float seconds) { ... });
#define LISTEN(event, ...) \
    [[maybe_unused]] static const bool JOIN(s_isListening, __LINE__) = ((event).Add<__VA_ARGS__>(), true)
