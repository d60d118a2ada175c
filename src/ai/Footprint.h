#pragma once
#include "core/IntVector2.h"

class AIActor;

// Questions about the cells that a creature takes up when it stands on one.
namespace Footprint {
template <class Question>
bool IsAny(IntVector2 corner, IntVector2 size, Question&& question) {
    for (int x = corner.x; x < corner.x + size.x; ++x)
        for (int y = corner.y; y < corner.y + size.y; ++y)
            if (question(x, y)) return true;
    return false;
}
// The cells that the copies of an enemy's template will take up.
IntVector2 SizeOf(const AIActor& enemyTemplate);
// Whether the top of a wall would hide a part of it.
bool HasTopWall(IntVector2 corner, IntVector2 size);

// From the own screen to that of whom this enemy fights: the host also leads those who fight his partner elsewhere.
Vector2 WayToScreen(const AIActor& enemy);

// The cells that can be seen whole there.
struct ScreenCells {
    IntVector2 min, max;

    static ScreenCells Of(const AIActor& enemy);
    bool Contain(IntVector2 corner, IntVector2 size) const {
        return corner.IsWithin(min, max - size + IntVector2::One());
    }
};
}  // namespace Footprint
