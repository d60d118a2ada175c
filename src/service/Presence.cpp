/*
 * Keeps for each player when he was last heard of, his state and his latest session, in memory
 * alone. Note, Begin and SetState renew the time, IsOnline and StateOf judge by it, and
 * ForgetTheGone drops old entries with their sessions.
 */
#include "service/Presence.h"

#include <algorithm>

#include "service/ServiceFunction.h"

// Whoever plays asks for news at least that often.
static constexpr int64_t kSilence = 40 * 1000;

void Presence::Note(const std::string& id) { m_players[id].seen = ServiceTools::Elapsed(); }

void Presence::Begin(const std::string& id, const std::string& session) {
    Note(id);
    m_players[id].session = session;
}

// Whoever comes first when nothing is known, as after a start of the service.
bool Presence::IsLatest(const std::string& id, const std::string& session) {
    std::string& latest = m_players[id].session;
    if (latest.empty()) latest = session;
    return latest == session;
}

bool Presence::IsOnline(const std::string& id) const {
    const auto player = m_players.find(id);
    return player != m_players.end() && player->second.seen + kSilence > ServiceTools::Elapsed();
}

std::string Presence::StateOf(const std::string& id) const {
    // The entry is surely there, since IsOnline has just found it.
    return IsOnline(id) ? m_players.at(id).state : std::string();
}

void Presence::SetState(const std::string& id, const std::string& state) {
    Note(id);
    m_players[id].state = state;
}

void Presence::ForgetTheGone() {
    std::erase_if(m_players,
                  [now = ServiceTools::Elapsed()](const auto& player) { return player.second.seen + kSilence < now; });
}
