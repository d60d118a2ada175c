#pragma once
#include "engine/math/Random.h"
#include "playtest/PlaytestSight.h"

class PlaytestPad;

// Who else plays: on the same device, or in another program, where he goes on whatever is open here.
enum class PlaytestCompany { Nobody, Couch, Online };

// Opens each window, question, lesson and menu over the game, lets something stronger happen meanwhile, such as a fight
// or a fall, and then wants the game back: some seconds and presses later the hero has to obey, or the last page to
// stand there.
class PlaytestWindows {
public:
    // The seed draws so many pairs of what is opened and what happens.
    PlaytestWindows(int seed, int count, PlaytestCompany company);

    // One frame. False when all have been tried, or one has failed.
    bool Try(const PlaytestSight& sight, PlaytestPad& pad);
    // Whether the usual answers to menus have to wait.
    bool IsAtWork() const { return m_state != State::Rests; }
    // Whether all should be closed by now, so that scenes can be played.
    bool WantsGameBack() const { return m_state == State::Walks; }
    const std::string& Fault() const { return m_fault; }
    std::string Summary() const;

private:
    enum class State { Rests, Prepares, Looks, Presses, Walks };
    struct Trial {
        size_t thing, moment;
    };

    void Enter(State state);
    int TimeToLook();
    std::string Name() const;
    void Begin(const PlaytestSight& sight);
    void Press(PlaytestPad& pad) const;
    bool HasGameBack(const PlaytestSight& sight, PlaytestPad& pad);
    void Settle(const PlaytestSight& sight);

    PlaytestCompany m_company;
    RandomGenerator m_random;
    std::vector<Trial> m_trials;
    size_t m_trial = 0;
    State m_state = State::Rests;
    int m_frame = 0;  // of the state
    int m_look = 0;   // frames until something happens
    Vector2 m_start;
    std::string m_fault;
};
