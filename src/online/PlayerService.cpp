#include "online/PlayerService.h"

#include "engine/core/Dictionary.h"
#include "net/RelayService.h"
#include "online/BOPlayerDetailData.h"
#include "run/GameManager.h"

std::string PlayerService::SelfPlayerObjectId() {
    if (m_SelfDetailData) return m_SelfDetailData->ObjectId;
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
    const std::string number = std::to_string(GameManager::GetHashByComputerID());
    UpdateSelfPlayerFromSDK("Device" + number, isEditor ? "EDITOR" + number : "TempName", "");
}

void PlayerService::Update() { NotBuiltYet(); }
void PlayerService::UpdateSelfPlayerInfoFromCloudFun(const WirNetUserData& userData) { NotBuiltYet(); }
void PlayerService::UpdateSelfInfo(OperationType operationType, float arg, const std::string& str) { NotBuiltYet(); }
Task<> PlayerService::ChangeSelfNickName(std::string newNickName) { return NotBuiltYet(); }
std::optional<PlayerData> PlayerService::GetOtherPlayerData() const { return NotBuiltYet(); }
Task<Ref<BOPlayerDetailData>> PlayerService::GetTargetPlayerData(std::string objectId) { return NotBuiltYet(); }
void PlayerService::SetSelfPlayerWeekChallengeLevel(int level) { NotBuiltYet(); }
void PlayerService::SetWeekChallengePassMaxLevel(int level) { NotBuiltYet(); }
