#pragma once
#include <string>

// What SDKEntry::TrackEvent tells about an event: the record as JSON. The service knows them by the names of their
// fields.

struct AverageDuration {
    float averageDuration = 0;  // minutes
};
struct AverageDurationOnLine {
    float averageDurationOnLine = 0;
};

// A floor is entered.
struct GameIntoLayer {
    std::string gameLayerName;
    int gameLayerID = 0;
};
struct GameIntoLayer_Online {
    std::string gameLayerName_Online;
    int gameLayerID_Online = 0;
};

// A gun is met for the first time.
struct UnlockWeapon {
    int allWeapCount = 0;
    std::string weaponName;
};

struct IntoBattleInfo {
    std::string useRole;
};
struct DieInfo {
    std::string dieScreen;  // the name of the floor's tileset
    std::string dieFrom;
};
struct GameOverInfo {
    bool isOnlineGame = false;
    int useTime = 0;  // seconds
    bool isVictory = false;
    std::string playDate;  // as in 2026-01-31 23:59:59
};

struct SaveKeypressSetting {
    int saveKeypressSettingCount = 0;
};
struct KeypressSettingInfo {
    bool IsLeftJoystickFixed = false;
    bool IsManualRoll = false;
    bool IsManualFire = false;
    bool IsSwipeRoll = false;
    bool IsShotRoll = false;
    bool IsLeftRoll = false;
};
