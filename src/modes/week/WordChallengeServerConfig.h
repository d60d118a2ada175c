#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class ChallengeInfo;
class ChallengeLayerInfo;

// The weekly challenge as the server has set it: its words, and what makes the floors harder.
class WordChallengeServerConfig : public Object {
public:
    std::vector<int> UseWordGroup;
    std::vector<int> WordUnlockDifficulty;                    // for each of them
    Dictionary<int, std::vector<float>> DifficultyAddConfig;  // for each kind of difficulty, a value for every floor
    Dictionary<int, std::vector<float>> WordLibConfig;        // the parameters of the words

    // The fields by their names. A ChallengeInfo in it goes before them.
    static Ref<WordChallengeServerConfig> FromJson(std::string_view text);

    ::ChallengeInfo* ChallengeInfo() const { return m_challengeInfo; }
    // All of the above follows from it.
    void SetChallengeInfo(::ChallengeInfo* challengeInfo);

    std::vector<int> GetUnlockWordGroup(int curDifficultyLv) const;
    // Layers count from 1; 0 where there is no value.
    float GetTypeTargetLayerAddData(int difficultyAddType, int layer) const;
    const std::vector<float>& GetSingleWordConfig(int wordType) const;
    // Layers count from 0.
    ChallengeLayerInfo* GetTargetLayerInfo(int layer) const;

private:
    Ref<::ChallengeInfo> m_challengeInfo;
};
