#pragma once
#include <vector>

// How long the day's runs were, and which events have told of it.
struct GameBattleTime {
    std::vector<int> allBattleTime;  // seconds, for each run
    bool isSend5 = false, isSend10 = false, isSend120 = false, isSend120Up = false;

    float GetTotalMinutes() const;
    float Average() const;  // minutes
};

struct GameBattleTimeInfo {
    GameBattleTime gameBattleTime;        // alone
    GameBattleTime gameBattleTimeOnLine;  // with another player
    bool isSend5 = false, isSend10 = false, isSend120 = false, isSend120Up = false;

    float GetTotalTime() const { return gameBattleTime.GetTotalMinutes() + gameBattleTimeOnLine.GetTotalMinutes(); }
};
