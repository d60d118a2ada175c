#include "text/TalkModule.h"

#include "player/PlayableCharacters.h"

CLASS(TalkModule, Object, moduleID, stringKeys, sequentialStrings, sequentialStringLastIndex, usesAnimation,
      animationName, animationDuration, additionalAnimationName, responses, noResponseFollowupModule,
      moduleResultActions);
RECORD(TalkResponse, response, followupModuleID, resultActions);
RECORD(TalkResult, action, objectData, actionData, lootTableData, customActionID);
RECORD(CharacterTalkModuleOverride, character, moduleToOverride, replacementModule);

void TalkModule::CopyFrom(const TalkModule* source) { NotBuiltYet(); }
