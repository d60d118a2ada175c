/*
 * Holds who plays here and finds out who plays along. UpdateSelfPlayerFromSDK makes the record,
 * UpdateSelfPlayerInfoFromCloudFun fills it from the cloud's data, and UpdateSelfInfo then keeps
 * its numbers and names current. The record is shared by the static getters, which give empty
 * texts before it exists. Update lets the host pass the weekly challenge's difficulty to the
 * partner, who is looked for in the relay room.
 */
#include "online/PlayerService.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "engine/core/Dictionary.h"
#include "net/GameNetPortal.h"
#include "net/OperationType.h"
#include "net/RelayService.h"
#include "net/RoomDataKey.h"
#include "net/TcbUtil.h"
#include "net/WorldEvent.h"
#include "online/BOPlayerDetailData.h"
#include "run/GameManager.h"

std::string PlayerService::SelfPlayerObjectId() {
    if (m_SelfDetailData) return m_SelfDetailData->ObjectId;
    // Having no id is normal before the login, so it is an error only afterwards.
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

// --- Who plays ---

void PlayerService::UpdateSelfPlayerFromSDK(const std::string& objectId, const std::string& nickName,
                                            const std::string& avatar) {
    // A fresh record, so that no numbers of an earlier account stay behind.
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

void PlayerService::CreateTempPlayerDetailData(bool isEditor) {
    // A number of 42 gives the id Device42, and the name EDITOR42 in the editor or TempName
    // elsewhere.
    const std::string number = std::to_string(GameManager::GetHashByComputerID());
    UpdateSelfPlayerFromSDK("Device" + number, isEditor ? "EDITOR" + number : "TempName", "");
}

// What the host tells replaces the receiver's own level, which came from his KeyLevel.
static const WorldEvent<int> s_difficulty("WeekChallengeDiffLevelSync", EventPath::ToOthers, [](int level) {
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = level;
});

void PlayerService::Update() {
    const DataCenterComponent* data = GameEntry::DataCenter();
    // Nothing is noted here about what was told before, so a partner who comes later hears it too.
    if (GameNetPortal::IsHostClient() && data && data->NetGameMode() == NetGameModeEnum::WeekChallenge &&
        GetOtherPlayerData())
        s_difficulty.Tell(data->CurWeekChallengeDifficultyLevel);
}
// Needs the record that UpdateSelfPlayerFromSDK makes, so that has to run first.
void PlayerService::UpdateSelfPlayerInfoFromCloudFun(const WirNetUserData& userData) {
    m_SelfDetailData->Convert(userData);
    Log::Message("设置玩家ID3:{0}", m_SelfDetailData->ObjectId);
    Log::Message("设置玩家Name:{0}", m_SelfDetailData->NickName);
    GameEntry::DataCenter()->CurWeekChallengeDifficultyLevel = m_SelfDetailData->KeyLevel;
}
void PlayerService::UpdateSelfInfo(OperationType operationType, float arg, const std::string& str) {
    // What comes too early is dropped, not kept for later.
    if (!m_SelfDetailData || !TcbUtil::Wir_GetInitData_Result) return;
    BOPlayerDetailData& self = *m_SelfDetailData;
    // Cuts off the fraction: 59.9 adds 59 to the play time. Cases that count up by one ignore the
    // number, and the names take str instead.
    const int number = static_cast<int>(arg);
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
Task<> PlayerService::ChangeSelfNickName(std::string newNickName) { return NotBuiltYet(); }
// Gives the first player in the room whose object id differs from this player's. Without a room,
// or while nobody else has an id among his properties, there is no partner, and callers such as
// Update do nothing. The third value is the room's own key for him, not his object id.
std::optional<PlayerData> PlayerService::GetOtherPlayerData() const {
    const RelayRoom* room = RelayService::Instnace()->GetCurrentRelayRoom();
    if (!room) return {};
    for (const auto& [id, player] : room->Players) {
        const std::string* objectId = player.Properties.Find(PlayerDataKey::ObjectId);
        if (objectId && *objectId != SelfPlayerObjectId()) return PlayerData{player.Name, *objectId, id};
    }
    return {};
}
Task<Ref<BOPlayerDetailData>> PlayerService::GetTargetPlayerData(std::string objectId) { return NotBuiltYet(); }
void PlayerService::SetSelfPlayerWeekChallengeLevel(int level) { NotBuiltYet(); }
void PlayerService::SetWeekChallengePassMaxLevel(int level) { NotBuiltYet(); }
