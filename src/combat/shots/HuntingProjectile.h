#pragma once
#include "combat/shots/Projectile.h"

class DirectionalAnimation;

// A beast that hunts the nearest enemy of whoever sent it, and eats whom it kills. It goes after its first bite.
class HuntingProjectile : public Projectile {
public:
    Ref<DirectionalAnimation> animData;  // by the direction in which it moves
    float angularAcceleration = 10;      // degrees a second

    Ref<GameActor> CurrentTarget;

    void WhenStarted() override;
    void OnDespawned() override;

protected:
    // The eaten one lies there for so many seconds, and perhaps sees stars.
    struct Meal {
        float seconds = 1;
        bool showsStun = true;
    };
    Meal m_meal;

    virtual bool KeepsSearching() const { return true; }
    // Each frame: what it does about its target, and that it gives up when it has had none for too long.
    void Search();
    bool IsTiredOfWaiting(float patience);
    void TurnTowards(Vector2 way);
    void Run(Vector2 velocity);
    // Behind an enemy and as large as the beast: the first effect of the pool on the right, the second on the left.
    void ShowBite(VFXPool& pool, SpeculativeRigidbody* body, const CollisionData& hit,
                  const std::function<Vector2(float side, Vector2 scale)>& offset);

private:
    Routine FindTarget();
    AIActor* NearestEnemy(const PlayerController& player) const;
    void HandleHitEnemy(Projectile* projectile, SpeculativeRigidbody* enemyRigidbody, bool fatal);
    Routine FrameDelayedDestruction();
    void MaybeEatEnemy(Projectile* projectile, SpeculativeRigidbody* enemyRigidbody);
    void SpareEnemy();
    void EatEnemy(Vector2 finalDamageDirection);
    static FreeRoutine HandleEat(Ref<AIActor> targetEat, Meal meal);

    bool m_coroutineIsActive = false;
    float m_noTargetElapsed = 0;
    Ref<AIActor> m_cachedTargetToEat;  // while the bite that kills it is dealt
};
