/*
 * Names RazerUvevOdaIntroDoer in CLASS with SpecificIntroDoer as its base and head as its one
 * field. Init is its own method, while the others override hooks; each calls NotBuiltYet, and the
 * two with a result return what it gives.
 */
#include "bosses/RazerUvevOdaIntroDoer.h"

CLASS(RazerUvevOdaIntroDoer, SpecificIntroDoer, head);

void RazerUvevOdaIntroDoer::Init() { NotBuiltYet(); }
void RazerUvevOdaIntroDoer::PlayerWalkedIn(PlayerController* player, Animators& animators) { NotBuiltYet(); }
void RazerUvevOdaIntroDoer::StartIntro(Animators& animators) { NotBuiltYet(); }
bool RazerUvevOdaIntroDoer::IsIntroFinished() { return NotBuiltYet(); }
std::optional<Vector2> RazerUvevOdaIntroDoer::OverrideOutroPosition() { return NotBuiltYet(); }
void RazerUvevOdaIntroDoer::OnCleanup() { NotBuiltYet(); }
void RazerUvevOdaIntroDoer::EndIntro() { NotBuiltYet(); }
void RazerUvevOdaIntroDoer::WhenDestroyed() { NotBuiltYet(); }
