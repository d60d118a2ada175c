#pragma once
#include "core/Question.h"
#include "core/SingletonBase.h"

class ChallengeLayerInfo;
class WordChallengeServerConfig;
enum class DifficultyAddType : int;
enum class WordChallengeWordType : int;

// The weekly challenge as this week has it; null while nobody is logged in.
inline constinit Question<WordChallengeServerConfig*()> ConfigOfWeek([]() -> WordChallengeServerConfig* {
    return nullptr;
});

// What holds in the weekly challenge: its words, its levels and their floors. Outside it no word is valid.
class WeekChallengeService : public SingletonBase<WeekChallengeService> {
public:
    bool IsWordTypeValid(WordChallengeWordType wordType) const;
    // The word's parameters.
    std::vector<float> GetSingleWordConfig(WordChallengeWordType wordType) const;
    // The week's words, and those that the current level has opened.
    std::vector<int> GetCurWeekWordList() const;
    std::vector<int> GetUnlockWordList() const;

    // Of the current level; 0 and null without one.
    float GetTypeCurrentLayerAddData(DifficultyAddType type) const;
    ChallengeLayerInfo* GetChallengeDataChallengeLayerInfo() const;
    // The one that is played: until another floor is loaded, the one that was passed.
    int LevelOfFloor() const;
    // The boss is dead. False when that was known already.
    bool RememberPassedLevel();
    // Whoever calls it first tells of the victory.
    bool TakeVictory() { return !std::exchange(m_isVictoryTold, true); }
    void ForgetPassedLevel() {
        m_passedLevel = 0;
        m_isVictoryTold = false;
    }

    // Who hasn't fought yet gets what the levels below would have given him.
    static inline bool IsFirstIntoBattleScene = true;

    // The floor of a level: its flow and its scene.
    std::pair<std::string, std::string> GetWeekChallengeFlowPath(int diffLv) const;
    std::string TargetFlowPath;
    std::string TargetLevelName;

private:
    static bool IsRunning();

    int m_passedLevel = 0;  // whose floor is still there
    bool m_isVictoryTold = false;
};

// Whether this word of the weekly challenge holds now.
bool IsWordValid(WordChallengeWordType word);
