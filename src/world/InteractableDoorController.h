/*
 * Declares a door that watches a list of locks and opens once. OpensAutomaticallyOnUnlocked
 * chooses between opening unasked and waiting for a player.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"

class InteractableLock;
struct CollisionData;

// A door that its locks keep shut. Projectiles that are keys open them, too.
class InteractableDoorController : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    std::vector<Ref<InteractableLock>> WorldLocks;
    bool OpensAutomaticallyOnUnlocked = false;

    bool IsValidForUse() const;

    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool deferConfiguration = false,
                                  int assignedPathIDx = -1, int assignedPathStartNode = -1) override;
    void Interact(PlayerController* interactor) override;

    void WhenStarted() override;
    void EachFrame() override;

private:
    // A door that opens by itself never invites a player. The other kind does so only between its
    // last lock coming off and its own opening.
    bool IsInReach() const override { return !OpensAutomaticallyOnUnlocked && IsValidForUse(); }
    float OutlineDistance() const override { return 0.1f; }
    void HandleHit(CollisionData* collision);
    void Open();

    // Goes one way: Open sets it and nothing in the class clears it.
    bool m_hasOpened = false;
};
