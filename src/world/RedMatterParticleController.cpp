/*
 * Lists target for the class and holds the body of ProcessParticles.
 */
#include "world/RedMatterParticleController.h"

CLASS(RedMatterParticleController, Component, target);

void RedMatterParticleController::ProcessParticles() { NotBuiltYet(); }
