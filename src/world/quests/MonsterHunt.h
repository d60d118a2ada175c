#pragma once
#include "engine/Core.h"
#include "run/TombrelFlags.h"

class AIActor;

// So many enemies of certain kinds to be killed, in any number of runs.
class MonsterHuntQuest : public Object {
public:
    TombrelFlags QuestFlag = TombrelFlags::NONE;  // set once it is done
    std::string QuestIntroString;
    std::string TargetStringKey;
    std::vector<std::string> ValidTargetMonsterGuids;
    int NumberKillsRequired = 0;
    std::vector<TombrelFlags> FlagsToSetUponReward;
};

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
