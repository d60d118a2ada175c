#pragma once
#include <deque>

#include "playtest/PlaytestSight.h"

// What the heroes have, for tools/playtest to compare when a run goes on in another program.
class PlaytestEstate {
public:
    void Update(const PlaytestSight& sight);
    // To the log, before a sudden end. What was won in the last moment, or in a fight, may be lost.
    void TellLast() const;
    // To the log, once they are back and had a moment to look round. True then.
    bool TellFirst(const PlaytestSight& sight);

private:
    struct State {
        int frame;
        std::string text;
    };
    std::deque<State> m_states;  // out of fights, the last ones
    int m_framesBack = 0;
};
