/*
 * Sends and receives datagrams over IPv4 through a socket that belongs to one object at a time.
 * Open replaces the socket once the new one is bound, and Receive waits for a datagram and keeps
 * its sender's address in m_sender until the next one.
 */
#include "engine/net/UdpSocket.h"

#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

namespace {
std::optional<sockaddr_in> AddressOf(std::string_view address, int port) {
    sockaddr_in result{};
    result.sin_family = AF_INET;
    result.sin_port = htons(static_cast<uint16_t>(port));
    if (inet_pton(AF_INET, std::string(address).c_str(), &result.sin_addr) != 1) return {};
    return result;
}
}  // namespace

UdpSocket::~UdpSocket() {
    if (IsOpen()) close(m_socket);
}

UdpSocket::UdpSocket(UdpSocket&& other) noexcept : m_socket(std::exchange(other.m_socket, -1)) {}

UdpSocket& UdpSocket::operator=(UdpSocket&& other) noexcept {
    // The other object gets the former socket and closes it at its end.
    std::swap(m_socket, other.m_socket);
    return *this;
}

bool UdpSocket::Open(int port, Sharing sharing) {
    // When a step fails, this one closes itself and the former socket stays in use.
    UdpSocket opened;
    opened.m_socket = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const int isOn = 1, isShared = sharing == Sharing::All;
    setsockopt(opened.m_socket, SOL_SOCKET, SO_BROADCAST, &isOn, sizeof isOn);
    // Has to be set before bind, which decides by it whether the port may be shared.
    setsockopt(opened.m_socket, SOL_SOCKET, SO_REUSEADDR, &isShared, sizeof isShared);
    sockaddr_in address = *AddressOf("0.0.0.0", port);
    if (!opened.IsOpen() || bind(opened.m_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0)
        return false;
    *this = std::move(opened);
    return true;
}

int UdpSocket::Port() const {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    // For a socket opened with port 0, this tells which one the system has chosen.
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

bool UdpSocket::Send(std::string_view address, int port, std::string_view data) {
    std::optional<sockaddr_in> to = AddressOf(address, port);
    if (!to) return false;
    ssize_t sent = sendto(m_socket, data.data(), data.size(), 0, reinterpret_cast<sockaddr*>(&*to), sizeof *to);
    return sent == static_cast<ssize_t>(data.size());
}

std::optional<std::string> UdpSocket::Receive(float seconds) {
    pollfd waiting{m_socket, POLLIN, 0};
    // 0.25 seconds become 250 ms. Less than one millisecond becomes 0, which looks without
    // waiting.
    if (poll(&waiting, 1, static_cast<int>(seconds * 1000)) <= 0) return {};
    // More than a UDP datagram can hold, so none is cut.
    std::string data(65536, '\0');
    sockaddr_in from{};
    socklen_t fromSize = sizeof from;
    ssize_t size =
        recvfrom(m_socket, data.data(), data.size(), MSG_DONTWAIT, reinterpret_cast<sockaddr*>(&from), &fromSize);
    // A size of 0 is a datagram without content and is returned as an empty string.
    if (size < 0) return {};
    char sender[INET_ADDRSTRLEN];
    m_sender = inet_ntop(AF_INET, &from.sin_addr, sender, sizeof sender);
    data.resize(size);
    return data;
}
