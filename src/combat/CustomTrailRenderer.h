#pragma once
#include "core/OrvikBehaviour.h"

class Material;

// A ribbon behind a moving object. It grows coarser the longer it is.
class CustomTrailRenderer : public OrvikBehaviour {
public:
    Ref<SpeculativeRigidbody> specRigidbody;  // the ribbon is updated right after this body has moved
    Ref<Material> material;
    bool emit = true;           // stays off until Reenable
    float lifeTime = 1;         // of a point, in seconds
    std::vector<Color> colors;  // from the head to the tail, as the widths
    std::vector<float> widths;
    // A turn or a distance beyond these makes a new point; nearer than minVertexDistance the head just moves.
    float maxAngle = 2;
    float minVertexDistance = 0.1f;
    float maxVertexDistance = 1;
    // What is added to them with each point beyond optimizeCount.
    float optimizeAngleInterval = 0.1f;
    float optimizeDistanceInterval = 0.05f;
    int optimizeCount = 30;

    void Reenable();
    void Clear();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
};
