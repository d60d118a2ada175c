#pragma once
#include "engine/Core.h"
#include "run/TombrelFlags.h"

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
