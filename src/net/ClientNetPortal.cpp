/*
 * Runs the joining side of a connection: it names the player to the host, starts the client and
 * reacts when the host stops answering. GameNetPortal passes on the results, the readiness of the
 * network and the wish to leave. The cached character prefab stays here until GameNetPortal hands
 * it to the processes of the new session.
 */
#include "net/ClientNetPortal.h"

#include "engine/core/JsonRecords.h"
#include "engine/scene/Routines.h"
#include "engine/session/NetworkManager.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "run/GameManager.h"

CLASS(ClientNetPortal, Component);
RECORD(ConnectionPayload, playerId, clientScene);

void ClientNetPortal::WhenCreated() {
    if (s_instance) {
        Log::Error(" client net portal instance is not null");
        // The first portal stays in place; the second one returns before it could overwrite it.
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
}

void ClientNetPortal::WhenStarted() { m_Portal = GetComponent<GameNetPortal>(); }

void ClientNetPortal::WhenDestroyed() {
    // A duplicate destroyed by WhenCreated also ends up here and must not clear the pointer to the
    // first portal.
    if (s_instance.Identity() == this) s_instance = nullptr;
}

void ClientNetPortal::ConnectClient() {
    NetworkManager* manager = NetworkManager::Singleton();
    // Only the player's id is filled in; clientScene goes out as -1.
    manager->ConnectionData = WriteJson(ConnectionPayload{PlayerService::SelfPlayerObjectId()});
    manager->ClientConnectionBufferTimeout = k_TimeoutDuration;
    // Taken off before it is added, so that a second attempt to connect does not make
    // LeaveDeadHost run twice.
    manager->OnNoAnswer.Remove<&ClientNetPortal::LeaveDeadHost>(this);
    manager->OnNoAnswer.Add<&ClientNetPortal::LeaveDeadHost>(this);
    Log::Message("starClientRes: {0}", manager->StartClient() ? "True" : "False");
}

// The relay keeps the room of a host whose program has ended until it has missed him for a while.
void ClientNetPortal::LeaveDeadHost() {
    if (GameManager::HasInstance()) RelayService::Instnace()->AskWhetherToGoOn();
}

void ClientNetPortal::OnConnectFinished(ConnectStatus status, const std::string& templateName) {
    Log::Message("OnConnectFinished Got status: {0}  prefab:{1}", ToText(status), templateName);
    CachePlayerPrefab = templateName;
}

void ClientNetPortal::OnDisconnectReasonReceived(ConnectStatus status) {
    Log::Message("OnDisconnectReasonReceived Got status: {0}", ToText(status));
}

void ClientNetPortal::OnNetworkReady() {
    if (!Network::IsClient()) SetEnabled(false);
}

void ClientNetPortal::OnUserDisconnectRequest() {
    // A host is a client as well, but ServerNetPortal handles its leaving.
    if (Network::IsClient() && !Network::IsServer()) NetworkManager::Singleton()->Shutdown();
}

void ClientNetPortal::AbortReconnect() {
    if (m_reconnectCheck) StopRoutine(m_reconnectCheck.Get());
    m_reconnectCheck = nullptr;
}
