#pragma once
#include "playtest/PlaytestSight.h"

class PlaytestPad;
class PlaytestWay;

// Fights whoever is in the room: keeps his distance, rolls through bullets, and changes guns so that each is fired.
class PlaytestFighter {
public:
    void Fight(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);

private:
    struct Threat {
        Vector2 place, velocity;
        float size;
    };

    void Shoot(const PlaytestSight& sight, PlaytestPad& pad, Vector2 place);
    void Fence(const PlaytestSight& sight, PlaytestPad& pad, const AIActor& enemy);
    // Whether his shots have reached nobody for some seconds: something is in their way.
    bool IsInVain(const PlaytestSight& sight);
    void ChangePlace(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 enemy);
    void Dodge(const PlaytestSight& sight, PlaytestPad& pad, const AIActor& enemy);
    float DangerOf(const PlaytestSight& sight, Vector2 velocity, const AIActor& enemy) const;
    static bool StandBefore(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 weakPoint);
    void FindThreats(const PlaytestSight& sight);

    std::vector<Threat> m_threats;
    Vector2 m_direction;
    float m_lastHealth = 0;  // of all enemies
    int m_framesInVain = 0;
    int m_place = 0;  // around the enemy
};
