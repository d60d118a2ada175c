#pragma once

// Brings a television to the hub, floor by floor.
struct TelevisionQuestController {
    static void RemoveMaintenanceRoomBackpack();
    static void HandlePuzzleSetup();
};
