/*
 * Stands in for the ENet functions that read the clock and that bind, name, close, send and
 * receive on a socket. While a step is on, binding gives a socket a port of the step instead of
 * one of the machine and notes it in s_ports. The later calls look there to choose their way, so a
 * noted socket exchanges its data as letters of Step. A socket without an entry goes to its
 * AnsweringSocket if it has one, else on to ENet.
 */
#include <arpa/inet.h>
#include <dlfcn.h>
#include <enet/enet.h>

#include <cstring>
#include <unordered_map>

#include "engine/net/AnsweringSocket.h"
#include "engine/net/Step.h"

// The library beneath MessageLink asks its own functions for the time and the network. These stand before them, as the
// program's come first for the linker, and so it keeps step like everything else. Without a step the library's are
// called, or those of a socket that answers by itself.
namespace {
std::unordered_map<ENetSocket, uint32_t> s_ports;

// AnsweringSocket takes iovecs, and the casts of ENet's buffers below rest on this equal layout.
static_assert(sizeof(ENetBuffer) == sizeof(iovec) && offsetof(ENetBuffer, dataLength) == offsetof(iovec, iov_len));

template <class Function>
Function* Next(const char* name) {
    // RTLD_NEXT skips the definitions here; a plain lookup by name could find them again and call
    // itself without end.
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}
}  // namespace

extern "C" {
enet_uint32 enet_time_get() {
    static auto* const s_next = Next<decltype(enet_time_get)>("enet_time_get");
    constexpr enet_uint32 kBegin = 1000;  // a time of 0 would mean never
    // At frame 60 a second has passed, which gives 1000 + 1000 = 2000.
    return Step::IsOn() ? kBegin + static_cast<enet_uint32>(Step::Seconds() * 1000) : s_next();
}

int enet_socket_bind(ENetSocket socket, const ENetAddress* address) {
    static auto* const s_next = Next<decltype(enet_socket_bind)>("enet_socket_bind");
    if (!Step::IsOn()) return s_next(socket, address);
    const uint32_t port = address->port != 0 ? address->port : Step::NewPort();
    // Has to come before data can arrive, since letters to a port that isn't open are dropped.
    Step::Open(port);
    s_ports[socket] = port;
    return 0;
}

int enet_socket_get_address(ENetSocket socket, ENetAddress* address) {
    static auto* const s_next = Next<decltype(enet_socket_get_address)>("enet_socket_get_address");
    const auto port = s_ports.find(socket);
    if (port == s_ports.end()) return s_next(socket, address);
    *address = {htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(port->second)};
    return 0;
}

void enet_socket_destroy(ENetSocket socket) {
    static auto* const s_next = Next<decltype(enet_socket_destroy)>("enet_socket_destroy");
    // Taking out the entry matters because the system may give the same number to a later socket,
    // which would then pass for one in step.
    if (const auto port = s_ports.extract(socket)) Step::Close(port.mapped());
    s_next(socket);
}

int enet_socket_send(ENetSocket socket, const ENetAddress* address, const ENetBuffer* buffers, size_t count) {
    static auto* const s_next = Next<decltype(enet_socket_send)>("enet_socket_send");
    const auto port = s_ports.find(socket);
    if (port == s_ports.end()) {
        AnsweringSocket* answering = AnsweringSocket::Of(socket);
        return answering ? answering->Send(*address, reinterpret_cast<const iovec*>(buffers), count)
                         : s_next(socket, address, buffers, count);
    }
    // The host in the address is ignored, as a port alone tells the programs in step apart.
    StepLetter letter{port->second, address->port, {}};
    for (size_t i = 0; i < count; ++i)
        letter.text.append(static_cast<const char*>(buffers[i].data), buffers[i].dataLength);
    const auto size = static_cast<int>(letter.text.size());
    Step::Send(std::move(letter));
    return size;
}

int enet_socket_receive(ENetSocket socket, ENetAddress* address, ENetBuffer* buffers, size_t count) {
    static auto* const s_next = Next<decltype(enet_socket_receive)>("enet_socket_receive");
    const auto port = s_ports.find(socket);
    if (port == s_ports.end()) {
        AnsweringSocket* answering = AnsweringSocket::Of(socket);
        return answering ? answering->Receive(*address, reinterpret_cast<iovec*>(buffers), count)
                         : s_next(socket, address, buffers, count);
    }
    const std::optional<StepLetter> letter = Step::Receive(port->second);
    // To ENet, 0 means that nothing has come and a negative number that the socket has failed.
    if (!letter) return 0;
    *address = {htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(letter->from)};
    // What exceeds the buffer is cut off and lost, as the letter has already left its queue.
    return static_cast<int>(letter->text.copy(static_cast<char*>(buffers->data), buffers->dataLength));
}
}
