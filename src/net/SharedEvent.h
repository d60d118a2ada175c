#pragma once
#include "engine/core/Dictionary.h"
#include "engine/session/NetworkBehaviour.h"

// Whom an event reaches: the host, or through it the other peer, the owner of the object, or both peers.
enum class EventPath { ToHost, FromHost, ToOthers, ToOwner, ToAll };

// The numbers of the calls by which an event travels: to the host and from it.
struct EventIds {
    uint32_t server;
    uint32_t client;

    constexpr EventIds(uint32_t serverId, uint32_t clientId) : server(serverId), client(clientId) {}
    // For events that both peers know by a name.
    EventIds(const std::string& name) : server(HashOf(name + "ServerRpc")), client(HashOf(name + "ClientRpc")) {}
    EventIds(const char* name) : EventIds(std::string(name)) {}
};

// Finds the receivers by the client who owns an object.
ClientTargets TargetsOf(EventPath path, uint64_t ownerClientId);

// Something that happens on one peer and is repeated on others, told through an object that all peers have:
//
//     static const SharedEvent<TableNbe, Vector2> s_break("TableNbe.BreakTable", EventPath::ToAll, &Break);
//     s_break.Tell(table, direction);
//
// Whatever belongs to no such object is a WorldEvent or a PlayerEvent.
template <class T, class... Args>
class SharedEvent {
public:
    using Action = std::function<void(T* through, const Args&... arguments)>;

    SharedEvent(EventIds ids, EventPath path, Action action, CallRight right = CallRight::Owner,
                Delivery delivery = Delivery::Reliable)
        : m_path(path), m_action(std::move(action)) {
        auto act = [this](NetworkBehaviour* target, MessageReader& message) {
            std::tuple<Args...> arguments{message.Read<Args>()...};
            std::apply([&](const auto&... values) { m_action(static_cast<T*>(target), values...); }, arguments);
        };
        auto passOn = [this](NetworkBehaviour* target, MessageReader& message) {
            target->Send(m_fromHost, message.Rest(), TargetsOf(m_path, target->OwnerClientId()));
        };
        const std::vector<const FieldType*> types{&FieldTypeOf<Args>...};
        const bool isOwnerOnly = right == CallRight::Owner;
        m_toHost = {ids.server, CallSide::Server, &ClassInfoOf<T>, isOwnerOnly, delivery, passOn, types};
        m_fromHost = {ids.client, CallSide::Client, &ClassInfoOf<T>, false, delivery, act, types};
        if (path == EventPath::ToHost) m_toHost.run = act;
        if (path != EventPath::FromHost) RemoteCall::Register(&m_toHost);
        if (path != EventPath::ToHost) RemoteCall::Register(&m_fromHost);
    }
    SharedEvent(const SharedEvent&) = delete;

    // Without an object, nobody hears of it.
    void Tell(T* through, const Args&... arguments) const {
        if (!through) return;
        MessageWriter message;
        (message.Write(arguments), ...);
        through->Send(m_path == EventPath::FromHost ? m_fromHost : m_toHost, message.Bytes());
    }
    // The host's word to certain clients.
    void TellOnly(T* through, const ClientTargets& targets, const Args&... arguments) const {
        if (!through) return;
        MessageWriter message;
        (message.Write(arguments), ...);
        through->Send(m_fromHost, message.Bytes(), targets);
    }

private:
    EventPath m_path;
    Action m_action;
    RemoteCall m_toHost, m_fromHost;
};
