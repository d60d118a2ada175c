/*
 * Lists the fields that ReadFields can fill from the challenge's JSON.
 */
#include "modes/week/ChallengeInfo.h"

#include "modes/week/ChallengeLayerInfo.h"

RECORD(WordParmInfo, name, value);
CLASS(ChallengeInfo, Object, challengeStartTime, challengeEndTime, wordIdList, addParmDic, wordParmDic, allLayerInfo);
