#pragma once
#include "core/OrvikBehaviour.h"
#include "core/OverridableBool.h"

class ActiveKnockbackData;
class PlayerController;
class SuperReaperController;
struct AnimationCurve;
struct CollisionData;

// Pushes its actor: by impulses that fade, and by pushes that last until they are ended. The actor adds the sum to its
// own movement.
class KnockbackDoer : public OrvikBehaviour {
public:
    static constexpr float MAX_ENEMY_KNOCKBACK_MAGNITUDE = 30;  // units a second
    static constexpr float DEFAULT_KNOCKBACK_TIME = 0.5f;

    float weight = 10;          // twice as much halves every push
    float deathMultiplier = 5;  // of the force of a killing hit
    bool knockbackWhileReflecting = false;
    bool shouldBounce = true;  // a dead body, off walls
    float collisionDecay = 0.5f;
    float knockbackMultiplier = 1;
    float timeScalar = 1;  // 0 keeps pushes from fading

    // Directions needn't be normalised. Null while the actor is immobile.
    ActiveKnockbackData* ApplyKnockback(Vector2 direction, float force, bool immutable = false);
    ActiveKnockbackData* ApplyKnockback(Vector2 direction, float force, float time, bool immutable = false);
    ActiveKnockbackData* ApplyKnockback(Vector2 direction, float force, const AnimationCurve& customFalloff, float time,
                                        bool immutable = false);
    // Null also while the last push from that source goes on.
    ActiveKnockbackData* ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                               bool immutable = false);
    ActiveKnockbackData* ApplySourcedKnockback(Vector2 direction, float force, GameObject* source, float time,
                                               bool immutable = false);
    ActiveKnockbackData* ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                               const AnimationCurve& customFalloff, float time, bool immutable = false);
    bool CheckSourceInKnockbacks(const GameObject* source) const;

    // Gives the number by which the push is changed and ended.
    int ApplyContinuousKnockback(Vector2 direction, float force);
    void UpdateContinuousKnockback(Vector2 direction, float force, int id);
    void EndContinuousKnockback(int id);
    void ClearContinuousKnockbacks();

    // Immobile while one reason remains. Without a reason, true holds by itself and false clears all reasons.
    void SetImmobile(bool value, const std::string& reason);
    void TriggerTemporaryKnockbackInvulnerability(float duration);

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    Vector2 PushOf(Vector2 direction, float force) const;
    ActiveKnockbackData* Apply(Ref<ActiveKnockbackData> push, GameObject* source);
    Vector2 AgeKnockbacks(Vector2& immutableSum);
    Vector2 SumContinuousKnockbacks();
    void HandleCollision(CollisionData* collision);
    Routine StayImmobile(float seconds);

    // Whom it pushes, besides enemies.
    Ref<PlayerController> m_player;
    Ref<SuperReaperController> m_reaper;
    std::vector<Ref<ActiveKnockbackData>> m_activeKnockbacks;
    std::vector<Vector2> m_activeContinuousKnockbacks;  // by their numbers
    OverridableBool m_isImmobile{false};
};
