/*
 * Names HelicopterIntroDoer in CLASS with SpecificIntroDoer as its base and no fields. Each method
 * calls NotBuiltYet, and those with a result pass on what it returns.
 */
#include "bosses/HelicopterIntroDoer.h"

CLASS(HelicopterIntroDoer, SpecificIntroDoer);

void HelicopterIntroDoer::PlayerWalkedIn(PlayerController* player, Animators& animators) { NotBuiltYet(); }
void HelicopterIntroDoer::StartIntro(Animators& animators) { NotBuiltYet(); }
bool HelicopterIntroDoer::IsIntroFinished() { return NotBuiltYet(); }
std::optional<Vector2> HelicopterIntroDoer::OverrideOutroPosition() { return NotBuiltYet(); }
void HelicopterIntroDoer::WhenDestroyed() { NotBuiltYet(); }
