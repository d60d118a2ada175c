#pragma once
#include "engine/Core.h"

class AIActor;
class MonsterHuntQuest;

// How far the account is with the hunts. Save files hold the two numbers.
class MonsterHuntProgress : public Object {
public:
    int CurrentActiveMonsterHuntID = -1;       // in the list of quests
    int CurrentActiveMonsterHuntProgress = 0;  // kills

    Ref<MonsterHuntQuest> ActiveQuest;
    // Finds the quest again.
    void OnLoaded();
    // Gives the reward of the last one, and how much currency that is.
    int TriggerNextQuest();
    void ProcessKill(AIActor* target);
    void ProcessStatuesKill();
    // The enemies' name; empty without a quest.
    std::string GetReplacementString() const;
};
