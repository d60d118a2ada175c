#pragma once
#include <cstdint>
#include <string>
#include <unordered_map>

// Who plays at this moment, and whether he is free for others.
class Presence {
public:
    void Note(const std::string& id);  // a sign of life
    void Leave(const std::string& id) { m_players.erase(id); }
    bool IsOnline(const std::string& id) const;

    // He has logged in with this session. Whether he has done so with another one since.
    void Begin(const std::string& id, const std::string& session);
    bool IsLatest(const std::string& id, const std::string& session);

    // As he told it; empty when he is away.
    std::string StateOf(const std::string& id) const;
    void SetState(const std::string& id, const std::string& state);
    void ForgetTheGone();

private:
    struct Player {
        int64_t seen = 0;
        std::string state;
        std::string session;
    };
    std::unordered_map<std::string, Player> m_players;
};
