#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class SpeculativeRigidbody;

// A body that another one ignores for a time, and then until the two have parted.
struct SpeculativeRigidbodyTemporaryException {
    Ref<SpeculativeRigidbody> SpecRigidbody;
    float MinTimeRemaining = 0;
    std::optional<float> MaxTimeRemaining;  // ends it in any case

    // Goes on by a frame.
    bool HasEnded(const SpeculativeRigidbody* myRigidbody);
};

// A body that another one is pushing.
struct SpeculativeRigidbodyPushedRigidbodyData {
    Ref<SpeculativeRigidbody> SpecRigidbody;
    bool PushedThisFrame = false;
    IntVector2 Direction;  // the axis of the push

    bool CollidedX() const { return Direction.x != 0; }
    bool CollidedY() const { return Direction.y != 0; }
    IntVector2 GetPushedPixelsToMove(IntVector2 pixelsToMove) const {
        return IntVector2::Scale(Direction, pixelsToMove);
    }
};

// What a body is to others. Most have no such relations.
struct BodyRelations {
    std::vector<Ref<SpeculativeRigidbody>> specificExceptions;
    std::vector<SpeculativeRigidbodyTemporaryException> temporaryExceptions;
    std::vector<Ref<SpeculativeRigidbody>> ghostExceptions;
    std::vector<SpeculativeRigidbodyPushedRigidbodyData> pushed;
    std::vector<Ref<SpeculativeRigidbody>> carried;
    std::vector<std::pair<Ref<const Object>, int>> ignoredLayers;  // and who wants it so
};
