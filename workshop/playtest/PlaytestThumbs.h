#pragma once
#include "engine/core/Object.h"
#include "engine/input/InputControlType.h"
#include "engine/math/Vector.h"

class TouchControl;

// Does with two thumbs what the playtester would do with a pad. The right one leaves the stick for the buttons.
class PlaytestThumbs {
public:
    void Play(Vector2 walk, Vector2 aim, const std::vector<InputControlType>& held);
    // How many enemies near the hero they hid.
    std::string Summary() const;

private:
    struct Thumb {
        int finger;
        Ref<TouchControl> control;  // none: somewhere else on the screen
        bool isDown = false;
    };

    static void Press(Thumb& thumb, TouchControl* control, Vector2 place);
    static void Lift(Thumb& thumb);
    void PressButton(const std::vector<InputControlType>& held);
    void CheckOthers() const;
    void CountHidden();

    Thumb m_left{.finger = 0}, m_right{.finger = 1};
    int m_near = 0, m_hidden = 0;  // enemies, counted in each frame of a fight
};
