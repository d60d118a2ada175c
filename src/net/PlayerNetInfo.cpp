/*
 * Packs three flags into one short for the wire, unpacks them on arrival and compares two states.
 * The sender must pack after setting the flags and the receiver unpack before reading them, since
 * the record lists only the short.
 */
#include "net/PlayerNetInfo.h"

#include "engine/core/Class.h"

// The flags travel packed.
RECORD(PlayerNetInfo, pos, gunAngle, lastCommandedDirection, lastNoZeroLastCommandedDirection, aimPoint,
       unadjustedAimPoint, date, allBoolValue);

void PlayerNetInfo::NetSendBoolConvert() {
    // On fire and shown, but without nextShotKills, gives 1 | 4 = 5.
    allBoolValue = static_cast<short>(isOnFire | nextShotKills << 1 | renderShow << 2);
}

void PlayerNetInfo::NetAcceptBoolConvert() {
    isOnFire = allBoolValue & 1;
    nextShotKills = allBoolValue & 2;
    renderShow = allBoolValue & 4;
}

bool PlayerNetInfo::operator==(const PlayerNetInfo& other) const {
    return pos == other.pos && std::abs(gunAngle - other.gunAngle) < 0.001f &&
           lastCommandedDirection == other.lastCommandedDirection &&
           lastNoZeroLastCommandedDirection == other.lastNoZeroLastCommandedDirection && aimPoint == other.aimPoint &&
           unadjustedAimPoint == other.unadjustedAimPoint && isOnFire == other.isOnFire &&
           nextShotKills == other.nextShotKills && renderShow == other.renderShow;
}
