#pragma once
// What is reported to the backend; these numbers stand in the reports.
enum class OperationType : int {
    UseCharacter = 10,
    UseWeaponAndItem = 11,
    AddPlayTime = 12,
    PassCount = 13,
    MaxRankLevel = 14,
    RankKey = 15,
    WeekChallengePassLevel = 16,
    NickName = 17,
    IconUrl = 18,
    UnLockRoleNum = 21,
    UnlockSkinNum = 22,
    UnlockAchievementNum = 23,
    UnlockWeaponNum = 24,
    UnlockItemNum = 25,
    UnlockMonsterNum = 26,
    SendRequireResponseData = 100,
    SendEnd = 255
};
