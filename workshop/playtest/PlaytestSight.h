#pragma once
#include <string>
#include <vector>

#include "core/IntVector2.h"

class AIActor;
class DungeonData;
class PlayerController;
class RoomHandler;
class SpeculativeRigidbody;

// What the playtester sees of the running game in one frame.
struct PlaytestSight {
    PlayerController* hero = nullptr;           // null while there is none, and while a level is loaded
    const PlayerController* partner = nullptr;  // online, or on the same device
    RoomHandler* room = nullptr;
    DungeonData* floor = nullptr;
    Vector2 feet;                   // the middle of what collides with walls
    IntVector2 cell;                // under them
    std::vector<AIActor*> enemies;  // of the room, that can be fought

    static PlaytestSight Look();  // with the primary player's eyes
    static PlaytestSight Look(PlayerController* hero);

    // No wall between the two.
    bool IsClear(Vector2 from, Vector2 to) const;
    // Nobody stands there unhurt.
    static bool IsHarmful(const DungeonData& floor, Vector2 place);
    AIActor* NearestEnemy() const;
    // Of the line through the middle of a body, along its longer side: some are as wide as their room, and some so tall
    // that their heads hurt far behind their feet.
    Vector2 NearestMiddle(const SpeculativeRigidbody& body) const;
    static float Thickness(const SpeculativeRigidbody& body);
    // Its middle, or what must be shot before it can be hurt.
    Vector2 WeakPoint(const AIActor& enemy) const;
    // The hero's state and all enemies of the room, for the log.
    std::string Describe() const;

private:
    std::string Obstacles() const;
};
