#pragma once
#include "bulletscript/Bullet.h"

namespace Orvik::BulletScript {

// Squares of the floor light up around the player, and burn when they have turned white; then it is the turn of others.
// The boss has a bullet "burning square", and the effects "square 1" to "square 5" for their colours.
class BurningSquares : public Script {
public:
    Routine Top() override;

protected:
    virtual int Beats() const { return 4; }
    // Squares are counted from the corner of the world.
    virtual bool IsLit(int column, int row, int beat) const = 0;
    virtual bool IsFree(Vector2) const { return true; }
    virtual int ColorOf(int column, int row) const = 0;  // from 1 to 5

private:
    struct Square {
        Vector2 place;
        int color;
    };
    std::vector<Square> FindLit(int beat) const;
    void LightUp(const std::vector<Square>& squares) const;
    void Burn(const std::vector<Square>& squares);
};

}  // namespace Orvik::BulletScript
