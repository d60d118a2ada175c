#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"
#include "state/IRemembers.h"
#include "state/IUsableOnce.h"

class RoomHandler;

// Which key opens it.
ENUM(InteractableLockInteractableLockMode, NORMAL = 0, THIEVING_RAT = 1, NPC_JAIL = 2, RAT_REWARD = 3);

// A lock with a face, for a key. It laughs at those who have none, and spits after them.
class InteractableLock : public OrvikBehaviour, public UsualInteractable, public IUsableOnce, public IRemembers {
public:
    using InteractableLockMode = InteractableLockInteractableLockMode;

    bool Suppress = false;  // out of reach
    InteractableLockMode lockMode = InteractableLockMode::NORMAL;
    int JailCellKeyId = -1;  // of the key that is hidden on the floor
    std::string IdleAnimName;
    std::string UnlockAnimName;
    std::string NoKeyAnimName;
    std::string SpitAnimName;
    std::string BustedAnimName;

    bool IsLocked = true;
    bool IsBusted = false;       // no key turns in it any more
    bool HasBeenPicked = false;  // somebody has tried
    Event<void()> OnUnlocked;

    // Without a key; the second form doesn't tell the peer.
    void ForceUnlock();
    void ForceUnlockForNet();
    void BreakLock();
    bool IsUsedUp() const override { return !IsLocked; }
    void UseUp() override { ForceUnlock(); }
    void GoOnAsRemembered() override;
    // Whether none of them is locked or still on its way off.
    static bool AreAllOpen(const std::vector<Ref<InteractableLock>>& locks);

    float GetDistanceToPoint(Vector2 point) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* player) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    bool Invites(PlayerController*) const override { return !Suppress; }
    float OutlineDistance() const override { return 0.1f; }
    Routine HideCellKey();
    RoomHandler* Room() const;

    // Takes the key, but for key bullets, which go once the lock is open.
    bool TryKeyOf(PlayerController& player) const;
    bool UseLairKeys(PlayerController& player) const;
    bool UseCellKeys(PlayerController& player) const;
    void Unlock(PlayerController* payer);
    void Laugh();
    void SpitOnce();

    bool m_lockHasApproached = false;  // somebody has come near
    bool m_lockHasLaughed = false;
    bool m_lockHasSpit = false;
};
