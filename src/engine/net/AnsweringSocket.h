#pragma once
#include <cstddef>
#include <cstdint>
#include <unordered_map>

struct _ENetAddress;
struct iovec;

// Who asks one of a machine's addresses takes answers from no other. The system would choose the first one, so this
// sends in its place, for a socket that the library beneath MessageLink has opened.
class AnsweringSocket {
public:
    explicit AnsweringSocket(int socket);
    ~AnsweringSocket();
    AnsweringSocket(const AnsweringSocket&) = delete;

    // Null for sockets that have none.
    static AnsweringSocket* Of(int socket);

    // How many bytes; 0 for none at the moment. The library's own also tell it of faults, and take an empty datagram
    // for none: with each of these it would leave all others waiting, and strangers can send thousands.
    int Send(const _ENetAddress& to, const iovec* pieces, size_t count);
    int Receive(_ENetAddress& from, iovec* pieces, size_t count);

private:
    void Remember(uint64_t asker, uint32_t asked);
    uint32_t AskedBy(uint64_t asker) const;

    static inline std::unordered_map<int, AnsweringSocket*> s_all;

    int m_socket;
    // By whom each of them was asked. Who speaks goes into the new one, and the old one is forgotten now and then.
    std::unordered_map<uint64_t, uint32_t> m_asked, m_askedBefore;
    double m_begun = 0;
};
