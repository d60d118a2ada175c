/*
 * Names the quest's number and its progress to CLASS. ActiveQuest isn't among them, and the
 * methods go to NotBuiltYet.
 */
#include "world/MonsterHuntProgress.h"

CLASS(MonsterHuntProgress, Object, CurrentActiveMonsterHuntID, CurrentActiveMonsterHuntProgress);

void MonsterHuntProgress::OnLoaded() { NotBuiltYet(); }
int MonsterHuntProgress::TriggerNextQuest() { return NotBuiltYet(); }
void MonsterHuntProgress::ProcessKill(AIActor* target) { NotBuiltYet(); }
void MonsterHuntProgress::ProcessStatuesKill() { NotBuiltYet(); }
std::string MonsterHuntProgress::GetReplacementString() const { return NotBuiltYet(); }
