#pragma once
#include "ai/MovementBehaviorBase.h"
#include "core/IntVector2.h"

class SpeculativeRigidbody;
enum class CoreDamageTypes : int;
enum class DamageCategory : int;

// Keeps away from players: runs when one comes too close, stays close for too long, or hurts it.
class FleeTargetBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float CloseDistance = 9;
    float CloseTime = 3;
    float TooCloseDistance = 6;
    bool TooCloseLOS = true;  // only a player that it sees is too close
    float DesiredDistance = 20;
    int PlayerPersonalSpace = 0;  // cells round a player that it would rather not cross
    bool CanAttackWhileMoving = false;
    bool ManuallyDefineRoom = false;
    Vector2 roomMin;
    Vector2 roomMax;
    bool ForceRun = false;

    void Start() override;
    void Upkeep() override;
    bool OverrideOtherBehaviors() override;
    BehaviorResult Update() override;

private:
    bool ShouldRun() const;
    void ChooseTarget();
    void Run();
    // To the nearer player.
    float DistanceToPlayers(IntVector2 cell) const;
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes damageTypes, DamageCategory damageCategory,
                       Vector2 damageDirection);

    float m_repathTimer = 0;
    float m_closeTimer = 0;
    bool m_wasDamaged = false;
    bool m_shouldRun = false;
    Ref<SpeculativeRigidbody> m_otherTargetRigidbody;
    std::optional<IntVector2> m_targetPos;
};
