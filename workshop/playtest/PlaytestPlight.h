#pragma once
#include "playtest/PlaytestSight.h"

class PlaytestPad;

// Something that happens to a hero who may just be using an item: he falls, rides, talks, meets a boss, dies and is
// saved.
class PlaytestPlight {
public:
    static int Count();
    explicit PlaytestPlight(int index) : m_index(index) {}

    const char* Name() const;
    // One frame of it. True when it is over.
    bool Endure(const PlaytestSight& sight, PlaytestPad& pad);

private:
    friend struct Plights;

    int m_index;
    int m_frame = 0;
    int m_since = 0;      // the frame of what happened last
    Ref<Object> m_thing;  // the one that it is about
};
