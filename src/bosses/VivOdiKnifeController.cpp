/*
 * Lists ReticleQuad for CLASS; the class has no methods of its own.
 */
#include "bosses/VivOdiKnifeController.h"

CLASS(VivOdiKnifeController, OrvikBehaviour, ReticleQuad);
