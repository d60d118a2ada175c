#pragma once
#include "engine/Core.h"

class HealthHaver;
class SpeculativeRigidbody;

// A small bar below an enemy, which shows how much health is left.
class SimpleHealthBarController : public Component {
public:
    // Strips of one unit: what is left, which grows to the right, and what is behind, from the middle.
    Ref<Transform> fg;
    Ref<Transform> bg;

    void Initialize(SpeculativeRigidbody* srb, HealthHaver* h);

    void EachFrame() override;

private:
    Ref<HealthHaver> m_healthHaver;
    float m_baseScale = 1;  // the width of the full bar
};
