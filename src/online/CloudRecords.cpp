/*
 * Lists the fields of the requests and answers that are exchanged with the backend's player
 * functions, so that the JSON code can go through them by name. The types only carry data and keep
 * no state.
 */
#include "online/CloudRecords.h"

RECORD(ReqSaveData, data, opType);
RECORD(WirNetUserData, UUID, NickName, IconUrl, PlayTime, PassCount, RankKey, MaxRankLevel,
       CurrentWeekChallengePassMaxLevel, LoveRoleId, LoveWeaponId, LoveItemId, UnlockRoleNum, UnlockSkinNum,
       UnlockAchievementNum, UnlockWeaponNum, UnlockItemNum, UnlockMonsterNum);
RECORD(InitWirDataRequestInfo, uuid, deviceCode, clientVersion);
RECORD(InitWirDataResponse, userData, code, msg);
RECORD(GetUserDataRequsetInfo, uuid);
RECORD(GetUserDataResponse, userData, code, msg);
RECORD(PlayerDataRequestInfo, uuid);
RECORD(PlayerDataResponse, objectid, username, nickname, avatar, code, msg);
RECORD(CheckLoginStateRequestInfo, uuid, deviceCode, clientVersion);
RECORD(RoleDataRequestInfo, uuid, reqSaveData);
RECORD(RoleDataResponse, code, msg);
RECORD(GetUserstate, uuid);
// Despite its name this is the answer: FriendService sends GetUserstate and reads code and
// Userstate from this.
RECORD(GetUserstateRequestInfo, Userstate, code, msg);
RECORD(UpdateUserstate, uuid, userState);
RECORD(GetConfigRequestInfo, code, linkageExpire, msg, testCode);
RECORD(GetNetVersionRequestInfo, code, version, msg);
