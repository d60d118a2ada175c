#pragma once
#include "playtest/PlaytestSight.h"

// What both peers of a session have to agree about, for tools/playtest to compare.
class PlaytestLedger {
public:
    void Update(const PlaytestSight& sight);
    // To the log, once for each floor.
    void Close();
    // The floor as it is now, in words.
    static std::string Look(const DungeonData& floor);

private:
    struct State {
        std::string floor;  // in words
        int since;          // frame
    };

    std::string m_enemies;  // by their names
    std::vector<State> m_states;
    int m_lastFrame = 0;
};
