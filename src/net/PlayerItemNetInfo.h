#pragma once
#include <string>

// An item that left its player, for the other peer.
struct PlayerItemNetInfo {
    int ItemId = 0;
    std::string NetCustomObjectId;  // the same on both peers

    bool operator==(const PlayerItemNetInfo&) const = default;
};
