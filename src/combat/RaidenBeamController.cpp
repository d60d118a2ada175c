/*
 * Registers the settings of the beam and ends the beam by destroying its game object.
 */
#include "combat/RaidenBeamController.h"

CLASS(RaidenBeamController, BeamController, beamAnimation, usesStartAnimation, startAnimation, ImpactRenderer,
      EnemyImpactAnimation, BossImpactAnimation, OtherImpactAnimation, targetType, maxTargets, endRampHeight,
      endRampSteps, FlipUvsY, SelectRandomTarget);

// CeaseAttack comes straight here, so there is no fading phase in between. The whole object goes,
// not just this component, and anything else attached to it goes too.
void RaidenBeamController::DestroyBeam() { gameObject()->Destroy(); }

void RaidenBeamController::WhenStarted() { NotBuiltYet(); }
void RaidenBeamController::EachFrame() { NotBuiltYet(); }
void RaidenBeamController::EachFrameLate() { NotBuiltYet(); }
