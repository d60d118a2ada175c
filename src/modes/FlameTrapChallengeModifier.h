#pragma once
#include "core/IntVector2.h"
#include "modes/ChallengeModifier.h"

class BasicTrapController;
class DungeonPlaceable;

// Scatters traps over the room. They are disarmed when the fight ends.
class FlameTrapChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> FlameTrap;
    float ChanceToTrap = 0.2f;  // for each cell
    float TrapChanceDecrementPerFloor = 0.005f;

    void CreateOneForNet(Vector2 targetPos, const std::string& roomNetID);

    bool BelongsToFight() const override { return true; }
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void Create(RoomHandler* targetRoom, float decrement, Vector2 bestPlayerPosition) const;
    void CreateOne(RoomHandler* room, IntVector2 cell) const;

    static inline std::vector<Ref<BasicTrapController>> m_activeTraps;
};
