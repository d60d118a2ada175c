#pragma once
#include "engine/Core.h"

// The joining side of a connection.
class ClientNetPortal : public Component {
public:
    // Null before the portal was made.
    static ClientNetPortal* Instance() { return s_instance; }

    // The character that this player had when the connection broke; selected again when the network is ready.
    std::string CachePlayerPrefab;
    bool needReconnectFlag = false;

    void StartClient();
    void AbortReconnect();

    void WhenCreated() override { s_instance = this; }

private:
    static inline Ref<ClientNetPortal> s_instance;
};
