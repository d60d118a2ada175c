#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"

// The chest at the end, with the gun that can kill the past.
class ArkController : public OrvikBehaviour, public IPlayerInteractable {
public:
    // While the players are made ready for the past.
    static inline bool IsResettingPlayers = false;

    // In a session the host decides who opens it.
    void TryOpenChest(bool isHostPlayer);
    void OpenChestSuc(bool isHostPlayerOpenChest);
    void CoopPastSetting(bool enterCoopPast);

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
