#pragma once

class GameUIRoot;

// What the HUD takes of the picture at its edges, in parts of it. Speech keeps off that.
struct HudMargins {
    float left = 0, right = 0, top = 0;

    // At both sides, for something of this width.
    static HudMargins OfNumbers(GameUIRoot& hud, float width);
    // Along the upper edge.
    static HudMargins OfHearts(GameUIRoot& hud);
};
