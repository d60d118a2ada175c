#pragma once
#include "engine/core/Object.h"

struct WirNetUserData;

// A player's profile.
struct BOPlayerDetailData : Object {
    std::string ObjectId;
    std::string NickName;
    std::string IconUrl;
    int PlayDuration = 0;
    int PassCount = 0;
    int KeyLevel = 0;  // the highest level of the weekly challenge that is open
    int BestRankInChallenge = 0;
    int CurrentWeekChallengePassMaxLevel = 0;
    int LoveRoleId = 0;
    int LoveWeaponId = 0;
    int LoveItemId = 0;
    int UnlockRoleNum = 0;
    int UnlockSkinNum = 0;
    int UnlockAchievementNum = 0;
    int UnlockWeaponNum = 0;
    int UnlockItemNum = 0;
    int UnlockMonsterNum = 0;

    void Convert(const WirNetUserData& userData);
};
