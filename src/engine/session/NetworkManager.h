#pragma once
#include <deque>

#include "engine/net/Message.h"
#include "engine/session/NetworkObject.h"
#include "engine/session/NetworkTransport.h"
#include "engine/session/RemoteCall.h"

// A client that wants to join. Whoever hears of it answers, at once or later.
class ConnectionRequest : public Object {
public:
    uint64_t ClientId = 0;
    std::string Payload;  // what the client says of itself
    std::optional<bool> IsApproved;
};

// The network session of this program: who takes part, and the objects that all peers have.
class NetworkManager : public Component {
public:
    // Null when there is none.
    static NetworkManager* Singleton() { return s_instance; }

    Ref<NetworkTransport> Transport;
    // What may be spawned; the same list on all peers.
    std::vector<Ref<GameObject>> NetworkPrefabs;
    // What a joining client says of itself.
    std::string ConnectionData;
    // Seconds for the way from the connection to the approval.
    float ClientConnectionBufferTimeout = 10;

    // Without a listener everybody may join.
    Event<void(ConnectionRequest* request)> ConnectionApprovalCallback;
    Event<void()> OnServerStarted;
    // On the server for every client, its own included; on a client only for itself.
    Event<void(uint64_t clientId)> OnClientConnectedCallback;
    Event<void(uint64_t clientId)> OnClientDisconnectCallback;
    // On a client that has waited in vain for the host to let it in; the session has ended then.
    Event<void()> OnNoAnswer;
    // On the server: a client has entered another scene.
    Event<void(uint64_t clientId, const std::string& sceneName)> OnSceneLoaded;

    // False when the transport can't start or the host refuses itself.
    bool StartHost();
    bool StartClient();
    void Shutdown();
    bool IsListening() const { return m_isListening; }
    // This client goes on as the host after the first one has left; the next client gets the id. What it has asked of
    // the other one in vain it answers itself.
    void ChangeHost(uint64_t nextClientId);
    // In the order in which they came; only the server knows them.
    const std::vector<uint64_t>& ConnectedClientIds() const { return m_clientIds; }

    // Null when there is none with the id.
    NetworkObject* FindObject(uint64_t networkObjectId) const;
    void Spawn(NetworkObject* object, uint64_t ownerClientId);
    void Despawn(NetworkObject* object);
    void SendCall(const NetworkBehaviour* target, const RemoteCall& call, std::string_view arguments,
                  const ClientTargets& targets);
    // Who asked for the call that is being carried out; nobody any more if he asked a host who has left.
    static constexpr uint64_t kNobody = UINT64_MAX;
    uint64_t Caller() const { return m_caller; }

    void WhenCreated() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    struct Waiting {
        uint32_t peer;
        float since;
        Ref<ConnectionRequest> request;  // null until the client has said who it is
    };

    void HandleEvent(const LinkEvent& event);
    void HandleMessage(uint32_t peer, std::string_view bytes);
    void HandleServerMessage(uint64_t clientId, uint8_t place, MessageReader& message);
    void HandleClientMessage(uint8_t place, MessageReader& message);
    void HandleLostPeer(uint32_t peer);

    bool IsApproved(ConnectionRequest* request);
    void HandleJoin(uint32_t peer, MessageReader& message);
    void AnswerRequests();
    void Welcome(uint32_t peer, uint64_t clientId);
    void BeWelcomed(MessageReader& message);
    void RemoveClient(uint64_t clientId);
    void TellScene();

    static MessageWriter SpawnMessageOf(const NetworkObject* object);
    void SpawnCopy(MessageReader& message);
    void DespawnCopy(MessageReader& message);
    void Join(NetworkObject* object, uint64_t id, uint64_t ownerClientId);
    void Leave(NetworkObject* object);
    void RunCall(uint64_t sender, CallSide side, MessageReader& message);
    void SendToClients(const MessageWriter& message);
    void AskHost(std::string message, Delivery delivery);
    void NoteHost();
    void AnswerInHostsPlace(std::string_view bytes);
    void RunOwnCalls();

    static inline Ref<NetworkManager> s_instance;

    bool m_isListening = false;
    std::vector<uint64_t> m_clientIds;
    std::map<uint64_t, uint32_t> m_peers;  // of the other clients
    uint32_t m_server = 0;                 // the peer that hosts, for a client
    std::vector<Waiting> m_waiting;
    uint64_t m_nextClientId = 1;
    std::string m_scene;

    std::map<uint64_t, Ref<NetworkObject>> m_objects;
    uint64_t m_lastObjectId = 0;
    // What the host says to itself.
    struct OwnCall {
        CallSide side;
        std::string message;
    };
    std::vector<OwnCall> m_ownCalls;
    // What this client has told the host since that one was heard last.
    struct Unanswered {
        float time;
        std::string message;
    };
    std::deque<Unanswered> m_unanswered;
    uint64_t m_caller = 0;
};
