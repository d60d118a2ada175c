#pragma once
#include "core/OrvikBehaviour.h"

class PixelCollider;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// Stands beside the king, until it is hurt and fights, or the king dies and it cries.
class ZivudaZivaToadieController : public OrvikBehaviour {
public:
    bool ShouldCry = false;
    bool CanReturnAngry = false;  // later in the run
    float AutoCrazeTime = -1;     // seconds of its king's fight
    float PostCrazeHealth = 1;
    Ref<spkSpriteAnimator> scepterAnimator;
    Ref<Transform> hatPoint;
    Ref<GameObject> hatVfx;

    Ref<AIActor> MyKing;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void HandlePreCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                            SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);
    void HandleDeath(Vector2 direction);
    void StopListening();
    bool IsFightOn() const;
    void GetHit(Vector2 direction);
    void GoCrazy(Vector2 hatDirection);
    void BecomeVulnerable();
    Routine BecomeVulnerableLater();
    void DropScepter();
    void LoseHat(Vector2 direction);
    void StartCrying();

    bool m_isCrazed = false;
    bool m_isCrying = false;
    float m_timer = 0;
};
