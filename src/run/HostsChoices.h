#pragma once
#include <optional>

// How runs are played, by the choice of the host: whoever joins plays along, and his own account keeps what he has
// chosen himself.
struct HostsChoices {
    static inline std::optional<bool> TurboMode, RainbowRun;

    static bool HasTurboMode();
    static bool HasRainbowRun();
    static void Leave();
};
