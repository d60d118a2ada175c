#pragma once

// For a scene, whatever players have chosen. Their choice is still what is saved.
struct LoweredShaderQuality {
    static void Begin();
    // Whether it was lowered.
    static bool End();
};
