#pragma once
#include "core/DungeonDataDirection.h"
#include "engine/Core.h"

class LightStampData;
enum class DungeonTileStampDataIntermediaryMatchingStyle : int;

// What a floor's surface is to feet, splashes and shadows.
ENUM(CellVisualDataCellFloorType, Stone = 0, Water = 1, Carpet = 2, Ice = 3, Grass = 4, Bone = 5, Flesh = 6,
     ThickGoop = 7);

// How a cell is drawn, and what the tile assembler has done with it so far. Tile indices of -1 override nothing.
struct CellVisualData {
    using CellFloorType = CellVisualDataCellFloorType;

    int roomVisualTypeIndex = 0;  // which of the floor's materials draws the cell
    bool isDecal = false;
    bool isPattern = false;
    bool IsChannel = false;
    bool IsPhantomCarpet = false;  // carpet that is drawn but has no object
    CellFloorType floorType = CellFloorType::Stone;
    bool absorbsDebris = false;

    // Stamps are the decorations on walls and floors.
    bool facewallGridPreventsWallSpaceStamp = false;
    bool containsWallSpaceStamp = false;
    bool containsObjectSpaceStamp = false;
    DungeonTileStampDataIntermediaryMatchingStyle forcedMatchingStyle{};

    bool precludeAllTileDrawing = false;
    bool shouldIgnoreWallDrawing = false;
    bool shouldIgnoreBorders = false;
    bool hasAlreadyBeenTilemapped = false;
    bool hasBeenLit = false;
    bool floorTileOverridden = false;
    bool preventFloorStamping = false;
    int doorFeetOverrideMode = 0;  // 1 for the feet of a north-south door, 2 for those of an east-west one

    bool containsLight = false;
    Ref<GameObject> lightObject;
    Ref<LightStampData> facewallLightStampData;
    Ref<LightStampData> sidewallLightStampData;
    DungeonDataDirection lightDirection{};  // the wall that the light hangs on; -1 when it stands free
    int distanceToNearestLight = 100;

    int faceWallOverrideIndex = -1;
    int pitOverrideIndex = -1;
    int inheritedOverrideIndex = -1;
    bool inheritedOverrideIndexIsFloor = false;
    bool ceilingHasBeenProcessed = false;
    bool occlusionHasBeenProcessed = false;
    bool hasStampedPath = false;
    int pathTilesetGridIndex = -1;
    bool IsFacewallForInteriorTransition = false;
    int InteriorTransitionIndex = 0;
    bool IsFeatureCell = false;
    bool IsFeatureAdditional = false;
    bool UsesCustomIndexOverride01 = false;
    int CustomIndexOverride01Layer = 0;
    int CustomIndexOverride01 = 0;
    bool RequiresPitBordering = false;

    bool HasTriggeredPitVFX = false;
    float PitVFXCooldown = 0;
    float PitParticleCooldown = 0;
    int RatChunkBorderIndex = -1;

    // Takes over how a cell looks, but neither its lights and stamps nor the assembler's marks.
    void CopyFrom(const CellVisualData& other);
};
