#pragma once
#include <span>

enum class PlayableCharacters : int;
enum class TombrelFlags : int;

// For scenes and playtests that need what players only have after many runs.
struct TestAccount {
    static void Achieve(std::span<const TombrelFlags> flags, std::span<const PlayableCharacters> pastsUndone,
                        float metaCurrency);
    // Has been through the forge, from which the robot's arm has come up to this floor.
    static void SendRobotArm(int floor);
    // Everybody waits in the hub, and can be paid.
    static void FindAllHeroes();
    // Has had the bullet made, without which nobody finds the rat's trapdoor, and has nearly paid for the rat's key.
    static void HuntTheRat();
    // Until a hero is chosen: the statistics of those who play together, which the title takes for two.
    static void PlayForTwo();
    // Has done and seen all that one can, but for the robot's arm.
    static void AchieveAll();
};
