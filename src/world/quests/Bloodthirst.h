#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class AIActor;
class PlayerController;
class SpeculativeRigidbody;

// Hurts marked enemies that come near the player, whose kills then heal.
class Bloodthirst : public Component {
public:
    void WhenCreated() override;
    void WhenDestroyed() override;

    // Since the last healing, and until the next one.
    struct Kills {
        int count = 0;
        int required = 0;
    };
    Kills kills;

private:
    void HandlePostRigidbodyMovement(SpeculativeRigidbody* body, Vector2 unitDelta, IntVector2 pixelDelta);
    void AuraAction(AIActor& enemy, float distance);
    static void Mark(AIActor& enemy);
    static void Bleed(const AIActor& enemy);
    void CountKill();

    Ref<PlayerController> m_player;
};
