/*
 * Lists the path settings for the class and holds the bodies of the speed setter and the node
 * queries. The room, the running speed and the current index stay off that list.
 */
#include "world/PathMover.h"

CLASS(PathMover, OrvikBehaviour, Paused, OriginalPathSpeed, AdditionalNodeDelay, nodeOffset, Path, PathStartNode,
      IsUsingAlternateTargets, ForceCornerDelayHack);

void PathMover::SetPathSpeed(float speed) { NotBuiltYet(); }
int PathMover::PreviousIndex() const { return NotBuiltYet(); }
Vector2 PathMover::GetPositionOfNode(int nodeIndex) const { return NotBuiltYet(); }
Vector2 PathMover::GetCurrentTargetPosition() const { return NotBuiltYet(); }
Vector2 PathMover::GetPreviousTargetPosition() const { return NotBuiltYet(); }
Vector2 PathMover::GetPreviousSourcePosition() const { return NotBuiltYet(); }
Vector2 PathMover::GetNextTargetPosition() const { return NotBuiltYet(); }
