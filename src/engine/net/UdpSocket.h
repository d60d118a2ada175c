#pragma once
#include <optional>
#include <string>
#include <string_view>

// Sends and receives datagrams. One thread may receive while another one sends.
class UdpSocket {
public:
    UdpSocket() = default;
    ~UdpSocket();
    UdpSocket(UdpSocket&& other) noexcept;
    UdpSocket& operator=(UdpSocket&& other) noexcept;

    // Whether other programs may have the same port, to hear what is sent to everybody.
    enum class Sharing { None, All };
    // Takes the local port; 0 for any free one. False when it is taken.
    bool Open(int port, Sharing sharing = Sharing::None);
    bool IsOpen() const { return m_socket >= 0; }
    int Port() const;

    // To an IP address such as "127.0.0.1". False when it couldn't be sent; whether it arrives is never known.
    bool Send(std::string_view address, int port, std::string_view data);
    // The next datagram, waited for at most so many seconds.
    std::optional<std::string> Receive(float seconds = 0);
    // The address from which it came.
    const std::string& Sender() const { return m_sender; }

private:
    int m_socket = -1;
    std::string m_sender;
};
