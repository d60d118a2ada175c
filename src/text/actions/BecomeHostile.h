#pragma once
#include "text/actions/NpcAction.h"

class TalkDoerLite;

// Turns a character into an enemy.
class BecomeHostile : public NpcAction {
public:
    ScriptString enemyGuid;
    Ref<TalkDoerLite> alternativeTarget;  // instead of the owner

    void OnEnter() override;
};
