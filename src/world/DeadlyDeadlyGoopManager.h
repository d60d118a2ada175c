#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class GameActor;
class GoopDefinition;
class Projectile;
struct AnimationCurve;

// All goop of one kind on the floor. It lies on a grid of its own, finer than that of the dungeon; each cell holds one
// kind only. Positions and radii are in units unless they are cells.
class DeadlyDeadlyGoopManager : public Component {
public:
    static constexpr float GOOP_GRID_SIZE = 0.25f;

    Ref<GoopDefinition> goopDefinition;
    float goopDepth = 1.5f;

    // The floor's manager for a kind, made when first asked for.
    static DeadlyDeadlyGoopManager* GetGoopManagerForGoopType(GoopDefinition* goopDef);
    // Whose goop lies on each cell of the goop grid.
    static inline Dictionary<IntVector2, Ref<DeadlyDeadlyGoopManager>> allGoopPositionMap;
    static void ClearPerLevelData();
    // After the dungeon has grown.
    static void ReinitializeData();

    // Lay goop at once. A steady source gives its id and so splashes less. What belongs to an earlier frame doesn't
    // cover goop of another kind that was laid since.
    void AddGoopCircle(Vector2 center, float radius, int sourceID = -1, bool suppressSplashes = false,
                       int sourceFrameCount = -1);
    void AddGoopRing(Vector2 center, float minRadius, float maxRadius, int sourceID = -1, bool suppressSplashes = false,
                     int sourceFrameCount = -1);
    void AddGoopLine(Vector2 p1, Vector2 p2, float radius);
    void AddGoopRect(Vector2 min, Vector2 max);
    void AddGoopPoints(const std::vector<Vector2>& points, float radius, Vector2 excludeCenter, float excludeRadius);

    // Lay it little by little, over so many seconds.
    void TimedAddGoopCircle(Vector2 center, float radius, float duration, bool suppressSplashes = false);
    void TimedAddGoopLine(Vector2 p1, Vector2 p2, float radius, float duration);
    void TimedAddGoopRect(Vector2 min, Vector2 max, float duration);
    void TimedAddGoopArc(Vector2 origin, float radius, float arcDegrees, Vector2 direction, float duration,
                         const AnimationCurve& goopCurve);

    void RemoveGoopCircle(Vector2 center, float radius);
    // Of every kind.
    static void DelayedClearGoopsInRadius(Vector2 centerPosition, float radius);
    static void ForceClearGoopsInCell(IntVector2 cellPos);

    bool IsPositionInGoop(Vector2 position) const;
    bool IsPositionOnFire(Vector2 position) const;
    bool IsPositionFrozen(Vector2 position) const;
    int CountGoopCircle(Vector2 center, float radius) const;
    static int CountGoopsInRadius(Vector2 centerPosition, float radius);

    // Circles in which no goop can lie, by their ids.
    static int RegisterUngoopableCircle(Vector2 center, float radius);
    static void UpdateUngoopableCircle(int id, Vector2 center, float radius);
    static void DeregisterUngoopableCircle(int id);

    // Change what is there, here or of every kind.
    void IgniteGoopCircle(Vector2 center, float radius);
    void FreezeGoopCircle(Vector2 center, float radius);
    void ElectrifyGoopCircle(Vector2 center, float radius);
    void IgniteGoopLine(Vector2 p1, Vector2 p2, float radius);
    void FreezeGoopLine(Vector2 p1, Vector2 p2, float radius);
    void ElectrifyGoopLine(Vector2 p1, Vector2 p2, float radius);
    static void IgniteGoopsCircle(Vector2 position, float radius);  // tall grass too
    static void FreezeGoopsCircle(Vector2 position, float radius);
    static void IgniteGoopsLine(Vector2 p1, Vector2 p2, float radius);
    static void FreezeGoopsLine(Vector2 p1, Vector2 p2, float radius);
    static void ElectrifyGoopsLine(Vector2 p1, Vector2 p2, float radius);

    // The goop's effects for this frame; whether the actor stands in it.
    bool ProcessGameActor(GameActor* actor);
    void ProcessProjectile(Projectile* p);

    void WhenCreated() override;
    void EachFrameLate() override;
};
