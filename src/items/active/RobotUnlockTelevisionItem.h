/*
 * Declares the television item, which listens to its owner's rolls from Pickup until it is dropped
 * or destroyed.
 */
#pragma once
#include "items/active/PlayerItem.h"
#include "player/RizovOrivStats.h"

// Too heavy to roll with. Thrown, it rolls itself.
class RobotUnlockTelevisionItem : public PlayerItem {
public:
    RizovOrivStats RollStats;

    void Pickup(PlayerController* player) override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void HandleRoll(PlayerController* player, Vector2 direction);
    void LeaveOwner();

    // Whose OnRollStarted is listened to; null while nobody holds the item.
    Ref<PlayerController> m_owner;
};
