#include "world/MonsterHuntProgress.h"

CLASS(MonsterHuntProgress, Object, CurrentActiveMonsterHuntID, CurrentActiveMonsterHuntProgress);

void MonsterHuntProgress::OnLoaded() { NotBuiltYet(); }
int MonsterHuntProgress::TriggerNextQuest() { return NotBuiltYet(); }
void MonsterHuntProgress::ProcessKill(const AIActor* target) { NotBuiltYet(); }
void MonsterHuntProgress::ProcessStatuesKill() { NotBuiltYet(); }
void MonsterHuntProgress::ForceIncrementKillCount() { NotBuiltYet(); }
bool MonsterHuntProgress::IsQuestComplete() const { return NotBuiltYet(); }
std::string MonsterHuntProgress::GetReplacementString() const { return NotBuiltYet(); }
std::string MonsterHuntProgress::GetDisplayString() const { return NotBuiltYet(); }
