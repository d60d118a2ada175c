#pragma once
#include "core/IntVector2.h"
#include "engine/math/Random.h"

// While it lives, both players of a session draw the same from Random for one cell of the floor, whatever each of them
// has drawn before. Nobody else notices it.
class ChanceOfPlace {
public:
    explicit ChanceOfPlace(IntVector2 cell);
    ~ChanceOfPlace();

    ChanceOfPlace(const ChanceOfPlace&) = delete;
    ChanceOfPlace& operator=(const ChanceOfPlace&) = delete;

private:
    RandomGenerator m_before = Random::Save();
};
