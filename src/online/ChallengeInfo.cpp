/*
 * Lists the fields of a week's challenge and of its words' parameters.
 */
#include "online/ChallengeInfo.h"

#include "online/ChallengeLayerInfo.h"

RECORD(WordParmInfo, name, value);
CLASS(ChallengeInfo, Object, challengeStartTime, challengeEndTime, wordIdList, addParmDic, wordParmDic, allLayerInfo);
