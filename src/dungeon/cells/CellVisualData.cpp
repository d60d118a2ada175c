/*
 * Carries the look of one cell over to another, field by field instead of by assigning the struct,
 * so that the target keeps its remaining values.
 */
#include "dungeon/cells/CellVisualData.h"

// A field added to CellVisualData is not carried over until it gets a line here. IsChannel,
// absorbsDebris and doorFeetOverrideMode, for example, stay as the target had them.
void CellVisualData::CopyFrom(const CellVisualData& other) {
    roomVisualTypeIndex = other.roomVisualTypeIndex;
    isDecal = other.isDecal;
    isPattern = other.isPattern;
    IsPhantomCarpet = other.IsPhantomCarpet;
    floorType = other.floorType;
    precludeAllTileDrawing = other.precludeAllTileDrawing;
    shouldIgnoreWallDrawing = other.shouldIgnoreWallDrawing;
    shouldIgnoreBorders = other.shouldIgnoreBorders;
    floorTileOverridden = other.floorTileOverridden;
    preventFloorStamping = other.preventFloorStamping;
    faceWallOverrideIndex = other.faceWallOverrideIndex;
    pitOverrideIndex = other.pitOverrideIndex;
    inheritedOverrideIndex = other.inheritedOverrideIndex;
    inheritedOverrideIndexIsFloor = other.inheritedOverrideIndexIsFloor;
    IsFeatureCell = other.IsFeatureCell;
    IsFeatureAdditional = other.IsFeatureAdditional;
    UsesCustomIndexOverride01 = other.UsesCustomIndexOverride01;
    CustomIndexOverride01Layer = other.CustomIndexOverride01Layer;
    CustomIndexOverride01 = other.CustomIndexOverride01;
    RatChunkBorderIndex = other.RatChunkBorderIndex;
}
