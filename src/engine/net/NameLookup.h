#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

// Finds the machine behind a name. A name server may need half a minute to answer, or to say that it doesn't know, and
// nobody waits for it: whoever has asked may go, or the program end.
class NameLookup {
public:
    // An address such as "127.0.0.1" is its own answer, at once.
    explicit NameLookup(const std::string& name);

    // Nothing until it is known; then the address in the order of the network, or 0 when nobody knows one.
    std::optional<uint32_t> Result() const;

private:
    struct Answer {
        std::atomic<bool> isKnown = false;
        uint32_t address = 0;
    };
    std::shared_ptr<Answer> m_answer = std::make_shared<Answer>();
};
