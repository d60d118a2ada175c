/*
 * Lists knifeGuid for CLASS, and sends the start hook to NotBuiltYet().
 */
#include "bosses/VivodiKnifeProjectileController.h"

CLASS(VivodiKnifeProjectileController, OrvikBehaviour, knifeGuid);

void VivodiKnifeProjectileController::WhenStarted() { NotBuiltYet(); }
