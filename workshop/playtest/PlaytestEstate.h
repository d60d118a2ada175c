#pragma once
#include <deque>

#include "playtest/PlaytestSight.h"

// What the heroes have and how their floor stands, for tools/playtest to compare when a run goes on in another program.
class PlaytestEstate {
public:
    void Update(const PlaytestSight& sight);
    // To the log, before a sudden end. What was won in the last moment, or in a fight, may be lost.
    void TellLast() const;
    // To the log, once they are back and had a moment to look round; online also at once. True in the end.
    bool TellFirst(const PlaytestSight& sight);
    bool HasTold() const { return m_hasTold; }

private:
    struct State {
        int frame;
        std::string heroes, floor;
    };
    std::deque<State> m_states;  // out of fights, the last ones
    int m_frame = 0;             // without those in which nothing could be saved, since somebody talked or fell
    std::string m_floor;         // as it was seen last; empty when it is to be looked at again
    int m_framesAtPeace = 0;
    int m_framesBack = 0;
    bool m_hasTold = false;
};
