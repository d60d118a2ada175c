#include "net/PlayerDetailStatisticsService.h"

void PlayerDetailStatisticsService::Init() { NotBuiltYet(); }
void PlayerDetailStatisticsService::Update(float deltaTime) { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendClearGame(int useTime, NetGameModeEnum gameModel) { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendNickNameChange(const std::string& newNickName) { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendWeekChallengeKeyLevel(int keyLevel) { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendWeekChallengePassLevel(int passLevel) { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendUnLockRoleNum() { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendUnLockSkinNum() { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendUnLockAchievementNum() { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendUnLockWeaponNum() { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendUnLockItemNum() { NotBuiltYet(); }
void PlayerDetailStatisticsService::SendUnlockMonsterNum() { NotBuiltYet(); }
