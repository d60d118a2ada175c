/*
 * Keeps one static profile of whoever plays on this device and answers from it with names and
 * challenge levels; until UpdateSelfPlayerFromSDK has made it, the getters give empty text or 0.
 * Without an account the id is built from a number of the device, which can also be read back from
 * the newest save folder. Reports and cloud data change that profile in place. The partner is
 * looked up in the relay room by his object id, and the host keeps telling him the challenge
 * level.
 */
#include "net/PlayerService.h"

#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "cloud/OperationType.h"
#include "core/GameWindows.h"
#include "engine/content/Files.h"
#include "engine/core/Dictionary.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/WorldStatic.h"
#include "net/BOPlayerDetailData.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameCommonService.h"
#include "net/GameNetPortal.h"
#include "net/NetSetting.h"
#include "net/NetUtil.h"
#include "net/PlayerDetailStatisticsService.h"
#include "net/RelayService.h"
#include "net/RoomDataKey.h"
#include "net/TcbUtil.h"
#include "net/WorldEvent.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"

WORLD_STATIC(PlayerService::m_SelfDetailData);

std::string PlayerService::SelfPlayerObjectId() {
    if (m_SelfDetailData) return m_SelfDetailData->ObjectId;
    // Before the login an empty id is an ordinary answer, so a missing profile is logged only
    // after it.
    if (Instnace()->IsLogined) Log::Error("玩家服务类获取自己平台唯一ID失败");
    return {};
}

std::string PlayerService::SelfPlayerNickName() {
    if (m_SelfDetailData) return m_SelfDetailData->NickName;
    Log::Error("玩家服务类获取自己平台昵称失败");
    return {};
}

std::string PlayerService::SelfPlayerAvatar() {
    if (m_SelfDetailData) return m_SelfDetailData->IconUrl;
    Log::Error("玩家服务类获取自己平台头像地址失败");
    return {};
}

int PlayerService::GetSelfPlayerWeekChallengeLevel() const { return m_SelfDetailData ? m_SelfDetailData->KeyLevel : 0; }

int PlayerService::WeekChallengePassMaxLevel() const {
    return m_SelfDetailData ? m_SelfDetailData->CurrentWeekChallengePassMaxLevel : 0;
}

// --- Without an account ---

static std::string AccountOf(int device) { return Format("Device{0}", device); }

// What such a name says, wherever it stands in the text; nothing when there is none.
static std::optional<int> DeviceIn(const std::string& text) {
    // The number is written out again and compared with the rest of the text, so the name must end
    // the text exactly: "000Device42" gives 42, while "Device42x" and "Device007" give nothing.
    const size_t start = text.find("Device");
    if (start == std::string::npos) return std::nullopt;
    const int device = std::atoi(text.c_str() + start + std::strlen("Device"));
    return text.substr(start) == AccountOf(device) ? std::optional(device) : std::nullopt;
}

// Where the device's id is lost, what was played last on it goes on.
static std::string FindIdOfSaves() {
    std::string latest;
    std::filesystem::file_time_type latestTime;
    std::error_code error;
    // With the error code a folder that can't be opened gives an empty loop instead of an
    // exception.
    for (const auto& folder : std::filesystem::directory_iterator(Files::PersistentFolder(), error)) {
        const std::string name = folder.path().filename();
        // Folders with other names and those without files don't count as saves.
        if (!DeviceIn(name) || Files::Names(folder.path().string()).empty()) continue;
        const auto time = folder.last_write_time(error);
        if (!latest.empty() && time <= latestTime) continue;
        latest = name;
        latestTime = time;
    }
    // Filled up with zeros on the left to 32 characters: "Device42" gets 24 of them. DeviceIn
    // still finds the name behind them.
    return latest.empty() ? "" : Format("{:0>32}", latest);
}
// Hooks the search in while the statics are initialised; the comma expression merely gives the
// constant its value.
[[maybe_unused]] static const bool s_isAsked = (SystemInfo::deviceIdOfSaves = FindIdOfSaves, true);

int PlayerService::DeviceNumber() {
    const std::string id = SystemInfo::DeviceId();
    // An id that came from a save folder yields the number of that folder, so the account name and
    // its saves stay the same.
    if (const std::optional<int> device = DeviceIn(id)) return *device;
    // Each byte is mixed into 32 bits, and the unsigned multiplication may wrap. The result can be
    // negative after the cast, which DeviceIn reads back as well.
    uint32_t bits = 2166136261u;
    for (unsigned char character : id) bits = (bits ^ character) * 16777619u;
    return static_cast<int>(bits);
}

std::string PlayerService::DeviceAccount() { return AccountOf(DeviceNumber()); }

// --- Who plays ---

void PlayerService::UpdateSelfPlayerFromSDK(const std::string& objectId, const std::string& nickName,
                                            const std::string& avatar) {
    // Fires before the profile is replaced, so listeners still find the last account in it, or
    // null at the first login. The same id again doesn't fire, but still gets a fresh profile.
    if (!m_SelfDetailData || m_SelfDetailData->ObjectId != objectId) OnAccountChanges();
    m_SelfDetailData = New<BOPlayerDetailData>();
    m_SelfDetailData->ObjectId = objectId;
    m_SelfDetailData->NickName = nickName;
    m_SelfDetailData->IconUrl = avatar;
    Log::Message("设置玩家ID:{0}", objectId);
    Dictionary<std::string, std::string> properties;
    properties["PlayerDataKey_SelectRole"] = "";
    properties["PlayerDataKey_ObjectId"] = objectId;
    RelayService::Instnace()->SetCurrentPlayerData(objectId, nickName, properties);
}

// As the computer calls whoever uses it, so that friends know each other also without accounts.
static std::string NameOfUser() {
    constexpr size_t kLongest = 20;
    // The first variable that is set and not empty wins, cut to 20 bytes.
    for (const char* variable : {"USER", "LOGNAME", "USERNAME"})
        if (const char* name = std::getenv(variable); name && *name) return std::string(name).substr(0, kLongest);
    return "Player";
}

void PlayerService::CreateTempPlayerDetailData(bool isEditor) {
    UpdateSelfPlayerFromSDK(DeviceAccount(), isEditor ? NameOfUser() : "TempName", "");
}

static const WorldEvent<int> s_difficulty("WeekChallengeDiffLevelSync", EventPath::FromHost, [](int level) {
    constexpr int kLevels = 10;
    // A level from outside 1 to 10 is dropped, not clamped: after 11 the guest keeps the level he
    // had.
    if (level >= 1 && level <= kLevels) DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel = level;
});

// Tells the level again on each call, so a partner who joins later gets it too.
void PlayerService::Update() {
    const DataCenterComponent* data = DataCenterComponent::Instance();
    // With the boss's death the host has the next level already, while the guest still has to see which he has passed.
    if (GameNetPortal::IsHostClient() && DataCenterComponent::IsWeekChallenge() && !data->IsOverLayerAndDataUpdate &&
        GetOtherPlayerData())
        s_difficulty.Tell(data->CurWeekChallengeDifficultyLevel);
}

// It may come late, when he plays already. Who hasn't played in this week yet begins with the first level.
void PlayerService::UpdateSelfPlayerInfoFromCloudFun(const WirNetUserData& userData) {
    // The profile must exist by now, so UpdateSelfPlayerFromSDK has to come first.
    m_SelfDetailData->Convert(userData);
    m_SelfDetailData->KeyLevel = std::max(m_SelfDetailData->KeyLevel, 1);
    Log::Message("设置玩家ID3:{0}", m_SelfDetailData->ObjectId);
    Log::Message("设置玩家Name:{0}", m_SelfDetailData->NickName);
    // During a run the difficulty stays as it is; the new level is taken over only in the foyer or
    // outside a level.
    const GameManager* game = GameManager::InLevel();
    if (!game || game->IsFoyer())
        DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel = m_SelfDetailData->KeyLevel;
}

void PlayerService::UpdateSelfInfo(OperationType operationType, float arg, const std::string& str) {
    if (!m_SelfDetailData || !TcbUtil::Wir_GetInitData_Result) return;
    BOPlayerDetailData& self = *m_SelfDetailData;
    // Fractions are cut off: 59.9 seconds count as 59.
    const int number = static_cast<int>(arg);
    // Play time is added up, rank, levels and texts are replaced, and the counts rise by one
    // whatever the argument says.
    switch (operationType) {
        case OperationType::AddPlayTime: self.PlayDuration += number; break;
        case OperationType::PassCount: ++self.PassCount; break;
        case OperationType::MaxRankLevel: self.BestRankInChallenge = number; break;
        case OperationType::RankKey: self.KeyLevel = number; break;
        case OperationType::WeekChallengePassLevel: self.CurrentWeekChallengePassMaxLevel = number; break;
        case OperationType::NickName: self.NickName = str; break;
        case OperationType::IconUrl: self.IconUrl = str; break;
        case OperationType::UnLockRoleNum: ++self.UnlockRoleNum; break;
        case OperationType::UnlockSkinNum: ++self.UnlockSkinNum; break;
        case OperationType::UnlockAchievementNum: ++self.UnlockAchievementNum; break;
        case OperationType::UnlockWeaponNum: ++self.UnlockWeaponNum; break;
        case OperationType::UnlockItemNum: ++self.UnlockItemNum; break;
        case OperationType::UnlockMonsterNum: ++self.UnlockMonsterNum; break;
        default: break;
    }
}

// Unlike UpdateSelfPlayerFromSDK this keeps the profile object, so its levels and counts survive,
// and it tells of the change by an event instead of OnAccountChanges.
void PlayerService::ChangeSelfNickName(const std::string& objectId, const std::string& nickName,
                                       const std::string& avatar) {
    if (!m_SelfDetailData) return;
    m_SelfDetailData->NickName = nickName;
    m_SelfDetailData->IconUrl = avatar;
    m_SelfDetailData->ObjectId = objectId;
    Log::Message("设置玩家ID2:{0}", objectId);
    if (EventComponent* events = EventComponent::Instance()) events->Fire(this, New<PlayersDetailUpdateEvent>());
}

std::optional<PlayerData> PlayerService::GetOtherPlayerData() const {
    const RelayRoom* room = RelayService::Instnace()->GetCurrentRelayRoom();
    if (!room) return {};
    for (const auto& [id, player] : room->Players) {
        // A player whose properties hold no object id yet is passed over until they do.
        const std::string* objectId = player.Properties.Find(PlayerDataKey::ObjectId);
        if (objectId && *objectId != SelfPlayerObjectId()) return PlayerData{player.Name, *objectId, id};
    }
    return {};
}

std::string PlayerService::TextAboutPartner(const std::string& key, std::string name) {
    const std::optional<PlayerData> partner = GetOtherPlayerData();
    // A given name goes first, then that of the partner in the room, then the last one known.
    if (name.empty()) name = partner ? partner->PlayerName : m_lastPartner;
    // Remembered before the general word is put in, so that word never passes for a name later.
    m_lastPartner = name;
    if (name.empty()) name = GameWindows::TextOf("#T_YOUR_PARTNER");
    // The pattern comes from the text table at run time, so it can't be checked at compile time.
    return Format(fmt::runtime(GameWindows::TextOf(key)), NetUtil::WithoutTags(name));
}

// The id is taken by value, because a coroutine can outlive the caller's string.
Task<Ref<BOPlayerDetailData>> PlayerService::GetTargetPlayerData(std::string objectId) {
    static constexpr int kSuccess = 100;
    // Never null: without a backend, after a failed call or with a code other than 100, the caller
    // gets this fresh profile.
    Ref<BOPlayerDetailData> profile = New<BOPlayerDetailData>();
    if (!NetSetting::HasBackend()) co_return profile;
    co_await GameCommonService::CallFun<GetUserDataResponse>(
        "GetUserData2", GetUserDataRequsetInfo{objectId},
        [profile](const GetUserDataResponse& answer) {
            if (answer.code == kSuccess) profile->Convert(answer.userData);
        },
        [objectId](const FailedResponse&) { Log::Warning("GetUserData:玩家{0}数据更新失败", objectId); });
    co_return profile;
}

// --- The weekly challenge ---

void PlayerService::SetSelfPlayerWeekChallengeLevel(int level, int passedLevel) {
    if (!m_SelfDetailData) return;
    m_SelfDetailData->KeyLevel = level;
    // Overwritten without a comparison, unlike in SetWeekChallengePassMaxLevel: a call that leaves
    // passedLevel out sets it to 0.
    m_SelfDetailData->CurrentWeekChallengePassMaxLevel = passedLevel;
    PlayerDetailStatisticsService::Instnace()->SendWeekChallengeKeyLevel(level);
    PlayerDetailStatisticsService::Instnace()->SendWeekChallengePassLevel(passedLevel);
    DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel = level;
}

void PlayerService::SetWeekChallengePassMaxLevel(int level) {
    if (!m_SelfDetailData) return;
    // With 5 passed this week and a best of 8, level 6 raises only the week's mark, while level 9
    // is reported as both.
    if (level > m_SelfDetailData->CurrentWeekChallengePassMaxLevel) {
        m_SelfDetailData->CurrentWeekChallengePassMaxLevel = level;
        PlayerDetailStatisticsService::Instnace()->SendWeekChallengePassLevel(level);
    }
    if (level > m_SelfDetailData->BestRankInChallenge)
        PlayerDetailStatisticsService::Instnace()->SendWeekChallengeBestLevel(level);
    // Fires for each pass, record or not. Both times are unscaled, so slow motion doesn't shorten
    // the result.
    OnWeekLevelPassed(level, Time::UnscaledTime() - DataCenterComponent::Instance()->PassStartTimeRecord);
}
