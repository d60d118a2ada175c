#include "net/GameNetPortal.h"

#include "engine/net/Network.h"
#include "net/ClientNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "net/ServerNetPortal.h"
#include "online/RoomService.h"

CLASS(GameNetPortal, Component);

bool GameNetPortal::IsMultiplayerMode() {
    return s_instance && s_instance->NetProcessMgr && s_instance->NetProcessMgr->IsMultiPlayerMode;
}

bool GameNetPortal::IsNet_2_Player_Game() {
    return IsMultiplayerMode() && RoomService::Instnace()->GetCurrentRoomPlayerCount() > 1;
}

bool GameNetPortal::IsNet_1_Player_Game() {
    return IsMultiplayerMode() && RoomService::Instnace()->GetCurrentRoomPlayerCount() == 1;
}

bool GameNetPortal::IsHostClient() { return Network::IsHost(); }
bool GameNetPortal::IsViceClient() { return Network::IsClient() && !Network::IsServer(); }
bool GameNetPortal::NetWorkManagerIsOK() { return Network::IsClient() || Network::IsServer(); }

void GameNetPortal::WhenCreated() {
    if (s_instance) {
        gameObject()->Destroy();
        return;
    }
    s_instance = this;
    m_ClientPortal = GetComponent<ClientNetPortal>();
    m_ServerPortal = GetComponent<ServerNetPortal>();
    NetResource = GetComponent<::NetResource>();
    gameObject()->KeepAcrossScenes();
    region = "Shanghai";
}

void GameNetPortal::WhenDestroyed() {
    if (s_instance.Identity() == this) s_instance = nullptr;
}

void GameNetPortal::RequestDisconnect() { NotBuiltYet(); }
Routine GameNetPortal::InitTcbServer() { return NotBuiltYet(); }
Routine GameNetPortal::GetConfig(std::function<void()> callback) { return NotBuiltYet(); }
