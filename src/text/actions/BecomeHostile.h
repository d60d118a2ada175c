#pragma once
#include "engine/fsm/ScriptAction.h"

class TalkDoerLite;

// Turns a character into an enemy.
class BecomeHostile : public ScriptAction {
public:
    ScriptString enemyGuid;
    Ref<TalkDoerLite> alternativeTarget;  // instead of the owner

    void OnEnter() override;
};
