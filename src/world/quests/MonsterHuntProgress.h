#pragma once
#include "engine/Core.h"

class AIActor;
class MonsterHuntQuest;

// The hunt for monsters that the account is on. Save files hold it.
class MonsterHuntProgress : public Object {
public:
    int CurrentActiveMonsterHuntID = -1;  // -1 for none
    int CurrentActiveMonsterHuntProgress = 0;

    Ref<MonsterHuntQuest> ActiveQuest;
    // After it was read, or made: finds the quest again.
    void OnLoaded();
    // Gives the meta currency that the last hunt earned.
    int TriggerNextQuest();
    void ProcessKill(const AIActor* target);
    void ProcessStatuesKill();
    void ForceIncrementKillCount();
    bool IsQuestComplete() const;
    // The hunted monster's name, and how far the hunt is.
    std::string GetReplacementString() const;
    std::string GetDisplayString() const;

private:
    void Begin(MonsterHuntQuest* quest, int id);
};
