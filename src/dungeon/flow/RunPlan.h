#pragma once
#include "dungeon/GlobalDungeonDataValidTilesets.h"
#include "engine/Core.h"

// What a run brings to one of its floors beside the plan of the floor itself.
struct PlannedFloor {
    GlobalDungeonDataValidTilesets floor{};
    int turnkeys = 0, raffles = 0, wallMimics = 0;
    std::vector<int> sets;  // of rooms, by their places in the list of all; -1 and less for one that is secret
};

// The blueprint of a run, to be saved: it was drawn by what the account knew when the run began.
struct RunPlan {
    std::vector<PlannedFloor> floors;  // empty in older runs
    std::vector<int> usedRooms;        // of those that come once a run, by their places among all
    bool hasEarlyChest = false;

    static RunPlan Take();
    void Restore() const;
};
