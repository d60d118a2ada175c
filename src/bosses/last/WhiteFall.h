#pragma once
#include "engine/Core.h"

// Between the last boss's second and third form the picture is white. One sees the players fall through it meanwhile,
// past the casings of which the third form will be made.
class WhiteFall {
public:
    explicit WhiteFall(const GameObject* casing);
    ~WhiteFall();
    WhiteFall(const WhiteFall&) = delete;
    WhiteFall& operator=(const WhiteFall&) = delete;

    // From 0, above the picture, to 1, below it.
    void MoveTo(float part);

private:
    struct Casing {
        Ref<GameObject> object;
        Vector2 place;  // in shares of the picture, at the beginning
        float speed, turn;
    };
    void AddCasing(const GameObject& casing);

    std::vector<Ref<GameObject>> m_players;
    std::vector<Casing> m_casings;
};
