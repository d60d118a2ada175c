/*
 * Runs a session in which one peer, the host, decides who takes part and which objects exist,
 * while the others keep copies. EachFrame drives it: it reads the transport's events, answers
 * joining clients, runs the calls the host has queued for itself and reports a changed scene. A
 * message starts with a byte for its type, which HandleMessage reads to choose the handler for the
 * server or the client side. Network holds the role and the ids that nearly every step asks for,
 * so they are set before objects or listeners are touched. ChangeHost turns a client into the host
 * without ending the session.
 */
#include "engine/session/NetworkManager.h"

#include "engine/scene/Scene.h"
#include "engine/session/NetworkBehaviour.h"
#include "engine/session/SessionMessages.h"

CLASS(NetworkManager, Component, Transport, NetworkPrefabs, ClientConnectionBufferTimeout);
FRAME_ORDER(NetworkManager, FrameOrder::Clock);
RECORD(JoinMessage, connectionData);
RECORD(WelcomeMessage, clientId, serverClientId);
RECORD(SpawnMessage, objectId, ownerClientId, prefabNumber);
RECORD(DespawnMessage, objectId);
RECORD(CallMessage, objectId, callId);
RECORD(SceneLoadedMessage, scene);

static constexpr std::string_view kNotOwner = "Only the owner can invoke a ServerRpc that requires ownership!";

void NetworkManager::WhenCreated() {
    if (s_instance) {
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
    gameObject()->KeepAcrossScenes();
    // The first template gets 1 and 0 stays free for objects that are none. The number is what a
    // SpawnMessage carries, so the order of the list must be the same on all peers.
    for (size_t i = 0; i < NetworkPrefabs.size(); ++i)
        NetworkPrefabs[i]->GetComponent<NetworkObject>()->PrefabNumber = static_cast<int>(i) + 1;
}

void NetworkManager::WhenDestroyed() {
    // The surplus manager that WhenCreated destroys comes here too and must not end the session of
    // the first.
    if (s_instance.Identity() != this) return;
    Shutdown();
    s_instance = nullptr;
}

// --- Begin and end ---

bool NetworkManager::StartHost() {
    if (m_isListening || !Transport || !Transport->StartServer()) return false;
    const uint64_t self = Network::ServerClientId();
    Network::SetRole(true, true, self);
    m_isListening = true;
    Ref<ConnectionRequest> request = New<ConnectionRequest>();
    request->ClientId = self;
    request->Payload = ConnectionData;
    // The host needs its approval at once: a listener that leaves the answer open counts as a
    // refusal. Shutdown can undo the start only because m_isListening is already set.
    if (!IsApproved(request.Get())) {
        Shutdown();
        return false;
    }
    OnServerStarted();
    // Listeners of OnServerStarted don't find the host among the connected clients yet; those of
    // the next event do.
    m_clientIds = {self};
    OnClientConnectedCallback(self);
    return true;
}

bool NetworkManager::StartClient() {
    if (m_isListening || !Transport || !Transport->StartClient()) return false;
    Network::SetRole(false, true, Network::LocalClientId());
    m_isListening = true;
    // This entry has no real peer or request and only holds the starting time. BeWelcomed removes
    // it, or AnswerRequests gives up when it gets too old.
    m_waiting = {{0, Time::UnscaledTime(), nullptr}};
    return true;
}

void NetworkManager::Shutdown() {
    if (!m_isListening) return;
    const uint64_t self = Network::LocalClientId();
    // A client that never reached the host reports no disconnection.
    const bool wasConnected = Network::IsServer() || m_server != 0;
    if (wasConnected) OnClientDisconnectCallback(self);
    // The map is emptied first, so nothing that happens in the loop can disturb it. Leave sets the
    // object's id to 0, which keeps NetworkObject::WhenDestroyed from despawning it once more.
    for (const auto& [id, object] : std::exchange(m_objects, {})) {
        if (!object) continue;
        Leave(object.Get());
        object->gameObject()->Destroy();
    }
    m_isListening = false;
    Transport->Stop();
    m_clientIds.clear();
    m_peers.clear();
    m_waiting.clear();
    m_ownCalls.clear();
    m_unanswered.clear();
    m_server = 0;
    m_nextClientId = 1;
    m_lastObjectId = 0;
    m_scene.clear();
    Network::SetRole(false, false);
    Network::SetServerClientId(0);
}

// One bad message doesn't keep the others from being read.
template <class Work>
static void ReadSafely(Work read) {
    // Only DataError is caught here; other exceptions pass through.
    try {
        read();
    } catch (const DataError& error) {
        Log::Warning("A message of the session can't be read: {0}", error.text);
    }
}

void NetworkManager::ChangeHost(uint64_t nextClientId) {
    const uint64_t left = Network::ServerClientId(), self = Network::LocalClientId();
    // Role and server id must change before RemoveClient, which hands the lost host's lasting
    // objects to whoever is the server then.
    Network::SetRole(true, true, self);
    Network::SetServerClientId(self);
    m_server = 0;
    m_clientIds = {self};
    m_nextClientId = nextClientId;
    // The map is sorted by id, so its last key is the highest. With objects 3 and 7 the next one
    // spawned gets 8 and can't take the place of a copy.
    if (!m_objects.empty()) m_lastObjectId = m_objects.rbegin()->first;
    RemoveClient(left);
    for (const Unanswered& call : std::exchange(m_unanswered, {})) AnswerInHostsPlace(call.message);
}

// As it would have reached him: from somebody else, who needs no answer any more.
void NetworkManager::AnswerInHostsPlace(std::string_view bytes) {
    MessageReader message(bytes);
    message.Read<uint8_t>();
    // Reads from a copy of the reader, because RunCall has to read the same CallMessage again.
    const Ref<NetworkObject> object = FindObject(MessageReader(message).Read<CallMessage>().objectId);
    if (!object) return;
    // Sender and owner are both kNobody for the moment, so a call that only the owner may make
    // passes the check in RunCall.
    const uint64_t owner = std::exchange(object->OwnerClientId, kNobody);
    ReadSafely([&] { RunCall(kNobody, CallSide::Server, message); });
    object->OwnerClientId = owner;
    // RunCall leaves the caller as it was, and SendCall would go on dropping calls with targets
    // while that is kNobody.
    m_caller = Network::LocalClientId();
}

// His answer to earlier ones would have come before this word of his.
void NetworkManager::NoteHost() {
    constexpr float kLongestWay = 0.3f;  // seconds there and back
    // Calls stand in the order of sending, so looking at the front is enough. With a word of the
    // host at 10.0, a call from 9.6 is forgotten, while one from 9.8 stays and would be answered
    // here if the host left.
    const float now = Time::UnscaledTime();
    while (!m_unanswered.empty() && m_unanswered.front().time < now - kLongestWay) m_unanswered.pop_front();
}

// --- Events ---

void NetworkManager::EachFrame() {
    // Asked anew for each event, since a lost host makes HandleEvent shut the session down.
    while (m_isListening) {
        std::optional<LinkEvent> event = Transport->NextEvent();
        if (!event) break;
        HandleEvent(*event);
    }
    if (!m_isListening) return;
    AnswerRequests();
    RunOwnCalls();
    TellScene();
}

void NetworkManager::HandleEvent(const LinkEvent& event) {
    if (event.kind == LinkEvent::Kind::Message) {
        ReadSafely([&] { HandleMessage(event.peer, event.message); });
    } else if (event.kind == LinkEvent::Kind::Disconnected) {
        HandleLostPeer(event.peer);
    } else if (Network::IsServer()) {
        // Without a request yet: the peer has until the timeout to send its JoinMessage and be
        // approved.
        m_waiting.push_back({event.peer, Time::UnscaledTime(), nullptr});
    } else {
        m_server = event.peer;
        Transport->Send(m_server, SessionMessages::Write(JoinMessage{ConnectionData}).Bytes(), Delivery::Reliable);
    }
}

void NetworkManager::HandleLostPeer(uint32_t peer) {
    if (!Network::IsServer()) {
        // A client is linked to the host alone, so losing a peer ends its session.
        Shutdown();
        return;
    }
    std::erase_if(m_waiting, [&](const Waiting& waiting) { return waiting.peer == peer; });
    auto client = std::find_if(m_peers.begin(), m_peers.end(), [&](const auto& known) { return known.second == peer; });
    // RemoveClient takes the id by value, which it needs, as it erases the very entry the id comes
    // from.
    if (client != m_peers.end()) RemoveClient(client->first);
}

void NetworkManager::HandleMessage(uint32_t peer, std::string_view bytes) {
    MessageReader message(bytes);
    const auto place = message.Read<uint8_t>();
    if (!Network::IsServer()) {
        if (peer != m_server) return;
        NoteHost();
        return HandleClientMessage(place, message);
    }
    // A JoinMessage is the one thing heard from a peer without a client id. Its other messages
    // find no entry in m_peers and are dropped until Welcome has made one.
    if (place == SessionMessages::PlaceOf<JoinMessage>()) return HandleJoin(peer, message);
    for (const auto& [clientId, known] : m_peers)
        if (known == peer) return HandleServerMessage(clientId, place, message);
}

void NetworkManager::HandleServerMessage(uint64_t clientId, uint8_t place, MessageReader& message) {
    if (place == SessionMessages::PlaceOf<CallMessage>())
        RunCall(clientId, CallSide::Server, message);
    else if (place == SessionMessages::PlaceOf<SceneLoadedMessage>())
        OnSceneLoaded(clientId, message.Read<SceneLoadedMessage>().scene);
}

void NetworkManager::HandleClientMessage(uint8_t place, MessageReader& message) {
    if (place == SessionMessages::PlaceOf<WelcomeMessage>())
        BeWelcomed(message);
    else if (place == SessionMessages::PlaceOf<SpawnMessage>())
        SpawnCopy(message);
    else if (place == SessionMessages::PlaceOf<DespawnMessage>())
        DespawnCopy(message);
    else if (place == SessionMessages::PlaceOf<CallMessage>())
        RunCall(Network::ServerClientId(), CallSide::Client, message);
}

// --- Clients ---

bool NetworkManager::IsApproved(ConnectionRequest* request) {
    if (ConnectionApprovalCallback.IsEmpty()) return true;
    ConnectionApprovalCallback(request);
    return request->IsApproved.value_or(false);
}

void NetworkManager::HandleJoin(uint32_t peer, MessageReader& message) {
    for (Waiting& waiting : m_waiting) {
        // A second JoinMessage of the same peer finds the request already made and is ignored.
        if (waiting.peer != peer || waiting.request) continue;
        waiting.request = New<ConnectionRequest>();
        waiting.request->ClientId = m_nextClientId++;
        // If this can't be read, the request stays without approval, and AnswerRequests
        // disconnects the peer when its time is up.
        waiting.request->Payload = message.Read<JoinMessage>().connectionData;
        if (ConnectionApprovalCallback.IsEmpty()) waiting.request->IsApproved = true;
        ConnectionApprovalCallback(waiting.request.Get());
        return;
    }
}

// Also ends the wait of a client that gets no answer.
void NetworkManager::AnswerRequests() {
    std::vector<Waiting> answered;
    std::erase_if(m_waiting, [&](const Waiting& waiting) {
        const bool isLate = Time::UnscaledTime() - waiting.since > ClientConnectionBufferTimeout;
        // Asks whether there is an answer, not which one: a refusal ends the wait as well. An
        // approval that comes in the same frame as the timeout still counts, because the loop
        // below goes by the approval alone.
        if (!isLate && (!waiting.request || !waiting.request->IsApproved)) return false;
        answered.push_back(waiting);
        return true;
    });
    // A client's own entry never gets a request, so it can only be here for being late.
    if (!Network::IsServer()) {
        if (answered.empty()) return;
        Shutdown();
        return OnNoAnswer();
    }
    // The entries have left m_waiting by now, so listeners called from Welcome may cause changes
    // to that list.
    for (const Waiting& waiting : answered) {
        if (waiting.request && waiting.request->IsApproved.value_or(false))
            Welcome(waiting.peer, waiting.request->ClientId);
        else
            Transport->Disconnect(waiting.peer);
    }
}

void NetworkManager::Welcome(uint32_t peer, uint64_t clientId) {
    const WelcomeMessage welcome{clientId, Network::ServerClientId()};
    // Goes out before the objects, so that the client knows its own id when their OnNetworkSpawn
    // asks for the owner.
    Transport->Send(peer, SessionMessages::Write(welcome).Bytes(), Delivery::Reliable);
    for (const auto& [id, object] : m_objects)
        if (object) Transport->Send(peer, SpawnMessageOf(object.Get()).Bytes(), Delivery::Reliable);
    // Entered after the existing objects are sent and before the callback: what a listener spawns
    // there reaches the newcomer through SendToClients, and just once.
    m_peers[clientId] = peer;
    m_clientIds.push_back(clientId);
    OnClientConnectedCallback(clientId);
}

void NetworkManager::BeWelcomed(MessageReader& message) {
    const auto welcome = message.Read<WelcomeMessage>();
    Network::SetRole(false, true, welcome.clientId);
    Network::SetServerClientId(welcome.serverClientId);
    // Ends the timeout, and lets TellScene report this client's scene.
    m_waiting.clear();
    OnClientConnectedCallback(welcome.clientId);
}

void NetworkManager::RemoveClient(uint64_t clientId) {
    // Taken out before the callback, so nothing its listeners send goes to the lost peer.
    m_peers.erase(clientId);
    std::erase(m_clientIds, clientId);
    OnClientDisconnectCallback(clientId);
    // Goes through a copy, because destroying an object leads to Despawn, which erases it from
    // m_objects.
    for (const auto& [id, object] : std::map(m_objects)) {
        if (!object || object->OwnerClientId != clientId) continue;
        if (!object->DontDestroyWithOwner) {
            object->gameObject()->Destroy();
            continue;
        }
        object->OwnerClientId = Network::ServerClientId();
        for (NetworkBehaviour* behaviour : object->gameObject()->GetComponentsInChildren<NetworkBehaviour>(true))
            behaviour->OnOwnerChanged();
    }
}

void NetworkManager::TellScene() {
    // Until it is welcomed, a client has no id under which the host could note its scene.
    if (!Network::IsServer() && !m_waiting.empty()) return;
    const std::string& scene = Scenes::Active()->Name();
    if (scene == m_scene || Scenes::IsLoading()) return;
    // Noted before it is told, so each change is reported once.
    m_scene = scene;
    if (Network::IsServer()) return OnSceneLoaded(Network::LocalClientId(), scene);
    Transport->Send(m_server, SessionMessages::Write(SceneLoadedMessage{scene}).Bytes(), Delivery::Reliable);
}

// --- Objects ---

NetworkObject* NetworkManager::FindObject(uint64_t networkObjectId) const {
    auto found = m_objects.find(networkObjectId);
    return found == m_objects.end() ? nullptr : found->second.Get();
}

void NetworkManager::Spawn(NetworkObject* object, uint64_t ownerClientId) {
    if (!m_isListening || !Network::IsServer() || object->IsSpawned()) return;
    // Counting starts at 1, since 0 means not spawned. The id has to be set before SpawnMessageOf
    // reads it.
    object->NetworkObjectId = ++m_lastObjectId;
    object->OwnerClientId = ownerClientId;
    // Sent before Join, whose OnNetworkSpawn may already make calls that need the copies.
    SendToClients(SpawnMessageOf(object));
    Join(object, object->NetworkObjectId, ownerClientId);
}

void NetworkManager::Despawn(NetworkObject* object) {
    const uint64_t id = object->NetworkObjectId;
    // Nothing to do for an object that isn't in the session, such as one with id 0.
    if (m_objects.erase(id) == 0) return;
    // A client comes here when its copy is destroyed, and tells nobody. On the server the object
    // itself lives on, while the clients destroy their copies.
    if (Network::IsServer()) SendToClients(SessionMessages::Write(DespawnMessage{id}));
    Leave(object);
}

MessageWriter NetworkManager::SpawnMessageOf(const NetworkObject* object) {
    return SessionMessages::Write(SpawnMessage{object->NetworkObjectId, object->OwnerClientId, object->PrefabNumber});
}

void NetworkManager::SpawnCopy(MessageReader& message) {
    const auto [id, owner, prefab] = message.Read<SpawnMessage>();
    // With three templates, 1 to 3 are valid and lead to places 0 to 2. The error skips this
    // message alone, as ReadSafely catches it.
    if (prefab < 1 || prefab > static_cast<int>(NetworkPrefabs.size())) throw DataError{"There is no such template."};
    GameObject* copy = GameObject::Instantiate(NetworkPrefabs[prefab - 1].Get());
    Join(copy->GetComponent<NetworkObject>(), id, owner);
}

void NetworkManager::DespawnCopy(MessageReader& message) {
    // Destroying the copy is enough: NetworkObject::WhenDestroyed calls Despawn, which removes the
    // entry and tells the behaviours.
    if (NetworkObject* object = FindObject(message.Read<DespawnMessage>().objectId)) object->gameObject()->Destroy();
}

void NetworkManager::Join(NetworkObject* object, uint64_t id, uint64_t ownerClientId) {
    object->NetworkObjectId = id;
    object->OwnerClientId = ownerClientId;
    // Id, owner and entry are in place before OnNetworkSpawn, which may use them all.
    m_objects[id] = object;
    for (NetworkBehaviour* behaviour : object->gameObject()->GetComponentsInChildren<NetworkBehaviour>(true))
        behaviour->OnNetworkSpawn();
}

void NetworkManager::Leave(NetworkObject* object) {
    for (NetworkBehaviour* behaviour : object->gameObject()->GetComponentsInChildren<NetworkBehaviour>(true))
        behaviour->OnNetworkDespawn();
    // Cleared last, so that OnNetworkDespawn still sees the id.
    object->NetworkObjectId = 0;
}

void NetworkManager::SendToClients(const MessageWriter& message) {
    for (const auto& [clientId, peer] : m_peers) Transport->Send(peer, message.Bytes(), Delivery::Reliable);
}

// --- Calls ---

void NetworkManager::SendCall(const NetworkBehaviour* target, const RemoteCall& call, std::string_view arguments,
                              const ClientTargets& targets) {
    MessageWriter message = SessionMessages::Write(CallMessage{target->NetworkObjectId(), call.id});
    // The arguments follow the object and call ids as they are; RunCall hands the reader on to the
    // behaviour at exactly this point.
    message.WriteRest(arguments);
    if (call.side == CallSide::Server) {
        // Compares with the owner this peer knows of; RunCall checks again with the server's own
        // record.
        if (call.isOwnerOnly && !target->IsOwner())
            Log::Error("{0}", kNotOwner);
        else if (Network::IsServer())
            m_ownCalls.push_back({call.side, message.Take()});
        else
            AskHost(message.Take(), call.delivery);
        return;
    }
    // While an old request is answered in the lost host's place, calls with targets are dropped,
    // but those to all clients still go out.
    if (!Network::IsServer() || (m_caller == kNobody && targets)) return;
    for (uint64_t client : targets ? *targets : m_clientIds) {
        // The host has no entry in m_peers, so its own share is queued for RunOwnCalls. Ids of
        // clients no longer connected are passed over.
        auto peer = m_peers.find(client);
        if (peer != m_peers.end())
            Transport->Send(peer->second, message.Bytes(), call.delivery);
        else if (client == Network::LocalClientId())
            m_ownCalls.push_back({call.side, message.Bytes()});
    }
}

void NetworkManager::AskHost(std::string message, Delivery delivery) {
    Transport->Send(m_server, message, delivery);
    // Kept for AnswerInHostsPlace in case the host leaves before answering. Unreliable calls may
    // get lost anyway and aren't repeated.
    if (delivery == Delivery::Reliable) m_unanswered.push_back({Time::UnscaledTime(), std::move(message)});
}

void NetworkManager::RunOwnCalls() {
    // Takes the whole queue first: calls queued by these wait for the next frame, so two that
    // cause each other can't hold up this one.
    for (const OwnCall& call : std::exchange(m_ownCalls, {})) {
        MessageReader message(call.message);
        // Skips the type byte, which HandleMessage reads for messages from other peers.
        message.Read<uint8_t>();
        ReadSafely([&] { RunCall(Network::LocalClientId(), call.side, message); });
    }
}

void NetworkManager::RunCall(uint64_t sender, CallSide side, MessageReader& message) {
    const auto [objectId, callId] = message.Read<CallMessage>();
    NetworkObject* object = FindObject(objectId);
    const RemoteCall* call = RemoteCall::Find(callId);
    // A call may arrive after its object has gone. The side must fit too, so a client can't have
    // the server run a call meant for clients.
    if (!object || !call || call->side != side) return;
    if (side == CallSide::Server && call->isOwnerOnly && object->OwnerClientId != sender) {
        Log::Error("{0}", kNotOwner);
        return;
    }
    m_caller = sender;
    // The first behaviour of the fitting class takes the call; further ones on the object aren't
    // reached.
    for (NetworkBehaviour* behaviour : object->gameObject()->GetComponentsInChildren<NetworkBehaviour>(true))
        if (behaviour->GetClass().Is(*call->behaviour)) return behaviour->Run(*call, message);
}
