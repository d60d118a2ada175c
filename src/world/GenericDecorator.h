#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class DebrisObject;
class GenericLootTable;
class SurfaceDecorator;
class spkSprite;

// Puts things on something that may itself stand on a table; then all fall together.
class GenericDecorator : public OrvikBehaviour, public IPlaceConfigurable {
public:
    Ref<GenericLootTable> tableTable;
    IntVector2 localPixelSurfaceOrigin;
    IntVector2 localPixelSurfaceDimensions;
    float heightOffGround = 0.1f;
    // Nothing bumps into the things before this one is thrown.
    bool disableRigidbodies = true;
    Ref<DebrisObject> rigidbodyTrigger;
    Ref<spkSprite> parentSprite;  // by default the own one
    Ref<SurfaceDecorator> parentSurface;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void Decorate();
    void EnableRigidbodies();

private:
    void PostProcessObject(GameObject* placed);

    std::vector<Ref<SpeculativeRigidbody>> m_srbs;
};
