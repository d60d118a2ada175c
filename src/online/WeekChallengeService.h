#pragma once
#include <optional>
#include <string>
#include <vector>
#include "app/SingletonBase.h"
#include "engine/core/Enum.h"
#include "online/WeekReward.h"

// A box only ever goes on to the next state, until the week is over.
ENUM(UIWeekChallengeBoxState, Close = 0, CanOpen = 1, Open = 2);

// The player's boxes of the weekly challenge.
struct RewardStateInfo {
    std::string recordWeekChallengeInfoEndtime;  // of the week that they belong to
    std::vector<UIWeekChallengeBoxState> rewardStateList;
    std::vector<int> levelsHandedOut;  // whose rewards he has got with his victory
};

class ChallengeLayerInfo;
class WordChallengeServerConfig;
enum class DifficultyAddType : int;
enum class WordChallengeWordType : int;

// The weekly challenge, for everybody whom its words and levels concern. Outside it no word is valid.
class WeekChallengeService : public SingletonBase<WeekChallengeService> {
public:
    // After each login: a new week closes the boxes and begins with the first level.
    void Init();
    // The five boxes. Who changes them saves them.
    RewardStateInfo& Rewards() { return m_rewardStateInfo; }
    void SaveChallengeRewardState();

    bool IsWordTypeValid(WordChallengeWordType wordType) const;
    // The word's parameters.
    std::vector<float> GetSingleWordConfig(WordChallengeWordType wordType) const;
    // The week's words, and those that the current level has opened.
    std::vector<int> GetCurWeekWordList() const;
    std::vector<int> GetUnlockWordList() const;

    // Of the current level; 0 and null without one.
    float GetTypeCurrentLayerAddData(DifficultyAddType type) const;
    ChallengeLayerInfo* GetChallengeDataChallengeLayerInfo() const;
    // The boss is dead: the player gets the reward, and the next level is open to him.
    void PassWeekChallengeLevel();
    // The one that is played: until another floor is loaded, the one that was passed.
    int LevelOfFloor() const;
    void ForgetPassedLevel() { m_passedLevel = 0; }

    // Nothing, or something that he doesn't have yet.
    std::optional<WeekReward> RewardOf(int level) const;
    // Once a week.
    void HandOutRewardOf(int level);
    bool IsHandedOut(int level) const;

    // The floor of a level: its flow and its scene.
    std::pair<std::string, std::string> GetWeekChallengeFlowPath(int diffLv) const;
    std::string TargetFlowPath;
    std::string TargetLevelName;

private:
    static WordChallengeServerConfig* Config();
    static bool IsRunning();
    bool LoadRewards();

    RewardStateInfo m_rewardStateInfo;
    int m_passedLevel = 0;  // whose floor is still there
};

// Whether this word of the weekly challenge holds now.
bool IsWordValid(WordChallengeWordType word);
