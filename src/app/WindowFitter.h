#pragma once
#include "core/UIWindowId.h"
#include "engine/Core.h"

// Fits the windows below it to the screen: they keep off notches and round corners, and for thumbs on small screens
// they are larger, as far as nothing in them leaves the screen or comes to lie over something else.
class WindowFitter : public Component {
public:
    std::vector<UIWindowId> asDesigned;  // what stands in them has its place from the controls on the touch screen

    void EachFrame() override;
};
