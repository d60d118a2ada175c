#pragma once
#include "playtest/PlaytestSight.h"

class HealthHaver;

// Counts whom the hero meets, and what arrives of his shots: how much a boss suffers, and how long enemies stand once
// they are hurt.
class PlaytestTally {
public:
    // One frame.
    void Update(const PlaytestSight& sight);
    // Since it was last asked.
    float TakeBossDamage() { return std::exchange(m_bossDamage, 0.0f); }
    // Tells the log what became of the enemies, and forgets them.
    void CloseFloor();

private:
    struct Foe {
        Ref<HealthHaver> haver;  // he may be gone
        float health = 0;
        float firstHit = 0;  // when; 0 for who is unhurt
    };

    std::vector<Foe> m_foes;
    std::string m_floor;
    float m_bossDamage = 0;
    std::string m_fallTimes;  // in seconds, a word for each enemy
    std::map<std::string, int> m_met;
};
