#pragma once
#include "engine/math/Random.h"
#include "engine/net/Step.h"

// How the players of a meeting play. One seed always gives the same meeting.
struct StepTerms {
    int programs = 2;  // that begin together
    int seed = 0;
    bool isLineBad = false;  // late, with losses, and now and then with a pause in which nothing gets through
};

// Holds the meeting of programs that keep step: passes on what they send to each other once all have come as far. Its
// own program may serve them, and has its part of the step between two rounds.
class StepKeeper {
public:
    // From then on, programs find it.
    StepKeeper(const std::string& meeting, const StepTerms& terms);
    ~StepKeeper();
    StepKeeper(const StepKeeper&) = delete;
    // False when it can't be there.
    bool IsOpen() const { return m_door >= 0; }

    // Takes what all others have sent. False when they have left.
    bool BeginRound();
    // Gives them what has come for them, and what this program has answered.
    void EndRound();
    // For a program that serves nobody.
    void Run() {
        while (BeginRound()) EndRound();
    }

private:
    struct Program {
        int socket;
        StepSeat seat;
        uint32_t number;
    };
    struct UnderWay {
        uint32_t due;  // frame
        StepLetter letter;
    };

    void Admit(size_t count);
    void Collect(Program& program);
    void TakeOwn();
    void Take(uint32_t from, StepLetter letter);
    bool IsLost();
    void DrawNextPause();
    std::vector<StepLetter> MailFor(uint32_t number);

    std::string m_meeting;
    int m_door;
    StepTerms m_terms;
    RandomGenerator m_chance;
    std::vector<Program> m_programs;
    std::vector<uint32_t> m_returns;  // the frames in which somebody does
    std::vector<UnderWay> m_underWay;
    std::map<uint32_t, uint32_t> m_owners;  // programs' numbers, by their ports; 0 for this one
    uint32_t m_frame = 0;
    uint32_t m_lastNumber = 0;
    uint32_t m_pause = 0, m_pauseEnd = 0;  // the next one, in frames
};
