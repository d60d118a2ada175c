#pragma once
#include "engine/core/Dictionary.h"
#include "engine/session/NetworkBehaviour.h"

class MidGameDataNbe;
class PlayerStateNbe;

// A client's hub in a session: both peers hold one for each client. Every WorldEvent is told through the own one.
class ClientBaseNbe : public NetworkBehaviour {
public:
    // This peer's own; null outside a session.
    static inline Ref<ClientBaseNbe> OwnerInstance;
    // That, while the game is played in a session.
    static ClientBaseNbe* Own();
    static ClientBaseNbe* GetClientBaseNbe(uint64_t clientId);
    // When the own hub is ready.
    static inline Event<void()> onNetworkSpawned;

    Ref<::PlayerStateNbe> PlayerStateNbe;  // of the same client
    Ref<::MidGameDataNbe> MidGameDataNbe;
    // To the hub of the client that owns it.
    static void LinkPlayerNgo2(::PlayerStateNbe* player);

    // The host's answer to the one who has joined: all that there is.
    void AnswerNetDataRequest();
    // Has the host tell this client what it has on the floor that is loaded now.
    static void RequestFloorSync();
    void AnswerFloorRequest();
    // The host answers: who else has something there tells that client, too.
    static inline Event<void(uint64_t clientId)> OnFloorAnswered;

    void OnNetworkSpawn() override;
    void WhenDisabled() override;

private:
    static void RefreshAllClientNbeDict();

    static inline Dictionary<uint64_t, Ref<ClientBaseNbe>> AllClientBaseNbes;
};
