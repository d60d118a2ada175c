#pragma once
#include "engine/core/Object.h"

enum class PlayableCharacters : int;

// Unlocked, to be unlocked with fragments, or to be bought with diamonds.
enum class PlayerSkinState : int { None = 0, 已解锁 = 1, 碎片解锁 = 2, 砖石购买 = 3 };

// A look for a character, as the shop has it.
struct RoleSkinData : Object {
    int id = 0;
    PlayableCharacters ForRole{};
    bool canUse = false;
    std::string name;
    std::string iconStr;
    int price = 0;
    int needDebris = 0;
    int currentDebris = 0;  // the fragments that the player has
    PlayerSkinState playerSkinState = PlayerSkinState::None;
};
