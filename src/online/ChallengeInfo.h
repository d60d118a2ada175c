#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "online/DifficultyAddType.h"
#include "online/WordChallengeWordType.h"

class ChallengeLayerInfo;

// A parameter of a word.
struct WordParmInfo {
    std::string name;  // for those who write it
    float value = 0;
};

// The challenge of a week.
class ChallengeInfo : public Object {
public:
    int64_t challengeStartTime = 0;  // Unix time in milliseconds
    int64_t challengeEndTime = 0;
    std::vector<int> wordIdList;                                   // in the order in which the levels open them
    Dictionary<DifficultyAddType, std::vector<float>> addParmDic;  // a value for each level
    Dictionary<WordChallengeWordType, std::vector<WordParmInfo>> wordParmDic;
    std::vector<Ref<ChallengeLayerInfo>> allLayerInfo;
};
