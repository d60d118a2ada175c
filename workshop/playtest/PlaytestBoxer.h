#pragma once

class PlaytestPad;

// In the ring the playtester tries each blow in turn. One way or another the match ends.
class PlaytestBoxer {
public:
    // False when there is no match.
    static bool Box(PlaytestPad& pad);
};
