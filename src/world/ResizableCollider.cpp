#include "world/ResizableCollider.h"

CLASS(ResizableCollider, DungeonPlaceableBehaviour, IsHorizontal, NumTiles, spriteSources);

void ResizableCollider::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
