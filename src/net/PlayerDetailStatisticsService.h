#pragma once
#include "core/SingletonBase.h"

class PlayerController;
class TcbMsg;
enum class NetGameModeEnum : int;

// Reports to the backend what the account plays and achieves: by itself what is played and with what, on request all
// else.
class PlayerDetailStatisticsService : public SingletonBase<PlayerDetailStatisticsService> {
public:
    void Init();
    void Update(float deltaTime);

    void SendClearGame(int useTime, NetGameModeEnum gameModel);
    void SendNickNameChange(const std::string& newNickName);
    void SendWeekChallengeKeyLevel(int keyLevel);
    void SendWeekChallengePassLevel(int passLevel);
    void SendWeekChallengeBestLevel(int level);  // of all weeks
    // These count only in single play.
    void SendUnLockRoleNum();
    void SendUnLockSkinNum();
    void SendUnLockAchievementNum();
    void SendUnLockWeaponNum();
    void SendUnLockItemNum();
    void SendUnlockMonsterNum();

private:
    static void SendSample(TcbMsg& backend, const PlayerController& player);

    float m_PlayGameTimer = 0;
    float m_SampleTimer = 0;
};
