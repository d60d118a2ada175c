#pragma once

// How close to an axis, or to a diagonal, a direction snaps to it; in degrees.
struct MagnetAngles {
    float movementCardinal = 10;
    float movementOrdinal = 5;
    float aimCardinal = 5;
    float aimOrdinal = 5;
};
