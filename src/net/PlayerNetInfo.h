#pragma once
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
