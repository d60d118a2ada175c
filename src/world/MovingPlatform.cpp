/*
 * Names the size, stencil and pit settings of MovingPlatform to CLASS; its three methods go to
 * NotBuiltYet.
 */
#include "world/MovingPlatform.h"

CLASS(MovingPlatform, DungeonPlaceableBehaviour, Size, UsesZavirConfigurableSize, ZavirConfigurableWidth,
      ZavirConfigurableHeight, StencilQuad, StaticForPitfall, AllowsForGoop);

void MovingPlatform::MarkCells() { NotBuiltYet(); }
void MovingPlatform::ClearCells() { NotBuiltYet(); }
void MovingPlatform::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
