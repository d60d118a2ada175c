#pragma once
#include <string>
#include <vector>
#include "app/SingletonBase.h"
#include "engine/core/Enum.h"

// A box only ever goes on to the next state, until the week is over.
ENUM(UIWeekChallengeBoxState, Close = 0, CanOpen = 1, Open = 2);

// The player's boxes of the weekly challenge.
struct RewardStateInfo {
    std::string recordWeekChallengeInfoEndtime;  // of the week that they belong to
    std::vector<UIWeekChallengeBoxState> rewardStateList;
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
    void PassWeekChallengeLevel();

    // The floor of a level: its flow and its scene.
    std::pair<std::string, std::string> GetWeekChallengeFlowPath(int diffLv) const;
    std::string TargetFlowPath;
    std::string TargetLevelName;

private:
    static WordChallengeServerConfig* Config();
    static bool IsRunning();
    bool LoadRewards();

    RewardStateInfo m_rewardStateInfo;
};

// Whether this word of the weekly challenge holds now.
bool IsWordValid(WordChallengeWordType word);
