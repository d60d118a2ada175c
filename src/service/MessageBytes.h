#pragma once
#include <string>
#include <string_view>

// The reports of TcbRequest, read back. Throws a Refusal where they end too early.
class MessageBytes {
public:
    explicit MessageBytes(std::string_view bytes) : m_bytes(bytes) {}
    // Throws for what isn't written so.
    static std::string FromBase64(const std::string& text);

    int Byte();
    int Int();
    std::string Text();

private:
    std::string_view Take(size_t size);

    std::string_view m_bytes;
};
