/*
 * Copies a player's record from the cloud into the profile, field by field, under the profile's
 * own names.
 */
#include "net/BOPlayerDetailData.h"

#include "cloud/CloudRecords.h"
#include "core/CommonTool.h"

void BOPlayerDetailData::Convert(const WirNetUserData& userData) {
    ObjectId = userData.UUID;
    // Name and icon address are stored encoded, and both go through the same decoder before they
    // can be shown.
    NickName = CommonTool::DecodePlayerName(userData.NickName);
    IconUrl = CommonTool::DecodePlayerName(userData.IconUrl);
    PlayDuration = userData.PlayTime;
    PassCount = userData.PassCount;
    // Two names differ here: MaxRankLevel becomes the best rank, and RankKey below becomes
    // KeyLevel.
    BestRankInChallenge = userData.MaxRankLevel;
    KeyLevel = userData.RankKey;
    CurrentWeekChallengePassMaxLevel = userData.CurrentWeekChallengePassMaxLevel;
    LoveRoleId = userData.LoveRoleId;
    LoveWeaponId = userData.LoveWeaponId;
    LoveItemId = userData.LoveItemId;
    UnlockRoleNum = userData.UnlockRoleNum;
    UnlockSkinNum = userData.UnlockSkinNum;
    UnlockAchievementNum = userData.UnlockAchievementNum;
    UnlockWeaponNum = userData.UnlockWeaponNum;
    UnlockItemNum = userData.UnlockItemNum;
    UnlockMonsterNum = userData.UnlockMonsterNum;
}
