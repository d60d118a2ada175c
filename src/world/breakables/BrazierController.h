/*
 * Declares a brazier that can be kicked over once and can break before or after that. The kick is
 * recorded in m_flipped, while a disabled rigidbody stands for the break.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/UsualInteractable.h"
#include "world/debris/DebrisDirectionalAnimationInfo.h"

class GoopDefinition;
class PixelCollider;

// Coals that can be kicked over.
class BrazierController : public DungeonPlaceableBehaviour, public UsualInteractable, public IPlaceConfigurable {
public:
    DebrisDirectionalAnimationInfo directionalAnimationInfo;
    Ref<GoopDefinition> goop;
    float goopLength = 6;
    // The full width; the line is laid with half of it as its radius, 1 by default.
    float goopWidth = 2;
    float goopTime = 1;
    std::string BreakAnimName;
    DebrisDirectionalAnimationInfo directionalBreakAnims;

    // As Interact, without a word to the other peer.
    void NetSyncUse(PlayerController* interactor);

    void ConfigureOnPlacement(RoomHandler* room) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    bool IsInReach() const override;
    void InteractInside(PlayerController* interactor);
    void EmitEmbers(int count) const;
    void LeaveInteractables();
    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void OnPlayerCollision(const PlayerController& player);

    // The part of an ember left over from earlier frames, never above 1 between them.
    float m_accumParticleCount = 0;
    bool m_flipped = false;
    // Read only once m_flipped is set, so the -1 is never compared with the clock.
    float m_flipTime = -1;  // real time
    // From the kicking player to the brazier; kept because the break animation follows it too.
    Vector2 m_cachedFlipVector;
};
