#pragma once
#include "engine/core/Object.h"
#include "engine/math/Vector.h"

class PlayerController;

// Where the picture has a player.
Vector2 PlaceInView(const PlayerController& player);

// As long as it exists, the picture has him there in place of where he is.
class ShownElsewhere {
public:
    explicit ShownElsewhere(const PlayerController& player);
    ~ShownElsewhere();
    ShownElsewhere(const ShownElsewhere&) = delete;
    ShownElsewhere& operator=(const ShownElsewhere&) = delete;

    Vector2 place;

private:
    friend Vector2 PlaceInView(const PlayerController& player);

    const PlayerController* m_player;
};
