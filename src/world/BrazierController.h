#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"
#include "world/DebrisDirectionalAnimationInfo.h"

class GoopDefinition;

// Coals that can be kicked over.
class BrazierController : public DungeonPlaceableBehaviour, public IPlayerInteractable, public IPlaceConfigurable {
public:
    DebrisDirectionalAnimationInfo directionalAnimationInfo;
    Ref<GoopDefinition> goop;
    float goopLength = 6;
    float goopWidth = 2;
    float goopTime = 1;
    std::string BreakAnimName;
    DebrisDirectionalAnimationInfo directionalBreakAnims;

    // As Interact, without a word to the other peer.
    void NetSyncUse(PlayerController* interactor);

    void ConfigureOnPlacement(RoomHandler* room) override;
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
