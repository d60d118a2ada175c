#pragma once
#include <tuple>

#include "engine/net/Message.h"
#include "engine/net/MessageLink.h"
#include "engine/net/Network.h"

class NetworkBehaviour;

enum class CallSide : uint8_t { None, Server, Client };

// A call that goes from one peer to the same object on others. Both peers know it by its number.
struct RemoteCall {
    uint32_t id = 0;
    CallSide side = CallSide::None;        // where it is carried out
    const ClassInfo* behaviour = nullptr;  // whose call it is
    bool isOwnerOnly = false;              // nobody but the object's owner may ask the server for it
    Delivery delivery = Delivery::Reliable;
    std::function<void(NetworkBehaviour* target, MessageReader& arguments)> run;

    // Makes the call known to this program.
    static void Register(RemoteCall* call);
    static const RemoteCall* Find(uint32_t id);
};

template <auto Method>
inline RemoteCall RemoteCallOf;

// Who may ask the server for a call.
enum class CallRight { Owner, Anybody };

namespace RemoteCalls {

// Targets aren't part of the message.
template <class T>
void WriteArgument(MessageWriter& message, ClientTargets& targets, const T& value) {
    if constexpr (std::is_same_v<T, ClientTargets>)
        targets = value;
    else
        message.Write(value);
}
template <class T>
T ReadArgument(MessageReader& message) {
    if constexpr (std::is_same_v<T, ClientTargets>)
        return {};
    else
        return message.Read<T>();
}

template <class T, class... Args>
auto RunnerOf(void (T::*method)(Args...)) {
    return [method](NetworkBehaviour* target, MessageReader& message) {
        std::tuple<std::decay_t<Args>...> arguments{ReadArgument<std::decay_t<Args>>(message)...};
        std::apply([&](auto&... values) { (static_cast<T*>(target)->*method)(values...); }, arguments);
    };
}
template <class T, class... Args>
const ClassInfo* BehaviourOf(void (T::*)(Args...)) {
    return &ClassInfoOf<T>;
}

template <auto Method>
int Register(std::string_view name, uint32_t id, CallRight right = CallRight::Owner,
             Delivery delivery = Delivery::Reliable) {
    RemoteCall& call = RemoteCallOf<Method>;
    call = {id,
            name.ends_with("ServerRpc") ? CallSide::Server : CallSide::Client,
            BehaviourOf(Method),
            right == CallRight::Owner,
            delivery,
            RunnerOf(Method)};
    RemoteCall::Register(&call);
    return 0;
}

}  // namespace RemoteCalls

// Beside the CLASS line of a NetworkBehaviour. Methods that end in ServerRpc are carried out by the server, those that
// end in ClientRpc by the clients that it chooses:
//
//     REMOTE_CALL(ServerBaseNbe, OnCreatedPlayerServerRpc, 2906371411, CallRight::Anybody);
//
//     void ServerBaseNbe::OnCreatedPlayerServerRpc(uint64_t clientId) {
//         if (!Arrives<&ServerBaseNbe::OnCreatedPlayerServerRpc>(clientId)) return;
//         ...
#define REMOTE_CALL(Type, Method, ...) \
    static const int JOIN(s_remoteCall, __LINE__) = RemoteCalls::Register<&Type::Method>(#Method, __VA_ARGS__)
