#pragma once
#include "run/MidGamePlayerData.h"
#include "state/FloorState.h"

// In older runs: a thing of the floor that isn't as it was when the players came.
struct MidGameThingData {
    std::string kind;  // its class
    Vector2 place;     // where it stood then
    int number = 0;    // of several there
    bool isGone = false;
    std::vector<Value> memory;
};

// What somebody who came back hollow has left behind, for him to fetch.
struct MidGamePileData {
    Vector2 place;
    int playerIndex = 0;
    int currency = 0;
    std::vector<MidGamePassiveItemData> items;
};

// Who was a chest, and still lives.
struct MidGameMimicData {
    std::string guid;  // of the enemy
    Vector2 place;
    std::vector<int> items;
};

// What players have won on the floor of a saved run, but not taken yet, and what else has changed there.
class MidGameFloorData : public Object {
public:
    std::vector<MidGameGunData> guns;
    std::vector<MidGameActiveItemData> activeItems;
    std::vector<MidGamePassiveItemData> otherItems;
    std::vector<int> lost;            // which of them a hero who fell has dropped
    std::vector<std::string> chests;  // as CachedChestData writes them
    std::vector<bool> mimics;         // whether each of them is one; older runs don't say
    std::vector<MidGameMimicData> looseMimics;
    FloorState state;
    std::vector<MidGamePileData> piles;
    std::vector<int> rainbowGifts;  // of which only one may be taken
    std::vector<bool> onMap;        // for each room
    bool leadsDownPits = false;

    // Older runs have these in place of the state, see OlderRuns.h: where things stood that are used up, those that
    // remember something, and beaten enemies.
    std::vector<Vector2> usedUp;
    std::vector<MidGameThingData> things;
    std::vector<Vector2> beaten;

    // As its template is.
    void AddNew(const PickupObject* item);
    // With the state that it has.
    void Add(PickupObject* item);
    size_t ItemCount() const { return guns.size() + activeItems.size() + otherItems.size(); }
};
