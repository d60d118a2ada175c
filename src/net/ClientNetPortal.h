#pragma once
#include "engine/Core.h"

class GameNetPortal;

// How an attempt to connect, or a session, ended.
ENUM(ConnectStatus, Undefined = 0, Success = 1, ServerFull = 2, LoggedInAgain = 3, UserRequestedDisconnect = 4,
     GenericDisconnect = 5, IncompatibleBuildType = 6, HostEndedSession = 7, PasswordErr = 8, ServerLobbyFull = 9,
     DungeonRefuseNewPlayer = 10);

// What a joining client says of itself.
struct ConnectionPayload {
    std::string playerId;
    int clientScene = -1;
};

// The joining side of a connection.
class ClientNetPortal : public Component {
public:
    static constexpr float k_TimeoutDuration = 15;

    // Null before the portal was made.
    static ClientNetPortal* Instance() { return s_instance; }

    // The character that this player had when the connection broke; selected again when the network is ready.
    std::string CachePlayerPrefab;
    bool needReconnectFlag = false;
    void SetReconnectFlag(bool value) { needReconnectFlag = value; }
    Event<void()> NetworkTimedOut;

    void StartClient() { ConnectClient(); }
    void ConnectClient();
    void OnConnectFinished(ConnectStatus status, const std::string& templateName);
    void OnDisconnectReasonReceived(ConnectStatus status);
    void OnNetworkReady();
    void OnUserDisconnectRequest();
    // Ends the attempt to come back to a room.
    void AbortReconnect();

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void LeaveDeadHost();

    static inline Ref<ClientNetPortal> s_instance;

    Ref<GameNetPortal> m_Portal;
    Ref<RunningRoutine> m_reconnectCheck;
};
