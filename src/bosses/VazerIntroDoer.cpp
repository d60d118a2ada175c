/*
 * Names the base for CLASS with no fields, and sends both intro hooks to NotBuiltYet().
 */
#include "bosses/VazerIntroDoer.h"

CLASS(VazerIntroDoer, SpecificIntroDoer);

void VazerIntroDoer::PlayerWalkedIn(PlayerController* player, Animators& animators) { NotBuiltYet(); }
void VazerIntroDoer::EndIntro() { NotBuiltYet(); }
