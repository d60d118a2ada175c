#pragma once
#include "engine/Core.h"

class GenericLootTable;
enum class PlayableCharacters : int;

// What a character does after a line or an answer.
ENUM(TalkResultAction, CHANGE_DEFAULT_MODULE = 0, OPEN_TRUTH_CHEST = 1, VANISH = 2, TOSS_CURRENT_GUN_IN_POT = 3,
     RENDER_SILENT = 4, CHANGE_DEFAULT_MODULE_OF_OTHER_TALKDOER = 5, SPAWN_ITEM = 6, MAKE_TALKDOER_INTERACTABLE = 7,
     SPAWN_ITEM_FROM_TABLE = 8, CUSTOM_ACTION = 99);
struct TalkResult {
    TalkResultAction action = TalkResultAction::CHANGE_DEFAULT_MODULE;
    Ref<GameObject> objectData;
    std::string actionData;
    Ref<GenericLootTable> lootTableData;
    std::string customActionID;
};

// An answer that the player may choose.
struct TalkResponse {
    std::string response;  // a key of the string table
    std::string followupModuleID;
    std::vector<TalkResult> resultActions;
};

// A piece of a conversation: lines, then answers or the module that follows.
class TalkModule : public Object {
public:
    std::string moduleID;
    std::vector<std::string> stringKeys;  // "$anim" waits for an animation
    bool sequentialStrings = false;
    int sequentialStringLastIndex = -1;
    bool usesAnimation = false;
    std::string animationName;
    float animationDuration = -1;  // 0 or less: until another one
    std::string additionalAnimationName;
    std::vector<TalkResponse> responses;
    std::string noResponseFollowupModule;
    std::vector<TalkResult> moduleResultActions;

    void CopyFrom(const TalkModule* source);
};

// The module that one playable character gets in place of another.
struct CharacterTalkModuleOverride {
    PlayableCharacters character{};
    std::string moduleToOverride;
    std::string replacementModule;
};
