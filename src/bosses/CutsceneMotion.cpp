/*
 * Registers CutsceneMotion directly under Object, with no fields listed.
 */
#include "bosses/CutsceneMotion.h"

CLASS(CutsceneMotion, Object);
