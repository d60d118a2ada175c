#pragma once
#include "engine/math/Random.h"
#include "playtest/PlaytestOrder.h"

class PlaytestPad;
struct PlaytestSight;

// Handles what is to be seen instead of the game, or over it: the choice of the hero, questions, texts and pages.
class PlaytestMenus {
public:
    explicit PlaytestMenus(const PlaytestOrder& order) : m_hero(order.hero), m_random(order.seed) {}

    // True while the hero has to wait for that.
    bool Handle(const PlaytestSight& sight, PlaytestPad& pad);

private:
    bool ChooseHero(PlaytestPad& pad);
    bool Answer(PlaytestPad& pad);

    std::string m_hero;
    RandomGenerator m_random;
    int m_stepsToHero = -1;
};
