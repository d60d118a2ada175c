/*
 * Declares a brazier that players use through IPlayerInteractable and that is told its room
 * through IPlaceConfigurable. Its public part holds the settings for animations and goop; the
 * private part holds the state of the flip and the helpers for embers and collisions.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/IPlayerInteractable.h"
#include "world/DebrisDirectionalAnimationInfo.h"

// A declaration is enough for a Ref or a pointer; a source file that looks inside these types
// includes them itself.
class GoopDefinition;
class PixelCollider;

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
    // The answer has two parts: the name is returned, and shouldBeFlipped is written through the
    // reference.
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    void InteractInside(PlayerController* interactor);
    void EmitEmbers(int count) const;
    void LeaveInteractables();
    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    // Takes a reference, so the caller has to rule out null first.
    void OnPlayerCollision(const PlayerController& player);

    // A float, so it can hold parts of a particle, while EmitEmbers takes whole ones.
    float m_accumParticleCount = 0;
    bool m_flipped = false;
    // Starts below zero, where no clock that counts up from zero can be.
    float m_flipTime = -1;  // real time
    Vector2 m_cachedFlipVector;
};
