/*
 * Keeps players' statistics in the tables accounts and uses, and builds the profiles that others
 * see from them. A login stores the device, begins the week and answers with the profile. Later
 * reports come as Base64 batches: Operation lets each through IsNewBatch, then Apply reads it
 * operation by operation and turns each into a change of the database. Requests that don't fit are
 * refused by throwing.
 */
#include "service/Profiles.h"

#include <algorithm>

#include "cloud/ChallengeWeek.h"
#include "cloud/OperationType.h"
#include "cloud/PlayerNames.h"
#include "engine/core/Log.h"
#include "service/Accounts.h"
#include "service/MessageBytes.h"
#include "service/Presence.h"

namespace {
// Stored as numbers in the table uses, so their order must stay: role 0, weapon 1, item 2.
enum UseKind { kRole, kWeapon, kItem };

void MustBeSelf(const Caller& caller, const std::string& id) {
    if (id != caller.id) throw kNotAllowed;
}
}  // namespace

// --- Logins ---

InitWirDataResponse Profiles::GetInitData(const Caller& caller, const InitWirDataRequestInfo& request) {
    MustBeSelf(caller, request.uuid);
    if (!ServiceTools::IsPlain(request.deviceCode, 64)) throw kMalformed;
    // From now on CheckDevice refuses every other device. With lastBatch empty, a game that counts
    // its batches from the start again isn't taken for one that repeats itself.
    m_data.Change("UPDATE accounts SET deviceCode = ?, lastBatch = '' WHERE id = ?", request.deviceCode, caller.id);
    InitWirDataResponse answer;
    // Before the profile is read, or the answer would still show last week's levels.
    BeginWeek(caller.id);
    answer.userData = ProfileOf(caller.id);
    answer.now = ServiceTools::Now();
    return answer;
}

DefaultResponse Profiles::CheckDevice(const Caller& caller, const CheckLoginStateRequestInfo& request) {
    MustBeSelf(caller, request.uuid);
    Rows row = m_data.Find("SELECT deviceCode FROM accounts WHERE id = ?", caller.id);
    // A missing account is answered in the same way as another device.
    if (!row.Next() || row.Text(0) != request.deviceCode) throw kElsewhere;
    return {};
}

// --- What others know ---

WirNetUserData Profiles::ProfileOf(const std::string& id) {
    const SDKUser user = m_accounts.UserOf(id);
    WirNetUserData data;
    data.UUID = id;
    data.NickName = CommonTool::EncodePlayerName(user.nickname);
    data.IconUrl = CommonTool::EncodePlayerName(user.avatar);
    Rows row = m_data.Find(
        "SELECT playTime, passCount, rankKey, maxRankLevel, weekPassLevel, roles, skins, achievements, weapons, items, "
        "monsters FROM accounts WHERE id = ?",
        id);
    row.Next();
    int column = 0;
    // Filled by position: the fields must stand in the order of the columns above, eleven of each.
    // Who adds one adds it to both at the same place.
    for (int* field : {&data.PlayTime, &data.PassCount, &data.RankKey, &data.MaxRankLevel,
                       &data.CurrentWeekChallengePassMaxLevel, &data.UnlockRoleNum, &data.UnlockSkinNum,
                       &data.UnlockAchievementNum, &data.UnlockWeaponNum, &data.UnlockItemNum, &data.UnlockMonsterNum})
        *field = static_cast<int>(row.Int(column++));
    // What was used most often; 0 when nothing was, which looks the same as an item numbered 0.
    const auto favourite = [&](UseKind kind) {
        Rows used = m_data.Find("SELECT item FROM uses WHERE account = ? AND kind = ? ORDER BY count DESC LIMIT 1", id,
                                static_cast<int>(kind));
        return used.Next() ? static_cast<int>(used.Int(0)) : 0;
    };
    data.LoveRoleId = favourite(kRole);
    data.LoveWeaponId = favourite(kWeapon);
    data.LoveItemId = favourite(kItem);
    return data;
}

GetUserDataResponse Profiles::GetUserData(const Caller&, const GetUserDataRequsetInfo& request) {
    GetUserDataResponse answer;
    answer.userData = ProfileOf(request.uuid);
    return answer;
}

PlayerDataResponse Profiles::GetOneUser(const Caller&, const PlayerDataRequestInfo& request) {
    const SDKUser user = m_accounts.UserOf(request.uuid);
    PlayerDataResponse answer;
    answer.objectid = answer.username = user.ObjectId;
    answer.nickname = CommonTool::EncodePlayerName(user.nickname);
    answer.avatar = CommonTool::EncodePlayerName(user.avatar);
    return answer;
}

GetUserstateRequestInfo Profiles::GetState(const Caller&, const GetUserstate& request) {
    GetUserstateRequestInfo answer;
    // Empty too for a player who has been silent for 40 seconds, whatever he told last.
    answer.Userstate = m_presence.StateOf(request.uuid);
    return answer;
}

DefaultResponse Profiles::UpdateState(const Caller& caller, const UpdateUserstate& request) {
    MustBeSelf(caller, request.uuid);
    if (!ServiceTools::IsPlain(request.userState, 8)) throw kMalformed;
    m_presence.SetState(caller.id, request.userState);
    return {};
}

// --- What the games report ---

RoleDataResponse Profiles::Operation(const Caller& caller, const RoleDataRequestInfo& request) {
    MustBeSelf(caller, request.uuid);
    const std::string bytes = MessageBytes::FromBase64(request.reqSaveData.data);
    MessageBytes batch(bytes);
    // The device, then the number, then the operations: the batch is read in this order only. The
    // number is read as an argument, so Apply goes on right behind it.
    const std::string device = batch.Text();
    if (IsNewBatch(caller.id, device, batch.Int())) Apply(caller.id, batch);
    return {};
}

// A game that has heard no answer sends the same batch again.
bool Profiles::IsNewBatch(const std::string& id, const std::string& device, int number) {
    const std::string batch = Format("{0} {1}", ServiceTools::IsPlain(device, 64) ? device : "", number);
    // Test and mark are one statement: the row changes only when the batch differs from the last.
    // Device ab with number 7 gives "ab 7"; sent again, it changes no row and isn't applied. IS
    // NOT also holds for NULL, where <> would not. Only the last batch is remembered. The mark is
    // set before Apply runs, so when that throws, both must be taken back together.
    return m_data.Change("UPDATE accounts SET lastBatch = ?1 WHERE id = ?2 AND lastBatch IS NOT ?1", batch, id) > 0;
}

static int ThisWeek() { return ChallengeWeek::At(ServiceTools::Now()).number; }

// A player's levels fall with the service's own week, and never because a device knows less. Until his game has asked
// for the new one, it reports those of the old one.
void Profiles::BeginWeek(const std::string& id) {
    // Once a week at most: afterwards levelWeek equals this week and the condition fails.
    // maxRankLevel stays, as it belongs to no week.
    m_data.Change("UPDATE accounts SET rankKey = 0, weekPassLevel = 0, levelWeek = ?1 WHERE id = ?2 AND levelWeek < ?1",
                  ThisWeek(), id);
}

// Of the weekly challenge.
static int LevelIn(MessageBytes& batch) { return std::clamp(batch.Int(), 0, 10); }

// Nothing in the batch tells how long an operation is. Each case must therefore read exactly what
// belongs to it, even when it has no use for it, or the next operation starts at the wrong byte.
void Profiles::Apply(const std::string& id, MessageBytes& batch) {
    while (true) {
        const auto operation = static_cast<OperationType>(batch.Byte());
        switch (operation) {
            case OperationType::SendEnd: return;
            case OperationType::UseCharacter: CountUse(id, kRole, batch.Byte(), 1); break;
            case OperationType::UseWeaponAndItem:
                CountUses(id, kWeapon, batch);
                // Weapons come first in the batch, each list with its own count.
                CountUses(id, kItem, batch);
                break;
            case OperationType::AddPlayTime:
                // The upper bound keeps the sum within the int that ProfileOf makes of it:
                // 1999999000 and 3600 more give 2000000000.
                m_data.Change("UPDATE accounts SET playTime = min(playTime + ?, 2000000000) WHERE id = ?",
                              std::clamp(batch.Int(), 0, 3600), id);
                break;
            case OperationType::PassCount:
                // Read only to get past them; the comma operator keeps them in this order.
                batch.Int(), batch.Int(), batch.Byte(), batch.Int(), batch.Text(), batch.Text();
                m_data.Change("UPDATE accounts SET passCount = passCount + 1 WHERE id = ?", id);
                break;
            case OperationType::MaxRankLevel:
                m_data.Change("UPDATE accounts SET maxRankLevel = max(maxRankLevel, ?) WHERE id = ?", LevelIn(batch),
                              id);
                break;
            case OperationType::RankKey:
                // While levelWeek is still the old week, no row fits and the report is dropped.
                // Within the week a level only rises.
                m_data.Change("UPDATE accounts SET rankKey = max(rankKey, ?) WHERE id = ? AND levelWeek = ?",
                              LevelIn(batch), id, ThisWeek());
                break;
            case OperationType::WeekChallengePassLevel:
                m_data.Change(
                    "UPDATE accounts SET weekPassLevel = max(weekPassLevel, ?) WHERE id = ? AND levelWeek = ?",
                    LevelIn(batch), id, ThisWeek());
                break;
            case OperationType::NickName:
                // The text is read in any case. A name that is unfit or taken is passed over, and
                // the rest of the batch still counts.
                if (const std::string name = CommonTool::DecodePlayerName(batch.Text());
                    Accounts::IsName(name) && m_accounts.IsFree(name, id))
                    m_accounts.SetNickName(id, name);
                break;
            case OperationType::UnLockRoleNum:
                m_data.Change("UPDATE accounts SET roles = roles + 1 WHERE id = ?", id);
                break;
            case OperationType::UnlockSkinNum:
                m_data.Change("UPDATE accounts SET skins = skins + 1 WHERE id = ?", id);
                break;
            case OperationType::UnlockAchievementNum:
                m_data.Change("UPDATE accounts SET achievements = achievements + 1 WHERE id = ?", id);
                break;
            case OperationType::UnlockWeaponNum:
                m_data.Change("UPDATE accounts SET weapons = weapons + 1 WHERE id = ?", id);
                break;
            case OperationType::UnlockItemNum:
                m_data.Change("UPDATE accounts SET items = items + 1 WHERE id = ?", id);
                break;
            case OperationType::UnlockMonsterNum:
                m_data.Change("UPDATE accounts SET monsters = monsters + 1 WHERE id = ?", id);
                break;
            // The length of an unknown operation isn't known, so nothing behind it could be read.
            default: throw kMalformed;
        }
    }
}

void Profiles::CountUses(const std::string& id, int kind, MessageBytes& batch) {
    constexpr int kMost = 200;
    const int count = batch.Int();
    // Checked before the loop, so that one number can't make it run for very long.
    if (count < 0 || count > kMost) throw kMalformed;
    for (int i = 0; i < count; ++i) {
        // Read in a line of its own: C++ doesn't fix the order of arguments, and two reads in one
        // call could change places.
        const int item = batch.Int();
        CountUse(id, kind, item, std::clamp(batch.Int(), 0, 1000));
    }
}

// Of what there can't be, nothing is kept: the table shall not grow without end.
void Profiles::CountUse(const std::string& id, int kind, int item, int count) {
    constexpr int kHighestId = 5000;
    // Passed over rather than refused, so the other entries of the batch still count.
    if (item < 0 || item > kHighestId) return;
    // The first use makes the row, later ones add to it: 3 kept and 2 reported give 5.
    m_data.Change(
        "INSERT INTO uses (account, kind, item, count) VALUES (?, ?, ?, ?) "
        "ON CONFLICT DO UPDATE SET count = count + excluded.count",
        id, kind, item, count);
}
