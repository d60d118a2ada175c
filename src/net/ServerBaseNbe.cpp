/*
 * Keeps the teleporters, the seed of the run and the characters in use on the host, and passes
 * them to the peers through shared events. A change to the teleporters only sets a mark; the whole
 * list goes out late in the frame. Seed and characters work by question and answer: the asking
 * event runs on the host, whose handler tells a second event to chosen clients. That is why each
 * answering event stands above the one that asks.
 */
#include "net/ServerBaseNbe.h"

#include "core/OrvikRandom.h"
#include "engine/session/NetworkManager.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/SharedEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(ServerBaseNbe, NetworkBehaviour);
RECORD(NetRoomData, netID, pos);

void ServerBaseNbe::OnNetworkSpawn() {
    s_instance = this;
    gameObject()->KeepAcrossScenes();
}

void ServerBaseNbe::WhenDisabled() {
    // A copy that goes away after another has spawned must not clear the newer one's entry.
    if (s_instance == this) s_instance = nullptr;
}

// --- Teleporters ---

static const SharedEvent<ServerBaseNbe, std::vector<NetRoomData>> s_teleporters(
    "ServerBaseNbe.CustomNetworkVariable", EventPath::FromHost,
    [](ServerBaseNbe* server, const std::vector<NetRoomData>& list) {
        // The list is replaced as a whole, so an empty one clears the client's too. The host skips
        // this, since its own list is the source.
        if (!Network::IsServer()) server->CustomNetworkVariable.List = list;
    });

void ServerBaseNbe::AddCustomValue(const std::string& roomNetID, Vector3 vector) {
    CustomNetworkVariable.List.push_back({roomNetID, vector});
    CustomNetworkVariable.isDirty = true;
}

void ServerBaseNbe::ClearCustomValue() {
    CustomNetworkVariable.List.clear();
    CustomNetworkVariable.isDirty = true;
}

// All changes of a frame travel at once, and before anything that is told of them later.
void ServerBaseNbe::EachFrameLate() {
    // The exchange reads and clears the mark in one step, so three teleporters added in one frame
    // make one message. The host check comes first, which leaves the mark of a client untouched.
    if (Network::IsServer() && std::exchange(CustomNetworkVariable.isDirty, false))
        s_teleporters.Tell(this, CustomNetworkVariable.List);
}

// --- The seed of the run ---

static const SharedEvent<ServerBaseNbe, int> s_runSeed({0, 4046974833}, EventPath::FromHost,
                                                       [](ServerBaseNbe*, int seed) {
                                                           Log::Message("[同步随机种子]副机收到 随机种子");
                                                           GameManager::Instance()->SetCurrentRunSeed(seed);
                                                       });
static const SharedEvent<ServerBaseNbe> s_askRunSeed({1182094374, 0}, EventPath::ToHost, [](ServerBaseNbe* server) {
    Log::Message("[同步随机种子]主机发送 随机种子");
    GameManager* game = GameManager::Instance();
    // Zero stands for a seed not drawn yet. The range begins at 1, so a drawn seed isn't taken for
    // a missing one, and later questions get the same number again.
    if (game->CurrentRunSeed() == 0) {
        OrvikRandom::InitializeRandom();
        game->SetCurrentRunSeed(OrvikRandom::GenerationRandomRange(1, 1000000000));
    }
    s_runSeed.TellOnly(server, TargetsOf(EventPath::ToOthers, server->OwnerClientId()), game->CurrentRunSeed());
});

// --- Characters ---

static const SharedEvent<ServerBaseNbe, std::string, bool> s_mayUseCharacter(
    {0, 556302525}, EventPath::FromHost, [](ServerBaseNbe* server, const std::string& prefab, bool canUse) {
        if (EventComponent* events = EventComponent::Instance())
            events->Fire(server, New<TryToUseCharacterNpcResponseEvent>(prefab, canUse));
    });
static const SharedEvent<ServerBaseNbe, std::string, std::string, uint64_t> s_tryToUseCharacter(
    {1543323202, 0}, EventPath::ToHost,
    [](ServerBaseNbe* server, const std::string&, const std::string& wanted, uint64_t clientId) {
        // Anybody may call this, so the number in the message must match the client who really
        // sent it. Otherwise nothing changes and no answer goes out.
        if (clientId != NetworkManager::Singleton()->Caller()) return;
        s_mayUseCharacter.TellOnly(server, TargetsOf(EventPath::ToOwner, clientId), wanted,
                                   server->TakeCharacter(clientId, wanted));
    },
    CallRight::Anybody);
static const SharedEvent<ServerBaseNbe> s_refreshCharacters({3357312165, 0}, EventPath::ToHost,
                                                            &ServerBaseNbe::RefreshCharacters, CallRight::Anybody);
// The client is taken from the call itself and not from an argument, so a peer gives up only its
// own character.
static const SharedEvent<ServerBaseNbe> s_freeCharacter(
    "ServerBaseNbe.FreeCharacter", EventPath::ToHost,
    [](ServerBaseNbe* server) { server->FreeCharacter(NetworkManager::Singleton()->Caller()); }, CallRight::Anybody);

void ServerBaseNbe::TryToUseCharacterServerRpc(const std::string& currentCharacterPrefab,
                                               const std::string& newCharacterPrefabPath, uint64_t clientId) {
    s_tryToUseCharacter.Tell(this, currentCharacterPrefab, newCharacterPrefabPath, clientId);
}
void ServerBaseNbe::RefreshCurrentUsingCharacterPrefabsServerRpc() { s_refreshCharacters.Tell(this); }
void ServerBaseNbe::TellFreeCharacter() { s_freeCharacter.Tell(this); }

bool ServerBaseNbe::TakeCharacter(uint64_t clientId, const std::string& wanted) {
    // All others are checked before anything is written, so a refusal leaves the table as it was.
    // If client 0 has A and client 1 has B, client 1 is refused A and keeps B; when it is granted
    // C, its entry is overwritten and B becomes free. Asking again for one's own succeeds.
    for (const auto& [other, its] : m_characters)
        if (other != clientId && its == wanted) return false;
    m_characters[clientId] = wanted;
    return true;
}

// Whoever has chosen, but doesn't play yet, keeps his choice.
void ServerBaseNbe::RefreshCharacters() {
    if (!GameManager::HasInstance()) return;
    const std::vector<uint64_t>& clients = NetworkManager::Singleton()->ConnectedClientIds();
    // Entries are only added or overwritten here. A player whose client is no longer connected is
    // passed over, as his character would otherwise be taken again after FreeCharacter had
    // released it.
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers())
        if (player && !player->CharacterPrefabPath.empty() && std::ranges::count(clients, player->ClientId) > 0)
            m_characters[player->ClientId] = player->CharacterPrefabPath;
}
