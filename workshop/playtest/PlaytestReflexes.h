#pragma once
#include "playtest/PlaytestFinder.h"
#include "playtest/PlaytestSight.h"

class BasicBeamController;
class BulletArcLightningController;
class ForgeFlamePipeController;
class ForgeHammerController;
class PathingTrapController;
class PlaytestPad;
class Projectile;
class SkyRocket;
class SpeculativeRigidbody;

// Keeps the hero out of harm while he fights, as well as a person of middling skill: he steps aside, rolls through what
// he can't avoid, and clears the air when little health is left.
class PlaytestReflexes {
public:
    bool sparesBlanks = false;  // he has other plans with them

    // He would like to be so far from the place.
    void Dodge(const PlaytestSight& sight, PlaytestPad& pad, Vector2 place, float distance);
    // While he walks somewhere.
    void DodgeOnTheWay(const PlaytestSight& sight, PlaytestPad& pad);

private:
    struct Threat {
        Vector2 place, velocity;
        float size;
    };
    // A way to move, the part of the next second in which he can be hurt, and when he needs ground under his feet.
    struct Move {
        Vector2 velocity;
        float from, to;
        float landing;
    };

    // The way of a shot that moves by steps is seen only over some time.
    struct Stepping {
        Vector2 place, velocity;
        int frame;
    };

    Vector2 SeenVelocity(const Projectile& shot);
    void AddThreat(const PlaytestSight& sight, const SpeculativeRigidbody& body, Vector2 velocity, float space);
    void AddBody(const PlaytestSight& sight, const AIActor& enemy);
    void AddHammer(const PlaytestSight& sight, const ForgeHammerController& hammer);
    void AddArea(const PlaytestSight& sight, Vector2 corner, Vector2 size, Vector2 velocity);
    void AddTrap(const PlaytestSight& sight, const SpeculativeRigidbody& body);
    void AddJet(const PlaytestSight& sight, const ForgeFlamePipeController& pipe);
    void AddBeam(const PlaytestSight& sight, const BasicBeamController& beam);
    void AddLightning(const PlaytestSight& sight, const BulletArcLightningController& arc);
    void AddLandingPlace(const PlaytestSight& sight, const SkyRocket& rocket);
    void FindThreats(const PlaytestSight& sight);
    void Decide(const PlaytestSight& sight, PlaytestPad& pad);
    float DangerOf(const PlaytestSight& sight, const Move& move) const;
    float DangerOfHits(const PlaytestSight& sight, const Move& move) const;
    static float DangerOfGround(const PlaytestSight& sight, const Move& move);
    float CostOf(const PlaytestSight& sight, const Move& move) const;

    std::vector<Threat> m_threats;
    std::map<const Projectile*, Stepping> m_stepping;
    PlaytestFinder<PathingTrapController, ForgeFlamePipeController, BasicBeamController, SkyRocket> m_dangers;
    Vector2 m_direction;
    int m_standstill = 0, m_restless = 0;  // of time and of him, in decisions
    Vector2 m_place;
    float m_distance = 0;
};
