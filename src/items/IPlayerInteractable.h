#pragma once
#include <string>

#include "engine/math/Vector.h"

class PlayerController;
enum class InputFunctionInteractKeyType : int;

// Something that a player standing near it can use.
struct IPlayerInteractable {
    virtual ~IPlayerInteractable() = default;
    virtual float GetDistanceToPoint(Vector2 point) = 0;
    virtual void OnEnteredRange(PlayerController* interactor) = 0;
    virtual void OnExitRange(PlayerController* interactor) = 0;
    virtual void Interact(PlayerController* interactor) = 0;
    // The animation that the player plays; empty for none.
    virtual std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
        shouldBeFlipped = false;
        return {};
    }
    // Negative for the usual distance.
    virtual float GetOverrideMaxDistance() { return -1; }
    virtual InputFunctionInteractKeyType GetInteractKeyType() = 0;
};
