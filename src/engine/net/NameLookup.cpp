/*
 * Turns a name into an IPv4 address without holding up whoever asks. The constructor answers a
 * plain number itself, else a detached thread does, and Result reads what they leave.
 */
#include "engine/net/NameLookup.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <thread>

static uint32_t AskNameServer(const std::string& name) {
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    addrinfo* found = nullptr;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0 || !found) return 0;
    const uint32_t address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr.s_addr;
    freeaddrinfo(found);
    return address;
}

NameLookup::NameLookup(const std::string& name) {
    in_addr number{};
    if (inet_pton(AF_INET, name.c_str(), &number) == 1) {
        m_answer->address = number.s_addr;
        m_answer->isKnown = true;
        return;
    }
    // The thread holds its own share of the answer, so the NameLookup may go first.
    std::thread([answer = m_answer, name] {
        // The address goes first: isKnown tells Result that it may be read.
        answer->address = AskNameServer(name);
        answer->isKnown = true;
    }).detach();
}

std::optional<uint32_t> NameLookup::Result() const {
    return m_answer->isKnown ? std::optional(m_answer->address) : std::nullopt;
}
