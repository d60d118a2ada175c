#pragma once
#include "playtest/PlaytestSight.h"

// What both peers of a session have to agree about, for tools/playtest to compare.
class PlaytestLedger {
public:
    void Update(const PlaytestSight& sight);
    // To the log, once for each floor.
    void Close();

private:
    std::string m_enemies;  // by their names
    std::string m_floor;    // its state in words
    std::string m_before;   // the state before that, which the partner may still see
    int m_changeFrame = 0, m_lastFrame = 0;
};
