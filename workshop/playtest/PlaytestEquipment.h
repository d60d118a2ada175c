#pragma once

class PlayerController;

// What a player would have found by the time he comes to a floor.
struct PlaytestEquipment {
    // 1 is the run's first floor, which needs nothing.
    static void GiveForFloor(PlayerController& hero, int floor);
    // That of the first boss, as if he had beaten him unhurt.
    static void GiveSeal(PlayerController& hero);
    static void GiveFortune(PlayerController& hero);
    // Nothing else is in his hands, or on him.
    static void GiveOnly(PlayerController& hero, int gun);
};
