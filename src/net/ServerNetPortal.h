#pragma once
#include "engine/Core.h"
#include "engine/net/Network.h"

// The host's side of the connections: lets clients in and remembers who they are.
class ServerNetPortal : public Component {
public:
    // Null before the portal was made.
    static ServerNetPortal* Instance() { return s_instance; }

    // All connected clients but one, and that one alone; everybody for an unknown one.
    ClientTargets GetOtherCrp(uint64_t clientId) const;
    ClientTargets GetSelfCrp(uint64_t clientId) const;

    void WhenCreated() override { s_instance = this; }

private:
    static inline Ref<ServerNetPortal> s_instance;
};
