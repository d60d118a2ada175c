#pragma once
#include "engine/widgets/Image.h"

// Lies around the selected control, for players with a pad, and glides from one to the next. It belongs on the canvas
// itself, above all else:
//     components: [SelectionFrame: {sprite: Widgets/Brackets, mode: Sliced}, Canvas: {sortingOrder: 2000}]
class SelectionFrame : public Image {
public:
    float margin = 8;

    void WhenCreated() override;
    void EachFrameLate() override;

private:
    bool m_isShown = false;
};
