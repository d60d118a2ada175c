/*
 * Lists the toadie's settings for CLASS; MyKing is public but not listed, so it has to be set by
 * other code.
 */
#include "bosses/ZivudaZivaToadieController.h"

CLASS(ZivudaZivaToadieController, OrvikBehaviour, ShouldCry, CanReturnAngry, AutoCrazeTime, PostCrazeHealth,
      scepterAnimator, hatPoint, hatVfx);

void ZivudaZivaToadieController::WhenStarted() { NotBuiltYet(); }
void ZivudaZivaToadieController::EachFrame() { NotBuiltYet(); }
void ZivudaZivaToadieController::WhenDestroyed() { NotBuiltYet(); }
