#pragma once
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
    std::vector<const FieldType*> arguments;  // what it reads

    // Makes the call known to this program.
    static void Register(RemoteCall* call);
    static const RemoteCall* Find(uint32_t id);
    // By their numbers.
    static std::vector<const RemoteCall*> All();
};

// Who may ask the server for a call.
enum class CallRight { Owner, Anybody };
