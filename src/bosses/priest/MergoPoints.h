#pragma once
#include "engine/Core.h"

class AIBulletBank;
class BulletScriptSource;
class RoomHandler;
struct BulletScriptSelector;

// Where shots come from while a boss has melted into the darkness of his room.
namespace MergoPoints {
struct WallPoint {
    Vector2 place;
    float direction;  // into the room
};

// On a circle about the middle of the room, where there is no wall.
std::optional<Vector2> OnCircle(const RoomHandler& room, float radius, float variance);
// Behind one of the four walls.
WallPoint BehindWall(const RoomHandler& room);

BulletScriptSource* CreateSource(const char* name);
void Shoot(BulletScriptSource& source, Vector2 place, float direction, AIBulletBank* bank,
           const BulletScriptSelector& script);
}  // namespace MergoPoints
