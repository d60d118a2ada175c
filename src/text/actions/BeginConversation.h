#pragma once
#include "engine/fsm/ScriptAction.h"

class TalkDoerLite;

ENUM(BeginConversationConversationType, Normal = 0, Passive = 1);
ENUM(BeginConversationLockedConversation, Default = 0, Locked = 1, Unlocked = 2);

// A player talks to the character from now on. He can't do anything else meanwhile, unless the conversation is passive.
class BeginConversation : public ScriptAction {
public:
    using ConversationType = BeginConversationConversationType;
    using LockedConversation = BeginConversationLockedConversation;

    ConversationType conversationType = ConversationType::Normal;
    LockedConversation locked = LockedConversation::Default;
    ScriptFloat overrideNpcScreenHeight = -1;  // 0 to 1, from below
    bool UsesCustomScreenBuffer = false;
    Vector2 CustomScreenBuffer;

    void OnEnter() override;

private:
    void LockPlayer(TalkDoerLite* talkDoer) const;
    void FrameSpeaker(const TalkDoerLite* talkDoer) const;
};
