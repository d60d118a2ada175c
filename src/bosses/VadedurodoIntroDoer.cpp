/*
 * Names VadedurodoIntroDoer in CLASS with SpecificIntroDoer as its base and no fields. Each
 * override calls NotBuiltYet, and IsIntroFinished and OverrideOutroPosition return what it gives.
 */
#include "bosses/VadedurodoIntroDoer.h"

CLASS(VadedurodoIntroDoer, SpecificIntroDoer);

void VadedurodoIntroDoer::WhenCreated() { NotBuiltYet(); }
void VadedurodoIntroDoer::PlayerWalkedIn(PlayerController* player, Animators& animators) { NotBuiltYet(); }
void VadedurodoIntroDoer::StartIntro(Animators& animators) { NotBuiltYet(); }
bool VadedurodoIntroDoer::IsIntroFinished() { return NotBuiltYet(); }
std::optional<Vector2> VadedurodoIntroDoer::OverrideOutroPosition() { return NotBuiltYet(); }
void VadedurodoIntroDoer::EndIntro() { NotBuiltYet(); }
void VadedurodoIntroDoer::WhenDestroyed() { NotBuiltYet(); }
