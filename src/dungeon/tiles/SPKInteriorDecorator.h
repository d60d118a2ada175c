#pragma once
#include "dungeon/tiles/SPKInteriorDecoratorWallExpanse.h"
#include "dungeon/tiles/StampData.h"
#include "engine/core/Dictionary.h"

class CellData;
class Dungeon;
class DungeonMaterial;
class RoomHandler;
class RuntimeRoomExitData;
class SPKDungeonAssembler;
class TileIndexGrid;
class spkTileMap;

ENUM(SPKInteriorDecoratorDecorateErrorCode, ALL_OK = 0, FAILED_SPACE = 1, FAILED_CHANCE = 2);

// Decorates the rooms of a floor once its tiles lie: carpets, channels of water, stamps and the lights on the walls.
//
// Each section has its own source file, such as SPKInteriorDecorator_Walls.cpp. Which stamp it is comes from Random,
// all other draws from the run's stream; with two players online each room begins both anew.
class SPKInteriorDecorator : public Object {
public:
    using DecorateErrorCode = SPKInteriorDecoratorDecorateErrorCode;
    using WallExpanse = SPKInteriorDecoratorWallExpanse;

    explicit SPKInteriorDecorator(SPKDungeonAssembler* assembler);

    void HandleRoomDecoration(RoomHandler* r, Dungeon* d, spkTileMap* map);
    // Only the carpets that the room's author laid.
    void HandleRoomDecorationMinimal(RoomHandler* r, Dungeon* d, spkTileMap* map);

    void PlaceLightDecoration(Dungeon* d, spkTileMap* map);
    static void PlaceLightDecorationForCell(Dungeon* d, spkTileMap* map, CellData* currentCell,
                                            IntVector2 currentPosition);

private:
    using Rule = StampDataBase::StampPlacementRule;
    using Space = StampDataBase::StampSpace;
    using Rules = std::vector<Rule>;
    using Stamps = std::vector<Ref<StampDataBase>>;
    using Cells = HashSet<IntVector2>;

    void BeginRoom(RoomHandler* r, Dungeon* d, spkTileMap* map);
    const DungeonMaterial& RoomMaterial() const;

    // --- Walls: pieces that are filled with stamps from one end to the other ---

    void DecorateNorthernWalls();
    void PairMirroredWalls(std::vector<WallExpanse>& expanses) const;
    void DecorateSideWalls();
    void DecorateSouthernWalls();
    void DecorateRoomExit(RuntimeRoomExitData* usedExit);

    void DecorateExpanseRandom(const WallExpanse& expanse);
    // From both ends to the middle.
    void DecorateExpanseSymmetric(const WallExpanse& expanse);
    // One stamp at each end, and anything between them.
    void DecorateExpanseSymmetricFrame(const WallExpanse& expanse);
    DecorateErrorCode DecorateSymmetricStep(const WallExpanse& expanse, int viableWidth, int& offset);
    // Places one stamp at most; fails for lack of space when there is none that fits.
    DecorateErrorCode DecorateWallSection(IntVector2 basePosition, int viableWidth, Rules validRules, float failChance,
                                          StampDataBase*& placedStamp, bool excludeWallSpace);
    bool CheckExpanseStampValidity(const StampDataBase& stamp) const;
    // On the other side. Gives the width that the stamp takes there.
    int PlaceMirroredStamp(StampDataBase* stamp, const std::function<IntVector2(int width)>& place);
    void Apply(StampDataBase* stamp, IntVector2 section, int overrideLayer = -1);

    // --- Floors and ceilings ---

    void DecorateFloor();
    void DecorateFloorSquare(IntVector2 basePosition, float failChance);
    void DecorateCeilingCorners();

    void ProcessHardcodedUpholstery();
    void UpholsterRoom();
    Cells FindOpenFloor() const;
    Cells FindCarpetRectangles() const;
    void ApplyCarpetedHashset(const Cells& cellsToEncarpet, const TileIndexGrid* carpetGrid);

    void DigChannels();
    void DigPools(Cells& water, std::vector<IntVector2>& centers) const;
    void DigChannel(IntVector2 from, Cells& water) const;
    bool IsValidPondCell(IntVector2 position) const;
    bool IsValidChannelCell(IntVector2 position) const;

    Ref<SPKDungeonAssembler> m_assembler;

    // The room that is being decorated.
    RoomHandler* m_room = nullptr;
    Dungeon* m_floor = nullptr;
    spkTileMap* m_map = nullptr;
    Stamps roomUsedStamps;
    Stamps expanseUsedStamps;  // of the piece of wall
};
