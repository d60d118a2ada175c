#pragma once
#include "engine/net/Message.h"

struct JoinMessage {
    std::string connectionData;
};
struct WelcomeMessage {
    uint64_t clientId = 0, serverClientId = 0;
};
struct SpawnMessage {
    uint64_t objectId = 0, ownerClientId = 0;
    int prefabNumber = 0;
};
struct DespawnMessage {
    uint64_t objectId = 0;
};
// Its arguments follow.
struct CallMessage {
    uint64_t objectId = 0;
    uint32_t callId = 0;
};
struct SceneLoadedMessage {
    std::string scene;
};

// What the peers of a session tell each other. A message begins with its place in the list.
template <class... Each>
struct MessageList {
    template <class T>
    static constexpr uint8_t PlaceOf() {
        uint8_t place = 0;
        (void)((std::is_same_v<T, Each> || (++place, false)) || ...);
        return place;
    }
    template <class T>
    static MessageWriter Write(const T& message) {
        return std::move(MessageWriter().Write(PlaceOf<T>()).Write(message));
    }
    static std::vector<const FieldType*> Types() { return {&FieldTypeOf<Each>...}; }
};
using SessionMessages =
    MessageList<JoinMessage, WelcomeMessage, SpawnMessage, DespawnMessage, CallMessage, SceneLoadedMessage>;
