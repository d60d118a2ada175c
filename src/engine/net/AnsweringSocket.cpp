/*
 * Answers each peer from the very address of this machine that it last wrote to. Receive reads
 * that address from the note the system adds to a datagram, and Remember keeps it by the peer's
 * address and port. Send looks it up with AskedBy and puts it into a note of its own. Of finds the
 * object by its socket number, from construction until destruction, so it must go before the
 * number is used for another socket.
 */
#include "engine/net/AnsweringSocket.h"

#include <arpa/inet.h>
#include <enet/enet.h>
#include <netinet/in.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/net/Budget.h"

namespace {
// A message of the system with what it says, or is told, of one datagram's addresses.
struct Envelope {
    sockaddr_in peer{};
    // CMSG_SPACE counts the note's head and padding, too. The header points into this object,
    // which is why it can't be copied.
    alignas(cmsghdr) char note[CMSG_SPACE(sizeof(in_pktinfo))]{};
    msghdr header{.msg_name = &peer,
                  .msg_namelen = sizeof peer,
                  .msg_iov = nullptr,
                  .msg_iovlen = 0,
                  .msg_control = note,
                  .msg_controllen = sizeof note,
                  .msg_flags = 0};

    Envelope(const iovec* pieces, size_t count) {
        // msghdr wants changeable pieces, but the list of them is only read.
        header.msg_iov = const_cast<iovec*>(pieces);
        header.msg_iovlen = count;
    }
    Envelope(const Envelope&) = delete;
};
}  // namespace

// The address fills the bits above the port's 16, so no two peers share a number.
static uint64_t NumberOf(const ENetAddress& address) { return uint64_t{address.host} << 16 | address.port; }

AnsweringSocket::AnsweringSocket(int socket) : m_socket(socket) {
    const int isOn = 1;
    // Without this the system adds no note, and Receive would learn no address.
    setsockopt(socket, IPPROTO_IP, IP_PKTINFO, &isOn, sizeof isOn);
    s_all[socket] = this;
}

AnsweringSocket::~AnsweringSocket() { s_all.erase(m_socket); }

AnsweringSocket* AnsweringSocket::Of(int socket) {
    const auto found = s_all.find(socket);
    return found == s_all.end() ? nullptr : found->second;
}

int AnsweringSocket::Send(const ENetAddress& to, const iovec* pieces, size_t count) {
    Envelope envelope(pieces, count);
    envelope.peer.sin_family = AF_INET;
    // ENet keeps hosts in network order but ports in the machine's own, so only the port is
    // turned.
    envelope.peer.sin_addr.s_addr = to.host;
    envelope.peer.sin_port = htons(to.port);
    cmsghdr* note = CMSG_FIRSTHDR(&envelope.header);
    note->cmsg_level = IPPROTO_IP;
    note->cmsg_type = IP_PKTINFO;
    note->cmsg_len = CMSG_LEN(sizeof(in_pktinfo));
    in_pktinfo from{};
    // In a note that is sent, this field chooses the source address.
    from.ipi_spec_dst.s_addr = AskedBy(NumberOf(to));
    std::memcpy(CMSG_DATA(note), &from, sizeof from);
    const ssize_t size = sendmsg(m_socket, &envelope.header, MSG_NOSIGNAL);
    return std::max(0, static_cast<int>(size));
}

int AnsweringSocket::Receive(ENetAddress& from, iovec* pieces, size_t count) {
    Envelope envelope(pieces, count);
    const ssize_t size = recvmsg(m_socket, &envelope.header, MSG_NOSIGNAL);
    if (size < 0) return 0;
    from = {envelope.peer.sin_addr.s_addr, ntohs(envelope.peer.sin_port)};
    if (const cmsghdr* note = CMSG_FIRSTHDR(&envelope.header)) {
        in_pktinfo to{};
        // Copied, as the data in a note needn't be aligned for the struct.
        std::memcpy(&to, CMSG_DATA(note), sizeof to);
        Remember(NumberOf(from), to.ipi_spec_dst.s_addr);
    }
    return std::max(1, static_cast<int>(size));  // a single byte says as little as an empty one
}

// Players speak several times a second. Of strangers there may be any number.
void AnsweringSocket::Remember(uint64_t asker, uint32_t asked) {
    constexpr double kSeconds = 60;
    constexpr size_t kMost = 100000;
    const double now = Budget::Now();
    // The new map becomes the old one after a minute or at 100000 entries, and what was old goes.
    // So both together hold at most 200000. This happens only when a datagram comes.
    if (now - m_begun > kSeconds || m_asked.size() >= kMost) {
        m_askedBefore = std::exchange(m_asked, {});
        m_begun = now;
    }
    m_asked[asker] = asked;
}

// 0, by which the system chooses, for whoever hasn't.
uint32_t AnsweringSocket::AskedBy(uint64_t asker) const {
    // The new map goes first: an asker can stand in both, with different addresses.
    for (const auto* asked : {&m_asked, &m_askedBefore})
        if (const auto found = asked->find(asker); found != asked->end()) return found->second;
    return INADDR_ANY;
}
