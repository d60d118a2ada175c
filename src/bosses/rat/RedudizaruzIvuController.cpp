/*
 * Registers the controller's base and its three fields, nothing more.
 */
#include "bosses/rat/RedudizaruzIvuController.h"

CLASS(RedudizaruzIvuController, OrvikBehaviour, MouseTraps, ReticleQuad, cheeseSlamScreenShake);
