#pragma once
#include <memory>
#include <string_view>

// Bytes of a content file for an asset that needs them later, too. What lies in a pack's mapped file stays there, and
// is read when it is needed; all else is copied.
class KeptBytes {
public:
    KeptBytes() = default;
    explicit KeptBytes(std::string_view bytes);
    std::string_view View() const { return m_bytes; }
    explicit operator bool() const { return m_owner != nullptr; }

private:
    std::shared_ptr<const void> m_owner;
    std::string_view m_bytes;
};
