#include "world/SurfaceDecorator.h"

#include "items/GenericLootTable.h"
#include "render/spkSprite.h"

CLASS(SurfaceDecorator, OrvikBehaviour, tableTable, chanceToDecorate, localSurfaceOrigin, localSurfaceDimensions,
      heightOffGround, parentSprite);

void SurfaceDecorator::Decorate(RoomHandler* parentRoom) { NotBuiltYet(); }
void SurfaceDecorator::Destabilize(Vector2 direction) { NotBuiltYet(); }
