#pragma once
#include "cloud/WordChallengeWordType.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "engine/core/Enum.h"

// What the levels of a weekly challenge change: the enemies' health, damage, speed and chance to be jammed, then the
// guns' ammunition at first and what is found of it.
ENUM(DifficultyAddType, 怪物血量加成 = 1, 怪物伤害加成 = 2, 怪物速度加成 = 3, 怪物变异概率加成 = 4,
     玩家备弹数量缩减 = 5, 弹药包的回复量缩减 = 6);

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
