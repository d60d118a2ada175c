#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class GenericLootTable;
class RoomHandler;
class spkSprite;

// Puts things on a table or crate, which fall when it is disturbed.
class SurfaceDecorator : public OrvikBehaviour {
public:
    Ref<GenericLootTable> tableTable;
    float chanceToDecorate = 1;
    IntVector2 localSurfaceOrigin;  // pixels
    IntVector2 localSurfaceDimensions;
    float heightOffGround = 0.5f;
    Ref<spkSprite> parentSprite;  // by default the own one

    void Decorate(RoomHandler* parentRoom);
    // All fall, in that direction.
    void Destabilize(Vector2 direction);
    bool IsDestabilized() const { return m_destabilized; }

private:
    bool m_destabilized = false;
};
