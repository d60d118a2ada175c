#pragma once
#include "engine/Core.h"

// Shows how memory is used and given back.
class HUDGC : public Component {
public:
    static inline bool ShowGcData = false;
    // The next fall is no news.
    static inline bool SkipNextGC = false;
};
