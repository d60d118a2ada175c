/*
 * Declares a targeting behavior that hands its choice to the BehaviorSpeculator and itself keeps
 * only what it needs between searches.
 */
#pragma once
#include "ai/TargetBehaviorBase.h"

class BehaviorSpeculator;
class GameActor;
class PlayerController;

// Fights the nearest player.
class TargetPlayerBehavior : public TargetBehaviorBase {
public:
    static constexpr float PLAYER_REFRESH_TIMER = 1;

    // Wishes that the search doesn't heed.
    float Radius = 10;
    bool LineOfSight = true;

    bool ObjectPermanence = true;  // keeps its target between searches
    float SearchInterval = 0.25f;
    bool PauseOnTargetSwitch = false;
    float PauseTime = 0.25f;

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void Upkeep() override;
    BehaviorResult Update() override;

private:
    bool IsLost(const GameActor& target);
    PlayerController* FindPlayer() const;
    AIActor* FindEnemy() const;

    float m_losTimer = 0;
    // While above 0, having several players is no reason to drop the target.
    float m_coopRefreshSearchTimer = 0;
    float m_prevDistToTarget = 0;  // of an enemy
    // Set when a search gets to its end; finding a different player later can trigger the pause.
    Ref<PlayerController> m_previousPlayer;
    Ref<BehaviorSpeculator> m_behaviorSpeculator;
};
