#pragma once
#include <deque>
#include <string>

#include "cloud/CloudRecords.h"
#include "engine/Core.h"
#include "net/TcbRequest.h"

enum class PlayableCharacters : int;

// Collects what the backend is to know of this player, and sends it in batches, one after the other. Also sees that no
// other device has logged in meanwhile.
class TcbMsg : public Component {
public:
    // Null before it was made.
    static TcbMsg* Instance() { return s_instance; }

    static inline std::string LoginUUID;     // of this login
    static inline std::string LoginMessage;  // why it was refused
    // Tells the player what keeps him from going on; the message is a text or its key.
    static void QuitWith(const char* title, const std::string& message);

    void SendUseCharacter(PlayableCharacters character);
    void SendUseWeaponAndItem(Dictionary<int, int> weapon, Dictionary<int, int> item);
    void SendAddPlayTime(int seconds);
    void SendPassGame(int useTime, int firepower, int joinRank, int rankKey, const std::string& p1,
                      const std::string& p2);
    void SendMyMaxLevel(int num);
    void SendMyRankKey(int num);
    void SendMyWeekChallengePassLevel(int num);
    void SendNickNameChange(const std::string& newNickName);
    void SendUnLockRoleNum();
    void SendUnLockSkinNum();
    void SendUnLockAchievementNum();
    void SendUnLockWeaponNum();
    void SendUnLockItemNum();
    void SendUnlockMonsterNum();

    // The next batch of what waits.
    ReqSaveData WriteReq1();

    void WhenCreated() override { s_instance = this; }
    void WhenEnabled() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void Queue(TcbRequest request);
    // The profile shows it at once.
    void QueueAndShow(TcbRequest request);
    void DropOthersReports();
    void DecideWhatToSend(float now);
    void StartSending(float now);
    Routine SendReq(ReqSaveData batch);
    void Refuse(const std::string& message);
    Routine CheckLoginState();

    static inline Ref<TcbMsg> s_instance;

    std::deque<TcbRequest> reqLists;
    std::string m_account;               // whose they are, once anything could be sent
    std::optional<ReqSaveData> m_batch;  // that isn't accepted yet
    Ref<RunningRoutine> m_sending;       // null when it has failed and waits for the next try
    float m_sendTime = 0;
    int sendIndex = 0;
    float lastUpdate = 0;
    float lastCheckTime = 0;
    bool isNeedQuit = false;
};
