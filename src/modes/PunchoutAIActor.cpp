#include "modes/PunchoutAIActor.h"

CLASS(PunchoutAIActor, PunchoutGameActor);

bool PunchoutAIActor::IsDead() const { return NotBuiltYet(); }
void PunchoutAIActor::ManualUpdate() { NotBuiltYet(); }
void PunchoutAIActor::Hit(bool isLeft, float damage, int starsUsed, bool skipProcessing) { NotBuiltYet(); }
void PunchoutAIActor::DoFadeOut() { NotBuiltYet(); }
