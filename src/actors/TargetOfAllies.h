#pragma once

class AIActor;

// Whether those who help heroes choose him by themselves: companions, homing shots, aim that is helped. They pass over
// whom nothing can hurt yet, and friends for good.
bool IsTargetOfAllies(const AIActor& enemy);
