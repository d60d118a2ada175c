#pragma once
#include "engine/Core.h"

// The dust that a floor gives off under running, rolling and landing bodies.
struct DustUpVFX {
    Ref<GameObject> runDustup;
    Ref<GameObject> waterDustup;
    Ref<GameObject> additionalWaterDustup;
    // Without one for a direction, that of the opposite side is mirrored.
    Ref<GameObject> rollNorthDustup;
    Ref<GameObject> rollNorthEastDustup;
    Ref<GameObject> rollEastDustup;
    Ref<GameObject> rollSouthEastDustup;
    Ref<GameObject> rollSouthDustup;
    Ref<GameObject> rollSouthWestDustup;
    Ref<GameObject> rollWestDustup;
    Ref<GameObject> rollNorthWestDustup;
    Ref<GameObject> rollLandDustup;

    void InstantiateDodgeDustup(Vector2 velocity, Vector3 worldPosition) const;
    void InstantiateLandDustup(Vector3 worldPosition) const;
    // A tint without alpha leaves the water's own colour.
    void InstantiateWaterDustup(Vector3 worldPosition, Color tint) const;
};
