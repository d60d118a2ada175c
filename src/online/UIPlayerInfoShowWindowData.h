#pragma once
#include "engine/core/Object.h"
#include "net/BOPlayerDetailData.h"

// What the player has to do with the one on the card: which buttons it offers.
enum class PlayerInfoShowWindowType : int { None = 0, Friend = 1, Teamate = 2, SelfPlayer = 3, SearchPlayer = 4 };
// The online mode; single play has no name here.
enum class PlayerInfoModeType : int { Story = 2, Challenge = 3 };

// Whom a player's card shows.
struct UIPlayerInfoShowWindowData : Object {
    PlayerInfoShowWindowType WindowType{};
    std::string ObjectId;
    std::string IconUrl;
    bool IsInRoom = false;  // of this player
    bool IsOnline = false;
    int State = 0;  // a FriendState
    PlayerInfoModeType modleType{};
    Ref<BOPlayerDetailData> DetailData;
};
