#pragma once
#include "engine/session/NetworkBehaviour.h"
#include "net/PlayerNetInfo.h"
#include "player/RunScore.h"

class PlayerController;
struct VerificationDropInfo;

// How a player stands: for the panel of the other one, for what his copy there does, and for the saved run.
struct PlayerCounters {
    float maxHp = 0;
    float hp = 0;
    int armor = 0;
    int blanks = 0;
    float curse = 0;
    float lucky = 0;
    float damage = 1;  // of his shots, by all that he has or was promised
    int coins = 0;     // with those that lie on his floor
    int keys = 0;
    RunScore score;
    bool waitsForClone = false;  // a ghost with a way back for both
};

// What a player does in menus, for the sign over its head on the other peer.
ENUM(RemotePlayerHandleState, None = 0, OpenBag = 1, LookWiki = 2, Inputing = 3, OpenMap = 4, OpenSetting = 5);

// A player of the session. On the peer that plays it, it tells the other peer where the player is and how he stands.
// What he does is told through it by each PlayerEvent. Shots, effects and animations are never sent: each peer makes
// its own from these events.
class PlayerStateNbe : public NetworkBehaviour {
public:
    // This peer's own, and that of a player if this peer may tell of him; null outside a session.
    static PlayerStateNbe* Own();
    static PlayerStateNbe* Of(const PlayerController* player, CallRight right = CallRight::Anybody);

    // The character that it stands for on this peer, or null.
    PlayerController* HoldPlayer();
    // As its owner last told.
    PlayerCounters received;
    static inline Event<void(const PlayerCounters& counters)> OnPartnerTold;
    // The partner lives, and will be here once he has loaded the floor.
    static bool IsPartnerComing();
    void NoteLife(bool isAlive) { m_hadLife = isAlive; }

    // Asks the player's own peer for all that the player has, and gives it to the copy here.
    static void AskWhatItHas(const PlayerController* player);
    int awaitedAnswers = 0;  // others change nothing
    void SendResponsesVerificationDrop();

    // Both are on their way to the hub.
    static inline bool isStartReturn = false;

    RemotePlayerHandleState remotePlayerHandleState = RemotePlayerHandleState::None;
    // Keeps the local player's state and sends it.
    static void SetRemotePlayerHandleState(RemotePlayerHandleState state);

    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;
    void EachFrame() override;

private:
    bool CheckSendRate();
    void SendStateSyncInfo();
    void SendPlayerInfoSync();
    void SendHeldGun();
    VerificationDropInfo CreateVerficationInfo();

    float SendRate = 0.06f;  // seconds; 0 for never
    float mNextSendTime = 0;
    Ref<PlayerController> player;
    PlayerNetInfo oldPlayerNetInfo;
    PlayerCounters lastSent;
    bool m_hadLife = false;  // when its owner last had a character
    int lastSentGun = -1;
    float lastGunTime = 0;
};
