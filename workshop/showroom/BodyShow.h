#pragma once
#include "core/OrvikBehaviour.h"

struct CollisionData;

// Wander: goes on in another direction when it is stopped. Bounce: goes back from what it hits. Patrol: from place to
// place, and all over again.
ENUM(BodyShowManner, Stand = 0, Wander = 1, Bounce = 2, Patrol = 3);

// Keeps a body going, for the scenes in which bodies are looked at and measured.
class BodyShow : public OrvikBehaviour {
public:
    using Manner = BodyShowManner;

    Manner manner = Manner::Stand;
    float speed = 4;              // of those who wander or patrol, in units a second
    std::vector<Vector2> places;  // of a patrol, from where it stands
    float turn = 0;               // in degrees a second
    bool carries = false;         // takes along who is on it

    void WhenStarted() override;

private:
    void Steer(SpeculativeRigidbody* body);
    void Bounce(CollisionData* collision);
    void GoToNextPlace();
    void TakeAlong(SpeculativeRigidbody* passenger, SpeculativeRigidbody* body, CollisionData* collision);
    void LetGo(SpeculativeRigidbody* passenger, SpeculativeRigidbody* body);

    Vector2 m_start;
    size_t m_nextPlace = 0;
};
