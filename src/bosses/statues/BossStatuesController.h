#pragma once
#include "bosses/statues/BossStatueController.h"

// The statues as one boss. Each dead one makes the others stronger.
class BossStatuesController : public OrvikBehaviour {
public:
    std::vector<Ref<BossStatueController>> allStatues;
    std::vector<BossStatueControllerLevelData> levelData0;  // one list a statue
    std::vector<BossStatueControllerLevelData> levelData1;
    std::vector<BossStatueControllerLevelData> levelData2;
    std::vector<BossStatueControllerLevelData> levelData3;
    float groundedTime = 0.15f;
    float moveSpeed = 5;
    float transitionMoveSpeed = 10;  // on the way to a pattern's beginning
    float moveHopHeight = 1.5f;
    float moveHopTime = 0.33f;
    float attackHopHeight = 1.5f;
    float attackHopTime = 0.33f;

    int NumLivingStatues = 0;
    // Of the two kinds of hops.
    float MoveHopSpeed = 0;
    float MoveGravity = 0;
    float AttackHopSpeed = 0;
    float AttackGravity = 0;
    // Set by the patterns.
    std::optional<float> OverrideMoveSpeed;
    bool IsTransitioning = false;

    Vector2 PatternCenter() const { return m_patternCenter; }
    float CurrentMoveSpeed() const {
        return IsTransitioning ? transitionMoveSpeed : OverrideMoveSpeed.value_or(moveSpeed);
    }
    // With the pauses between the hops.
    float GetEffectiveMoveSpeed(float speed) const { return speed * moveHopTime / (moveHopTime + groundedTime); }
    // Clears the bullets around a point, further and further.
    void ClearBullets(Vector2 centerPoint, float expandSpeed = 30, float maxRadius = 30);

    void WhenCreated() override;
    void WhenStarted() override;

private:
    static Routine HandleSilence(Vector2 centerPoint, float expandSpeed, float maxRadius);
    void FindPatternCenter();
    void OnStatueDeath(Vector2 finalDamageDirection);

    Vector2 m_patternCenter;
};
