/*
 * Lists the fields of the conversation data for the engine's macros and copies a module, so that a
 * reply can be given other lines.
 */
#include "text/TalkModule.h"

#include "player/PlayableCharacters.h"

CLASS(TalkModule, Object, moduleID, stringKeys, sequentialStrings, sequentialStringLastIndex, usesAnimation,
      animationName, animationDuration, additionalAnimationName, responses, noResponseFollowupModule,
      moduleResultActions);
RECORD(TalkResponse, response, followupModuleID, resultActions);
RECORD(TalkResult, action, objectData, actionData, lootTableData, customActionID);
RECORD(CharacterTalkModuleOverride, character, moduleToOverride, replacementModule);

// Leaves noResponseFollowupModule and sequentialStringLastIndex as they are, which in a new module
// means empty and -1. The changed ID keeps the copy from being compared equal to its source.
void TalkModule::CopyFrom(const TalkModule* source) {
    moduleID = source->moduleID + " copy";
    stringKeys = source->stringKeys;
    sequentialStrings = source->sequentialStrings;
    usesAnimation = source->usesAnimation;
    animationName = source->animationName;
    animationDuration = source->animationDuration;
    additionalAnimationName = source->additionalAnimationName;
    responses = source->responses;
    moduleResultActions = source->moduleResultActions;
}
