#pragma once
#include "playtest/PlaytestReflexes.h"

class PlaytestPad;
class PlaytestWay;

// Fights whoever is in the room, and changes guns so that each is fired.
class PlaytestFighter {
public:
    bool IsWorthwhile(const PlaytestSight& sight) const;
    void SetSparesBlanks(bool value) { m_reflexes.sparesBlanks = value; }
    void Fight(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    // Whether the two players fight each other.
    bool FightPartner(const PlaytestSight& sight, PlaytestPad& pad);

private:
    void Shoot(const PlaytestSight& sight, PlaytestPad& pad, Vector2 place);
    void Fence(const PlaytestSight& sight, PlaytestPad& pad, const AIActor& enemy);
    void KeepDistance(const PlaytestSight& sight, PlaytestPad& pad, const AIActor& enemy);
    // Whether his shots have reached nobody for some seconds: something is in their way.
    bool IsInVain(const PlaytestSight& sight);
    void ChangePlace(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 enemy);
    static bool StandBefore(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 weakPoint);

    PlaytestReflexes m_reflexes;
    float m_lastHealth = 0;  // of all enemies
    int m_framesInVain = 0;
    int m_roundsInVain = 0;
    int m_place = 0;  // around the enemy
};
