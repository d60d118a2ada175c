#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

enum class DungeonDataDirection : int;

// A hand that carries players back through the floor, until it has had enough or becomes an enemy like others.
class GraspMasterController : public OrvikBehaviour, public IPlaceConfigurable {
public:
    bool Grip_StartAsEnemy = false;
    bool Grip_EndOnEnemiesCleared = true;
    int Grip_EndAfterNumAttacks = -1;  // without a limit
    int Grip_OverrideRoomsToSendBackward = -1;
    DungeonPrerequisite BecomeEnemeyPrereq;
    float BecomeEnemyChance = 0.5f;
    int MinRoomWidth = 20;
    int MinRoomHeight = 15;

    // While it does, the room isn't clear.
    void SetIsAttacking(bool isAttacking);
    void OnAttack() { ++m_numTimesAttacked; }

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    bool ShouldBecomeEnemy() const;
    bool IsDone() const;
    void End(bool skipAnim = false);
    void BecomeSolid();
    void PlayTransformation();
    void FaceTarget();

    bool m_shouldBecomeEnemy = false;
    int m_numTimesAttacked = 0;
    bool m_isEnemy = false;
    DungeonDataDirection m_facingDirection{};  // of the enemy that it has become
    float m_turnTimer = 0;                     // until it may turn again
};
