#pragma once
#include "engine/Core.h"

class Sprite;

// Stamps of one style go together: a stretch of wall may ask for one, and they keep some distance from each other.
ENUM(DungeonTileStampDataIntermediaryMatchingStyle, ANY = 0, COLUMN = 1, WALL_HOLE = 2, BANNER = 3, PORTRAIT = 4,
     WALL_HOLE_FILLER = 5, SKELETON = 6, ROCK = 7);

ENUM(DungeonTileStampDataStampPlacementRule, ON_LOWER_FACEWALL = 0, ON_UPPER_FACEWALL = 1, BELOW_LOWER_FACEWALL = 2,
     ALONG_LEFT_WALLS = 3, ON_TOPWALL = 4, ON_ANY_FLOOR = 5, ABOVE_UPPER_FACEWALL = 6, ON_ANY_CEILING = 7,
     ALONG_RIGHT_WALLS = 8, BELOW_LOWER_FACEWALL_LEFT_CORNER = 9, BELOW_LOWER_FACEWALL_RIGHT_CORNER = 10);
ENUM(DungeonTileStampDataStampSpace, OBJECT_SPACE = 0, WALL_SPACE = 1, BOTH_SPACES = 2);
ENUM(DungeonTileStampDataStampCategory, STRUCTURAL = 0, NATURAL = 1, MUNDANE = 2, DECORATIVE = 3);
ENUM(Opulence, PLAIN = 0, FINE = 1, ORNATE = 2, OPULENT = 3);

// That a stamp may be in rooms of one material, and how often it is.
struct StampPerRoomPlacementSettings {
    int roomSubType = 0;  // among the floor's materials
    float roomRelativeWeight = 0;
};

// A stamp: something that decorates rooms, on walls, before them or on the open floor.
class StampDataBase : public Object {
public:
    using IntermediaryMatchingStyle = DungeonTileStampDataIntermediaryMatchingStyle;
    using StampCategory = DungeonTileStampDataStampCategory;
    using StampPlacementRule = DungeonTileStampDataStampPlacementRule;
    using StampSpace = DungeonTileStampDataStampSpace;

    int width = 1;  // cells
    int height = 1;

    // Where it goes: against which side of a wall, and whether it takes up the wall or the floor before it.
    StampPlacementRule placementRule = StampPlacementRule::ON_LOWER_FACEWALL;
    StampSpace occupySpace = StampSpace::OBJECT_SPACE;
    StampCategory stampCategory = StampCategory::STRUCTURAL;
    Opulence opulence = Opulence::PLAIN;
    std::vector<StampPerRoomPlacementSettings> roomTypeData;  // all rooms when empty

    // How often.
    float relativeWeight = 1;
    int preferredIntermediaryStamps = 0;  // others of the same wall between two of the same style
    IntermediaryMatchingStyle intermediaryMatchingStyle = IntermediaryMatchingStyle::ANY;
    bool requiresForcedMatchingStyle = false;  // only where the wall asks for the style
    bool preventRoomRepeats = false;

    int indexOfSymmetricPartner = -1;  // among the table's object stamps; for the mirrored side

    float GetRelativeWeight(int roomSubType) const;
};

class TileStampData : public StampDataBase {
public:
    std::vector<int> stampTileIndices;  // the tiles from the top row down, each row from the left
};

class SpriteStampData : public StampDataBase {
public:
    Ref<Sprite> spriteReference;
};

class ObjectStampData : public StampDataBase {
public:
    Ref<GameObject> objectReference;
};

// A light on a wall.
class LightStampData : public ObjectStampData {
public:
    bool CanBeTopWallLight = true;
    bool CanBeCenterLight = true;
    int FallbackIndex = 0;  // among the material's lights; taken where this one can't be
};
