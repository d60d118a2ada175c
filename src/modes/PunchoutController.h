#pragma once

// The boxing match with the rat.
class PunchoutController {
public:
    static inline bool IsActive = false;
};
