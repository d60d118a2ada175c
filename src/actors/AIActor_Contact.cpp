#include "actors/AIActor.h"

void AIActor::OnCollision(CollisionData* collision) { NotBuiltYet(); }
