/*
 * Lists for RECORD the members of each cloud request and reply, and turns a player's stored name
 * and avatar into decoded text.
 */
#include "cloud/CloudRecords.h"

#include "cloud/PlayerNames.h"
#include "engine/core/Limits.h"

RECORD(DefaultResponse, code, msg);
RECORD(FailedResponse, code, msg);
RECORD(WirNetUserData, UUID, NickName, IconUrl, PlayTime, PassCount, RankKey, MaxRankLevel,
       CurrentWeekChallengePassMaxLevel, LoveRoleId, LoveWeaponId, LoveItemId, UnlockRoleNum, UnlockSkinNum,
       UnlockAchievementNum, UnlockWeaponNum, UnlockItemNum, UnlockMonsterNum);
RECORD(InitWirDataRequestInfo, uuid, deviceCode, clientVersion);
RECORD(InitWirDataResponse, userData, code, msg, now);
RECORD(CheckLoginStateRequestInfo, uuid, deviceCode, clientVersion);
RECORD(ReqSaveData, data, opType);
// 64 << 10 is 65,536, the most that data may hold.
LIMITS(ReqSaveData, AT_MOST(data, 64 << 10));
RECORD(RoleDataRequestInfo, uuid, reqSaveData);
RECORD(RoleDataResponse, code, msg);
RECORD(GetUserDataRequsetInfo, uuid);
RECORD(GetUserDataResponse, userData, code, msg);
RECORD(PlayerDataRequestInfo, uuid);
RECORD(PlayerDataResponse, objectid, username, nickname, avatar, code, msg);
RECORD(GetUserstate, uuid);
// Carries code and msg and so is a reply, whatever its name says; GetNetVersionRequestInfo and
// GetConfigRequestInfo are too.
RECORD(GetUserstateRequestInfo, Userstate, code, msg);
RECORD(UpdateUserstate, uuid, userState);
RECORD(GetNetVersionRequestInfo, code, version, msg);
RECORD(GetConfigRequestInfo, code, linkageExpire, msg, testCode);

// Decodes, though it is called Encode: nickname keeps the form it came in, and each call works out
// the text anew.
std::string PlayerDataResponse::GetEncodeNickName() const { return CommonTool::DecodePlayerName(nickname); }
std::string PlayerDataResponse::GetEncodeAvatar() const { return CommonTool::DecodePlayerName(avatar); }
