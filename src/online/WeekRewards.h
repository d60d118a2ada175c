#pragma once
#include "core/SingletonBase.h"
#include "online/WeekReward.h"

// A box only ever goes on to the next state, until the week is over.
ENUM(UIWeekChallengeBoxState, Close = 0, CanOpen = 1, Open = 2);

// The player's boxes of the weekly challenge.
struct RewardStateInfo {
    std::string recordWeekChallengeInfoEndtime;  // of the week that they belong to
    std::vector<UIWeekChallengeBoxState> rewardStateList;
    std::vector<int> levelsHandedOut;  // whose rewards he has got with his victory
};

// What the player gets in the weekly challenge, for a level and from the five boxes.
class WeekRewards : public SingletonBase<WeekRewards> {
public:
    // After each login: a new week closes the boxes and begins with the first level.
    void Init();
    // Another save has boxes of its own.
    void ReadAnew();
    // The service's week may be another one than at the login: then levels, words and boxes begin anew.
    Routine FollowWeek();
    bool IsOver() const;  // the week to which the player's level and boxes belong
    // Who changes the boxes saves them.
    RewardStateInfo& Rewards() { return m_rewardStateInfo; }
    void SaveChallengeRewardState();

    // The boss is dead: the player gets the reward, and the next level is open to him.
    void PassWeekChallengeLevel();
    // Nothing, or something that he doesn't have yet.
    std::optional<WeekReward> RewardOf(int level) const;
    // Once a week.
    void HandOutRewardOf(int level);
    bool IsHandedOut(int level) const;

private:
    bool LoadRewards();

    RewardStateInfo m_rewardStateInfo;
};
