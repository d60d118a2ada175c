#pragma once

struct SynergyFactorConstants {
    // How much more likely an item is that completes a synergy: above all for players who have met none yet.
    static float GetSynergyFactor();
};
