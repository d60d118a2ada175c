#pragma once
#include "engine/Core.h"

// What a tile can be used for.
FLAGS(TilesetIndexMetadataTilesetFlagType, FACEWALL_UPPER = 1, FACEWALL_LOWER = 2, FLOOR_TILE = 4, CHEST_HIGH_WALL = 8,
      DECAL_TILE = 16, PATTERN_TILE = 32, DOOR_FEET_NS = 64, DOOR_FEET_EW = 128, DIAGONAL_FACEWALL_UPPER_NE = 256,
      DIAGONAL_FACEWALL_UPPER_NW = 512, DIAGONAL_FACEWALL_LOWER_NE = 1024, DIAGONAL_FACEWALL_LOWER_NW = 2048,
      DIAGONAL_FACEWALL_TOP_NE = 4096, DIAGONAL_FACEWALL_TOP_NW = 8192, FACEWALL_LOWER_LEFTCORNER = 16384,
      FACEWALL_LOWER_RIGHTCORNER = 32768, FACEWALL_UPPER_LEFTCORNER = 65536, FACEWALL_UPPER_RIGHTCORNER = 131072,
      FACEWALL_LOWER_LEFTEDGE = 262144, FACEWALL_LOWER_RIGHTEDGE = 524288, FACEWALL_UPPER_LEFTEDGE = 1048576,
      FACEWALL_UPPER_RIGHTEDGE = 2097152);
ENUM(TilesetIndexMetadataVFXPlaystyle, CONTINUOUS = 0, TIMED_REPEAT = 1, ON_ANIMATION_FRAME = 2);

// What the sprite collection of a floor knows of one of its tiles.
class TilesetIndexMetadata : public Object {
public:
    using TilesetFlagType = TilesetIndexMetadataTilesetFlagType;
    using VFXPlaystyle = TilesetIndexMetadataVFXPlaystyle;

    TilesetFlagType type{};
    float weight = 0.1f;  // among the tiles of the same use

    // The floor's materials that the tile belongs to. -1 in the first stands for all, in the others for none.
    int dungeonRoomSubType = 0;
    int secondRoomSubType = -1;
    int thirdRoomSubType = -1;

    bool preventWallStamping = false;  // nothing is hung on the wall here
    bool usesAnimSequence = false;     // the collection has a SimpleTilesetAnimationSequence for it

    // An effect that plays on the tile.
    bool usesPerTileVFX = false;
    VFXPlaystyle tileVFXPlaystyle = VFXPlaystyle::CONTINUOUS;
    float tileVFXChance = 1;
    Ref<GameObject> tileVFXPrefab;
    Vector2 tileVFXOffset;
    float tileVFXDelayTime = 0;
    float tileVFXDelayVariance = 0;
    int tileVFXAnimFrame = 0;
};
