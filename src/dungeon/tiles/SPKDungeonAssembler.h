#pragma once
#include "dungeon/prototypes/SecretRoomUtility.h"
#include "dungeon/tiles/TileIndexGrid.h"

class Dungeon;
class DungeonData;
class DungeonMaterial;
class IndexNeighborDependency;
class ObjectStampData;
class RunFloor;
class SpriteStampData;
class StampDataBase;
class TileStampData;
class spkTileMap;
enum class DiagonalWallType : int;
struct FacewallIndexGridDefinition;
struct RoomInternalMaterialTransition;
struct StampIndexVariant;
struct TileIndexVariant;
struct TileIndices;
struct TileSite;

// Turns the cells of a floor into the tiles of its map, and decorates the rooms.
//
// A wall is drawn as the ceiling above it, with two rows of its face below the southern edge. The ceiling lies one cell
// further north than the wall. GlobalDungeonData tells the layers.
//
// Each section has its own source file, such as SPKDungeonAssembler_Walls.cpp. Where the same floor has to come out on
// both peers, tiles are chosen by the cell's UniqueHash or drawn from the run's stream.
class SPKDungeonAssembler : public Object {
public:
    // Before anything else, for each floor.
    void Initialize(TileIndices* indices);
    // The whole floor, a column a frame.
    Routine ConstructSPKDungeon(Ref<Dungeon> d, Ref<spkTileMap> map);

    // Keeps the tiles that fit; a partition is a piece of the map that is drawn at once.
    static void RuntimeResizeTileMap(spkTileMap* tileMap, int w, int h, int partitionSizeX, int partitionSizeY);
    void ClearData(spkTileMap* map);

    // One cell, on all layers; for floors that change while they are played.
    void ClearTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy);
    void BuildTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy);

    // --- Stamps: nothing happens where one of their cells is taken ---

    // Of any kind; null does nothing. Tiles go to their own layer unless another one is given.
    void ApplyStampGeneric(int ix, int iy, StampDataBase* sd, Dungeon* d, spkTileMap* map, bool flipX = false,
                           int overrideTileLayerIndex = -1);
    void ApplyTileStamp(int ix, int iy, TileStampData* tsd, Dungeon* d, spkTileMap* map,
                        int overrideTileLayerIndex = -1);
    void ApplySpriteStamp(int ix, int iy, SpriteStampData* ssd, Dungeon* d, spkTileMap* map);
    // The new object, if any.
    static GameObject* ApplyObjectStamp(int ix, int iy, ObjectStampData* osd, Dungeon* d, spkTileMap* map,
                                        bool flipX = false, bool isLightStamp = false);

private:
    using TileList = SecretRoomUtility::TileList;
    using TilesetFlagType = TilesetIndexMetadataTilesetFlagType;
    using Sides = std::array<bool, 8>;

    // Whether the shadows wait until all walls are drawn.
    bool DrawsShadowsLast() const;
    // With two players online, so that each cell begins with the same draws.
    static void RestartDraws();
    // At least three cells, and thresh more, away from the edge of the floor.
    static bool BCheck(const DungeonData* data, int ix, int iy, int thresh = 0);

    // --- Choice among tiles ---

    const TileList& TilesFor(TilesetFlagType flagType) const;
    bool HasMetadataForRoomType(TilesetFlagType flagType, int roomType) const;
    // By the cell's hash.
    static int GetIndexFromTupleArray(const CellData* current, const TileList& list, int roomTypeIndex);
    static const TileIndexVariant& GetIndexFromTileArray(const CellData* current,
                                                         const std::vector<TileIndexVariant>& list);
    // Drawn. The index is -1, and the result null, when there is none.
    static TilesetIndexMetadata* GetMetadataFromTupleArray(const TileList& list, int roomTypeIndex, int& index);

    // --- Colours of the tile on a cell ---

    static void AssignSpecificColorsToTile(spkTileMap* map, const CellData* cell, int layer, Color bottomLeft,
                                           Color bottomRight, Color topLeft, Color topRight);
    static void AssignColorGradientToTile(spkTileMap* map, const CellData* cell, int layer, Color bottom, Color top);
    static void AssignColorOverrideToTile(spkTileMap* map, const CellData* cell, int layer, Color color);
    // How high the corners of a wall's tile are: 0 at its foot, 1 at its top.
    static void AssignHeights(const TileSite& site, float bottomLeft, float bottomRight, float topLeft, float topRight);

    // --- Floors ---

    void BuildGround(const TileSite& site);
    void BuildFloorIndex(const TileSite& site);
    bool BuildFloorSquare(const TileSite& site) const;
    static int ChooseFloorTile(const TileSite& site, int plainTile);
    void BuildDoorFeet(const TileSite& site) const;
    void BuildDecoIndices(const TileSite& site) const;
    void BuildFloorEdgeBorderTiles(const TileSite& site) const;
    void BuildFeatureEdgeBorderTiles(const TileSite& site) const;
    static const RoomInternalMaterialTransition* GetMaterialTransitionFromSubtypes(const TileSite& site, int roomType,
                                                                                   int cellType);
    void HandlePathTilePlacement(const TileSite& site, const TileIndexGrid& pathGrid) const;
    static void HandleLostWoodsMirroring(const TileSite& site);

    // --- Walls and their faces ---

    void BuildCollisionIndex(const TileSite& site) const;
    void ProcessFacewallIndices(const TileSite& site);
    void ProcessLowerFacewall(const TileSite& site, const DungeonMaterial& material);
    void ProcessUpperFacewall(const TileSite& site, const DungeonMaterial& material);
    void ProcessFacewallType(const TileSite& site, TilesetFlagType wallType, TilesetFlagType tileOverrideType);
    int ChooseFacewallTile(const TileSite& site, TilesetFlagType tileOverrideType, int roomType) const;
    void PlaceDiagonalFacewall(const TileSite& site, bool isUpper, int roomType) const;
    void PlaceFacewallShadow(const TileSite& site, bool isUpper) const;
    static bool ProcessFacewallNeighborMetadata(const TileSite& site,
                                                const std::vector<Ref<IndexNeighborDependency>>& dependencies,
                                                bool preventWallStamping);
    static int FindValidFacewallExpanse(const TileSite& site, const FacewallIndexGridDefinition& definition);
    static bool AssignFacewallGrid(const TileSite& site, const FacewallIndexGridDefinition& definition);

    // --- Ceilings and their borders ---

    struct CeilingGrid {
        const TileIndexGrid* grid;
        int visualType;  // of the material that has it
    };
    CeilingGrid GetTypeBorderGridForBorderIndex(const TileSite& site, const CellData* current) const;
    void BuildOcclusionPartitionIndex(const TileSite& site) const;
    void BuildBorderIndicesForCell(const TileSite& site) const;
    void BuildBorderIndex(const TileSite& site) const;
    // -1 for none.
    int ChooseBorderTile(const TileSite& site, const TileIndexGrid& grid, const Sides& sides) const;
    int ChooseCeilingTile(const TileSite& site, const TileIndexGrid& grid) const;
    static void PlaceCeiling(const TileSite& site, const TileIndexGrid& grid, const Sides& sides);
    static void BuildOuterBorderIndex(const TileSite& site);
    static int GetCeilingCenterIndex(const CellData* current, const TileIndexGrid& gridToUse);
    static Sides FindCeilingBorders(const DungeonData* data, int ix, int iy);
    void AddMaterialBorders(const TileSite& site, const CeilingGrid& own, Sides& sides) const;
    static bool IsBorderCell(const DungeonData* data, int ix, int iy);
    static bool IsCardinalBorder(const DungeonData* data, int ix, int iy);
    static void HandleRatChunkOverhangs(const TileSite& site);
    static void BuildBorderLayerCenterJungle(const TileSite& site);
    static void BuildOcclusionLayerCenterJungle(const TileSite& site);

    // --- Pits and shadows ---

    void BuildPit(const TileSite& site) const;
    static void HandlePitTilePlacement(const TileSite& site, const TileIndexGrid* pitGrid, int tileMapLayer);
    static int ChoosePitTile(const TileSite& site, const TileIndexGrid& pitGrid);
    static int PlacePitSquare(const TileSite& site, const TileIndexGrid& pitGrid);
    static void HandlePitBorderTilePlacement(const TileSite& site, const TileIndexGrid* borderGrid, int tileMapLayer);
    void BuildShadowIndex(const TileSite& site) const;
    void BuildPitShadowIndex(const TileSite& site) const;

    TileIndices* t = nullptr;
    std::map<TilesetFlagType, TileList> m_metadataLookupTable;
    const RunFloor* m_floor = nullptr;
};
