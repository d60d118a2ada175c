/*
 * Runs a small HTTP server on a thread of its own, for tests of code that makes requests. The
 * constructor returns once the port listens, so Address can be used at once. Serve reads a request
 * until IsWhole accepts it, sends the fixed answer and closes the connection. The destructor ends
 * the thread.
 */
#pragma once
#include <arpa/inet.h>
#include <unistd.h>

#include <string>
#include <thread>

#include "engine/core/Log.h"

// Answers one request after the other with the same text, and keeps what it was asked.
class LoopbackServer {
public:
    explicit LoopbackServer(std::string answer) : m_answer(std::move(answer)) {
        m_socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(m_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(m_socket, 8);
        // The port was left at 0, for which the system chooses a free one; this reads back which.
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
        m_port = ntohs(address.sin_port);
        m_thread = std::thread([this] { Serve(); });
    }
    ~LoopbackServer() {
        // Wakes the thread from accept, which then fails and ends its loop. The socket is closed
        // only after the join, while nobody uses it.
        shutdown(m_socket, SHUT_RDWR);
        m_thread.join();
        close(m_socket);
    }
    std::string Address() const { return Format("http://127.0.0.1:{0}/release/GetConfig", m_port); }
    const std::string& LastRequest() const { return m_request; }

private:
    static bool IsWhole(const std::string& request) {
        constexpr std::string_view kEndOfHead = "\r\n\r\n", kLength = "Content-Length: ";
        const size_t head = request.find(kEndOfHead), length = request.find(kLength);
        if (head == std::string::npos) return false;
        // Without the length header, find gives npos, which is never below head, and the body
        // counts as empty. With head at 60 and a length of 5, the request is whole at 69 bytes.
        const size_t body = length < head ? std::stoul(request.substr(length + kLength.size())) : 0;
        return request.size() >= head + kEndOfHead.size() + body;
    }
    void Serve() {
        for (int client; (client = accept(m_socket, nullptr, nullptr)) >= 0; close(client)) {
            m_request.clear();
            char piece[4096];
            for (ssize_t size; !IsWhole(m_request) && (size = read(client, piece, sizeof piece)) > 0;)
                m_request.append(piece, size);
            if (write(client, m_answer.data(), m_answer.size()) < 0) return;
        }
    }

    std::string m_answer;
    std::string m_request;
    int m_socket;
    int m_port;
    std::thread m_thread;
};

// Each extra header must end with its own line break, since the blank line before the body follows
// directly.
inline std::string Answer(std::string_view status, std::string_view body, std::string_view headers = "") {
    return Format("HTTP/1.1 {0}\r\nContent-Length: {1}\r\nConnection: close\r\n{2}\r\n{3}", status, body.size(),
                  headers, body);
}
