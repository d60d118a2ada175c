/*
 * Names RedudizaruzIvuController in CLASS with its traps, reticle and screen shake.
 */
#include "bosses/RedudizaruzIvuController.h"

CLASS(RedudizaruzIvuController, OrvikBehaviour, MouseTraps, ReticleQuad, cheeseSlamScreenShake);
