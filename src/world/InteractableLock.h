#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"

// Which key opens it.
ENUM(InteractableLockInteractableLockMode, NORMAL = 0, THIEVING_RAT = 1, NPC_JAIL = 2, RAT_REWARD = 3);

// A lock with a face, for a key.
class InteractableLock : public OrvikBehaviour, public IPlayerInteractable {
public:
    using InteractableLockMode = InteractableLockInteractableLockMode;

    bool Suppress = false;  // out of reach
    InteractableLockMode lockMode = InteractableLockMode::NORMAL;
    int JailCellKeyId = -1;  // of the key that lies on the floor
    std::string IdleAnimName;
    std::string UnlockAnimName;
    std::string NoKeyAnimName;
    std::string SpitAnimName;
    std::string BustedAnimName;

    bool IsLocked = true;
    bool IsBusted = false;
    bool HasBeenPicked = false;  // somebody has tried
    Event<void()> OnUnlocked;
    void ForceUnlock();
    void ForceUnlockForNet();
    void BreakLock();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* player) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
