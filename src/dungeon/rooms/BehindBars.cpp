#include "core/OrvikBehaviour.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// The floor north of shut bars, which they and the arch above them hide. Nobody walks into it from the north; who
// stands there already, or comes through the bars, goes on as he likes. It ends where the top of a wall beside it stops
// him, too, so that nobody stumbles over it. Its parent is the bars.
class BehindBars : public OrvikBehaviour {
public:
    void WhenCreated() override { specRigidbody()->OnPreRigidbodyCollision.Add<&BehindBars::HandlePreCollision>(this); }

private:
    void HandlePreCollision(SpeculativeRigidbody*, PixelCollider* floor, SpeculativeRigidbody* other,
                            PixelCollider* feet) {
        const auto* bars = transform()->Parent()->GetComponent<SpeculativeRigidbody>();
        const bool comesFromNorth = feet->MinY() > floor->MaxY();
        if (!comesFromNorth || !bars->CanCollideWith(other)) PhysicsEngine::SkipCollision = true;
    }
};
CLASS(BehindBars, OrvikBehaviour);
