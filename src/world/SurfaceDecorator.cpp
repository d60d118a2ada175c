/*
 * Makes SurfaceDecorator known to the engine, with the fields that describe the surface to
 * decorate.
 */
#include "world/SurfaceDecorator.h"

CLASS(SurfaceDecorator, OrvikBehaviour, tableTable, chanceToDecorate, localSurfaceOrigin, localSurfaceDimensions,
      heightOffGround, parentSprite);

void SurfaceDecorator::Decorate(RoomHandler* parentRoom) { NotBuiltYet(); }
void SurfaceDecorator::Destabilize(Vector2 direction) { NotBuiltYet(); }
