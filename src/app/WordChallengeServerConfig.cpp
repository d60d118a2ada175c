/*
 * Registers four fields of the config by name, while its methods pass straight to NotBuiltYet and
 * read none of them.
 */
#include "app/WordChallengeServerConfig.h"

CLASS(WordChallengeServerConfig, Object, UseWordGroup, WordUnlockDifficulty, DifficultyAddConfig, WordLibConfig);

void WordChallengeServerConfig::SetChallengeInfo(::ChallengeInfo* challengeInfo) { NotBuiltYet(); }
std::vector<int> WordChallengeServerConfig::GetUnlockWordGroup(int curDifficultyLv) const { return NotBuiltYet(); }
float WordChallengeServerConfig::GetTypeTargetLayerAddData(int difficultyAddType, int layer) const {
    return NotBuiltYet();
}
const std::vector<float>& WordChallengeServerConfig::GetSingleWordConfig(int wordType) const {
    // This method returns a reference, so it names the type for Empty, where the others return
    // NotBuiltYet itself.
    return NotBuiltYet::Empty<std::vector<float>>();
}
ChallengeLayerInfo* WordChallengeServerConfig::GetTargetLayerInfo(int layer) const { return NotBuiltYet(); }
