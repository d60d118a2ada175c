#pragma once
#include "engine/Core.h"

class qvControl;
class qvScrollPanel;

// The credits on the HUD, between two bars. Whoever holds a button, a key or a finger hurries them.
class CreditsRoll {
public:
    void Show();
    void Scroll(float pixels);
    bool IsOver() const;
    void Remove();

    static bool IsHurried();
    static float HurriedSpeed();

private:
    std::vector<Ref<qvControl>> m_bars;
    Ref<qvControl> m_ground;  // behind the lines, all over the screen
    Ref<qvScrollPanel> m_panel;
    float m_begin = 0, m_end = 0;  // of the scrolling
    float m_rest = 0;              // less than a pixel
};
