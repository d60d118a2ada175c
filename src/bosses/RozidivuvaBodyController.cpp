/*
 * Names RozidivuvaBodyController in CLASS with RozidivuvaSegment as its base. Only shootPoint is
 * listed here, since center and attachRadius are already listed for the base. The methods, from
 * Init to EachFrame, call NotBuiltYet.
 */
#include "bosses/RozidivuvaBodyController.h"

CLASS(RozidivuvaBodyController, RozidivuvaSegment, shootPoint);

void RozidivuvaBodyController::Init(RozidivuvaHeadController* head) { NotBuiltYet(); }
void RozidivuvaBodyController::Fire(const BulletScriptSelector& bulletScript) { NotBuiltYet(); }
void RozidivuvaBodyController::UpdateShootDirection() { NotBuiltYet(); }
void RozidivuvaBodyController::UpdatePosition(const PooledLinkedList<Vector2>& path,
                                              const PooledLinkedListNode<Vector2>* pathNode, float totalPathDist,
                                              float thisNodeDist) {
    NotBuiltYet();
}
void RozidivuvaBodyController::EachFrame() { NotBuiltYet(); }
