#pragma once
#include <string>

#include "engine/core/Dictionary.h"
#include "engine/math/Vector.h"
#include "net/NetProcess.h"

class PlayerController;
enum class GlobalDungeonDataValidTilesets : int;

// Which character a player of the session uses.
struct LobbyPlayerData {
    std::string PlayerId;
    std::string Prefab;
    bool IsHost = false;
    int RandomSeed = 0;
};

// The other peer's character, until this peer is where it is.
struct PlayerSpawnInfo {
    std::string characterPrefabPath;
    Vector3 bornPos;
    uint64_t clientId = 0;
    int sceneId = 0;
    int randomSeed = 0;
    int costumeId = 0;
};

// The characters of the game, of both peers: tells of the own one, makes and removes the other one, and keeps the
// figures of the hub in step with who is taken.
class NetCreateDestroyPlayerProcess : public NetProcessOf<NetCreateDestroyPlayerProcess> {
public:
    std::vector<Ref<PlayerController>> AllPlayers;          // the local one too
    Dictionary<std::string, std::string> AllPlayersPrefab;  // by the ids of the accounts

    void SendSpawnPlayer(PlayerController* player, int sceneId, Vector3 pos, const std::string& playerPrefabPath,
                         int randomSeed);
    void SendDespawnPlayer();
    void SpawnOtherPlayer(const std::string& characterPrefabPath, Vector3 bornPos, uint64_t clientId, int sceneId,
                          int randomSeed, int costumeId = 0);
    void DespawnOtherPlayer(uint64_t clientId);
    PlayerController* GetPlayerFromClientId(uint64_t clientId) const;
    // A client wants to know of all that are there.
    void RequestPlayerSpawnedInfo(uint64_t clientId) { reqSpawnedList.push_back(clientId); }
    bool IsUsedByRemotePlayer(std::string_view prefab) const;
    // Whether he has said whom he plays.
    bool IsPartnerKnown() const;
    void RecordPlayerPrefab(const LobbyPlayerData& data);
    // After a lost connection: the other peer asks anew what this one's player has.
    static void TellToVerify();
    // The next change of level keeps the characters.
    void MarkNotClearPlayerData() { clearDataViaLevelChange = false; }

    void Start() override;
    void Kill() override;
    void Update() override;
    void ClearCacheData() override;
    void ClearLevelData() override;

    static inline bool NeedVerifyRemotePlayer = false;

private:
    void OnLevelLoaded();
    void ReportRole();
    void HideFigures(int sceneId);
    void AnswerRequests(int sceneId);
    void Announce(uint64_t clientId, const PlayerSpawnInfo& player) const;
    void CreateNext(int sceneId);
    void ShowFigure(const std::string& prefab);

    std::vector<PlayerSpawnInfo> spawnDataList;
    HashSet<std::string> ClearedNpcList;  // the figures that were hidden
    std::vector<uint64_t> reqSpawnedList;
    bool updateLobbyPlayerInfoMark = false;
    bool clearDataViaLevelChange = true;
};
