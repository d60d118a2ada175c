/*
 * Logs each fault and keeps the faulty things in a list without repeats.
 */
#include "playtest/PlaytestProgram.h"

void PlaytestProgram::NoteFor(const std::string& things, const std::string& fault) {
    Log::Message("Playtest: {0}: {1}", things, fault);
    if (std::ranges::count(m_faulty, things) == 0) m_faulty.push_back(things);
}
