#pragma once
#include "core/SingletonBase.h"
#include "engine/scene/Task.h"

enum class OperationType : int;
struct BOPlayerDetailData;
struct WirNetUserData;

// The other player of the room.
struct PlayerData {
    std::string PlayerName;
    std::string ObjectId;
    uint32_t TransportId = 0;
};

// The player who is logged in: who it is, its profile, and what that does in the weekly challenge.
class PlayerService : public SingletonBase<PlayerService> {
public:
    bool IsLogined = false;

    // Empty before the login.
    static std::string SelfPlayerObjectId();
    static std::string SelfPlayerNickName();
    static std::string SelfPlayerAvatar();
    // Who plays here without an account; his saves lie in a folder of that name.
    static std::string DeviceAccount();
    // Which is made of this.
    static int DeviceNumber();
    // Of a setting that each account has for itself.
    static std::string KeyOf(const char* key) { return SelfPlayerObjectId() + key; }
    // Null before the login.
    static inline Ref<BOPlayerDetailData> m_SelfDetailData;
    BOPlayerDetailData* GetSelfPlayerDetailData() const { return m_SelfDetailData; }

    // What is in memory was the last one's.
    static inline constinit Event<void()> OnAccountChanges;

    void Update();
    void UpdateSelfPlayerFromSDK(const std::string& objectId, const std::string& nickName, const std::string& avatar);
    // For a device without the publisher's services.
    void CreateTempPlayerDetailData(bool isEditor);
    void UpdateSelfPlayerInfoFromCloudFun(const WirNetUserData& userData);
    // As the backend will do with the same report.
    void UpdateSelfInfo(OperationType operationType, float arg, const std::string& str);
    // With the publisher's services.
    void ChangeSelfNickName(const std::string& objectId, const std::string& nickName, const std::string& avatar);

    std::optional<PlayerData> GetOtherPlayerData() const;
    // The text of a key, with the other player's name in its place, also when he has just left.
    std::string TextAboutPartner(const std::string& key, std::string name = "");
    // Empty when the service doesn't know him or doesn't answer.
    Task<Ref<BOPlayerDetailData>> GetTargetPlayerData(std::string objectId);

    // The highest level that is open, and the highest that was passed; the latter also counts for the leaderboard.
    int GetSelfPlayerWeekChallengeLevel() const;
    void SetSelfPlayerWeekChallengeLevel(int level, int passedLevel = 0);
    int WeekChallengePassMaxLevel() const;
    void SetWeekChallengePassMaxLevel(int level);
    static inline Event<void(int level, float seconds)> OnWeekLevelPassed;

    std::string m_lastPartner;
};
