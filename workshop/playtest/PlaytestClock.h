#pragma once

// The player looks at the game and presses sixty times a second, however many frames that has: so what he counts is
// time.
class PlaytestClock {
public:
    // In sixtieths of a second since the start.
    static int Now() { return Passed() - s_late; }

    // Before a frame: calls him once for each sixtieth since the last one. False as soon as he says so.
    template <class Call>
    bool CatchUp(Call call) {
        bool goesOn = true;
        const int now = Passed();
        for (s_late = now - m_last - 1; s_late >= 0 && goesOn; --s_late) goesOn = call();
        s_late = 0;
        m_last = now;
        return goesOn;
    }
    // What has passed until now is none of his business.
    void Begin() { m_last = Passed() - 1; }

private:
    static int Passed();

    static inline int s_late = 0;  // sixtieths, while he catches up
    int m_last = -1;
};
