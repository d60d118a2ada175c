#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/Core.h"

class ChallengeModifier;
class RoomHandler;

// A challenge that fights can get, and what it costs on each floor.
struct ChallengeDataEntry {
    std::string Annotation;  // weekly challenges find it by this name
    Ref<ChallengeModifier> challenge;
    GlobalDungeonDataValidTilesets excludedTilesets{};
    std::vector<GlobalDungeonDataValidTilesets> tilesetsWithCustomValues;
    std::vector<int> CustomValues;  // one for each of these tilesets; all others cost 1

    int GetWeightForFloor(GlobalDungeonDataValidTilesets tileset) const;
    // Whatever it costs.
    bool MayJoin(const std::vector<Ref<ChallengeModifier>>& active, RoomHandler* room,
                 GlobalDungeonDataValidTilesets tileset) const;
};
