#pragma once
#include <string>
#include <vector>

#include "engine/math/Vector.h"

// What a player does at one moment, as its own peer sends it.
struct PlayerNetInfo {
    Vector2 pos;
    float gunAngle = 0;
    Vector2 lastCommandedDirection;
    Vector2 lastNoZeroLastCommandedDirection;
    Vector2 aimPoint;
    Vector3 unadjustedAimPoint;
    float date = 0;          // unscaled seconds of the sender
    short allBoolValue = 0;  // the flags below, as they are sent

    bool isOnFire = false;
    bool nextShotKills = false;
    bool renderShow = false;

    void NetSendBoolConvert();
    void NetAcceptBoolConvert();
    // Whatever the date.
    bool operator==(const PlayerNetInfo& other) const;
};

// A gun that left its player's hands, for the other peer.
struct PlayerGunNetInfo {
    int GunId = 0;
    int Ammo = 0;
    std::string NetCustomObjectId;  // the same on both peers

    bool operator==(const PlayerGunNetInfo&) const = default;
};

// An item that left its player, for the other peer.
struct PlayerItemNetInfo {
    int ItemId = 0;
    std::string NetCustomObjectId;  // the same on both peers

    bool operator==(const PlayerItemNetInfo&) const = default;
};

// All that a player has, by the ids of the pickups.
struct VerificationDropInfo {
    bool isGhost = false;
    int currentUseGun = -1;
    std::vector<int> guns;
    std::vector<int> activeItems;
    std::vector<int> passiveItems;
};
