#pragma once
#include "core/OverridableBool.h"
#include "engine/Core.h"

class Texture;

// Draws the cursors with which pads aim.
class GameCursorController : public Component {
public:
    Ref<Texture> normalCursor;
    std::vector<Ref<Texture>> cursors;  // the player chooses one

    // Hides them.
    static inline OverridableBool CursorOverride{false};
};
