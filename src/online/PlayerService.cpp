#include "online/PlayerService.h"

#include "online/BOPlayerDetailData.h"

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

void PlayerService::Update() { NotBuiltYet(); }
void PlayerService::UpdateSelfPlayerFromSDK(const std::string& objectId, const std::string& nickName,
                                            const std::string& avatar) {
    NotBuiltYet();
}
void PlayerService::CreateTempPlayerDetailData(bool isEditor) { NotBuiltYet(); }
void PlayerService::UpdateSelfPlayerInfoFromCloudFun(const WirNetUserData& userData) { NotBuiltYet(); }
void PlayerService::UpdateSelfInfo(OperationType operationType, float arg, const std::string& str) { NotBuiltYet(); }
Task<> PlayerService::ChangeSelfNickName(std::string newNickName) { return NotBuiltYet(); }
std::optional<PlayerData> PlayerService::GetOtherPlayerData() const { return NotBuiltYet(); }
Task<Ref<BOPlayerDetailData>> PlayerService::GetTargetPlayerData(std::string objectId) { return NotBuiltYet(); }
void PlayerService::SetSelfPlayerWeekChallengeLevel(int level) { NotBuiltYet(); }
void PlayerService::SetWeekChallengePassMaxLevel(int level) { NotBuiltYet(); }
