#pragma once
#include "core/CircularBuffer.h"
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class CellData;
class GameActor;
class GoopDefinition;
class Material;
class Mesh;
class MeshRenderer;
class ParticleSystem;
class PlayerController;
class Projectile;
struct AnimationCurve;
struct GoopPositionData;
struct Vertex;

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

    DeadlyDeadlyGoopManager();
    ~DeadlyDeadlyGoopManager() override;
    void WhenCreated() override;
    void EachFrameLate() override;

private:
    // 20 by 20 cells, which are drawn together.
    struct Chunk;
    static constexpr int CHUNK_SIZE = 5;  // in cells of the floor
    static constexpr int kChunkCells = 20;
    static constexpr int kUpdateBins = 4;

    // --- Cells ---

    // Null where this kind doesn't lie. Good until a cell is added or removed.
    GoopPositionData* Find(IntVector2 cell);
    const GoopPositionData* Find(IntVector2 cell) const;
    const GoopPositionData* FindHarmful(Vector2 position) const;
    size_t ChunkIndexOf(IntVector2 cell) const;
    Chunk* ChunkOf(IntVector2 cell) const;
    void ReinitializeArrays();
    void AddGoopedPosition(IntVector2 pos, float radiusFraction = 0, bool suppressSplashes = false, int sourceId = -1,
                           int sourceFrameCount = -1);
    void Refresh(GoopPositionData& cell, float radiusFraction, bool suppressSplashes, int sourceId);
    bool Accepts(IntVector2 pos, CellData* floorCell) const;
    GoopPositionData& Insert(IntVector2 pos);
    void RemoveGoopedPosition(IntVector2 pos);
    void MaybeSplash(IntVector2 pos, float chance) const;
    static bool IsUngoopable(IntVector2 pos);

    // --- Shapes that grow ---

    Routine TimedAddGoopCircle_CR(Vector2 center, float radius, float duration, bool suppressSplashes);
    Routine TimedAddGoopLine_CR(Vector2 p1, Vector2 p2, float radius, float duration);
    Routine TimedAddGoopRect_CR(Vector2 min, Vector2 max, float duration);
    Routine TimedAddGoopArc_CR(Vector2 origin, float radius, float arcDegrees, Vector2 direction, float duration,
                               AnimationCurve goopCurve);

    // --- Life ---

    void UpdateCell(GoopPositionData& cell, float dt);
    void Age(GoopPositionData& cell, float dt) const;
    void UpdateElectricity(GoopPositionData& cell, float dt);
    void SpreadFrost(GoopPositionData& cell, float dt);
    void SpreadFire(GoopPositionData& cell, float dt);
    void EmitFire(GoopPositionData& cell);
    void EmitParticle(ParticleSystem* system, Vector3 position, float lifetime) const;
    void UpdateSound();
    void IgniteCell(GoopPositionData& cell);
    void FreezeCell(GoopPositionData& cell);
    void ElectrifyCell(GoopPositionData& cell) const;
    // Through all goop of this kind that hangs together.
    void StartElectrification(IntVector2 cell);
    Routine HandleRecursiveElectrification(IntVector2 cellIndex);

    // --- Picture ---

    void SetDirty(IntVector2 pos);
    void RebuildChunks();
    void RebuildChunk(Chunk& chunk);
    void MakeRenderer(Chunk& chunk);
    void AppendQuad(const GoopPositionData& cell, const Chunk& chunk, std::vector<Vertex>& vertices) const;
    void ColorQuad(const GoopPositionData& cell, Vertex* quad) const;
    void InitializeParticleSystems();

    // --- Effects on actors ---

    void ShortenLifeAround(IntVector2 cell);
    void DoTimelessGoopEffect(GameActor* actor, const GoopPositionData& cell);
    void DoGoopEffect(GameActor* actor) const;
    void HurtByMeters(PlayerController* player) const;

    static inline std::vector<std::optional<std::pair<Vector2, float>>> m_goopExceptions;  // centres, squared radii

    std::vector<GoopPositionData> m_cells;
    std::vector<std::unique_ptr<Chunk>> m_chunks;  // null where nothing has ever lain
    int m_chunkColumns = 0;
    std::vector<Chunk*> m_dirtyChunks;
    Ref<Material> m_material;

    int m_currentUpdateBin = 0;
    CircularBuffer<float> m_deltaTimes{kUpdateBins};
    std::vector<IntVector2> m_removalPositions;
    uint32_t m_lastElecSemaphore = 0;
    // A bit for each bin with such cells.
    uint8_t m_burningBins = 0, m_sizzlingBins = 0;
    Ref<ParticleSystem> m_fireSystem, m_fireIntroSystem, m_fireOutroSystem, m_elecSystem;

    HashSet<Ref<GameActor>> m_containedActors;
};
