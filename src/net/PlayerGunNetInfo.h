#pragma once
#include <string>

// A gun that left its player's hands, for the other peer.
struct PlayerGunNetInfo {
    int GunId = 0;
    int Ammo = 0;
    std::string NetCustomObjectId;  // the same on both peers

    bool operator==(const PlayerGunNetInfo&) const = default;
};
