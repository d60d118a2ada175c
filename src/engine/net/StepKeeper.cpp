/*
 * Runs the meeting in rounds, for any number of programs and its own, which has the number 0.
 * BeginRound waits for one message from each program, moves the frame on and hands this program
 * its mail; EndRound takes its answers and sends the others theirs. In between, letters lie in
 * m_underWay, and m_owners tells by their port who gets them. Chance comes from one generator, so
 * the order of the draws has to stay the same for a seed to repeat a meeting.
 */
#include "engine/net/StepKeeper.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>

#include "engine/net/StepWire.h"

static constexpr int kFramesPerSecond = 60;

StepKeeper::StepKeeper(const std::string& meeting, const StepTerms& terms)
    : m_meeting(meeting), m_door(StepWire::OpenMeeting(meeting)), m_terms(terms), m_chance(terms.seed) {
    DrawNextPause();
    Step::Serve(m_chance.Next(0, INT32_MAX));
}

StepKeeper::~StepKeeper() {
    // The closed sockets end the others' wait in EndFrame, and they leave the step.
    for (const Program& program : m_programs) close(program.socket);
    close(m_door);
    unlink(m_meeting.c_str());
    Step::Leave();
}

bool StepKeeper::BeginRound() {
    TakeOwn();  // the ports that this program has opened before
    if (m_frame == 0) Admit(static_cast<size_t>(m_terms.programs));
    // Where somebody shall return, the others wait for him.
    Admit(std::erase_if(m_returns, [this](uint32_t frame) { return frame <= m_frame; }));
    for (Program& program : m_programs) Collect(program);
    // Collect just marks who has gone, as erasing there would upset the loop over m_programs.
    std::erase_if(m_programs, [](const Program& program) { return program.socket < 0; });
    m_frame += Step::kFramesOfRound;
    Step::TakeMail(m_frame, MailFor(0));
    return !m_programs.empty() || !m_returns.empty();
}

void StepKeeper::EndRound() {
    TakeOwn();
    // Who has just gone is missed in the next round.
    for (const Program& program : m_programs) StepWire::Write(program.socket, StepWire::Pack(MailFor(program.number)));
    // The ports of a program that has left stay in m_owners under its old number, for which nobody
    // asks again.
    std::erase_if(m_underWay, [this](const UnderWay& each) { return each.due <= m_frame; });  // for nobody any more
}

// --- Programs ---

// Their order is that of their seats, whoever was the quickest.
void StepKeeper::Admit(size_t count) {
    std::vector<Program> newcomers;
    while (newcomers.size() < count) {
        // Blocks until somebody connects. Whoever sends no full hello is turned away and doesn't
        // count.
        const int socket = accept4(m_door, nullptr, nullptr, SOCK_CLOEXEC);
        const std::optional<std::string> hello = StepWire::Read(socket);
        float words[2];
        if (!hello || hello->copy(reinterpret_cast<char*>(words), sizeof words) != sizeof words) {
            close(socket);
            continue;
        }
        newcomers.push_back({socket, {"", static_cast<int>(words[0]), words[1]}, 0});
    }
    // Numbers and seeds are dealt out in this order, so it mustn't depend on who connected first.
    std::ranges::sort(newcomers, {}, [](const Program& program) { return program.seat.number; });
    for (Program& program : newcomers) {
        program.number = ++m_lastNumber;
        const StepWelcome welcome{m_frame, program.number, m_chance.Next(0, INT32_MAX)};
        StepWire::Write(program.socket, {reinterpret_cast<const char*>(&welcome), sizeof welcome});
        m_programs.push_back(program);
    }
}

void StepKeeper::Collect(Program& program) {
    // Waits for the slowest. A program with nothing to say sends an empty message, which differs
    // from none.
    const std::optional<std::string> message = StepWire::Read(program.socket);
    if (!message) {
        close(std::exchange(program.socket, -1));
        // A program that is missed at frame 300 and returns after 2 seconds is awaited from frame
        // 420.
        if (program.seat.returnsAfter >= 0)
            m_returns.push_back(m_frame + static_cast<uint32_t>(program.seat.returnsAfter * kFramesPerSecond));
        return;
    }
    for (StepLetter& letter : StepWire::Unpack(*message)) Take(program.number, std::move(letter));
}

// --- Letters ---

void StepKeeper::TakeOwn() {
    for (StepLetter& letter : Step::TakeSent()) Take(0, std::move(letter));
}

void StepKeeper::Take(uint32_t from, StepLetter letter) {
    constexpr uint32_t kDelay = 3;
    m_owners[letter.from] = from;
    if (letter.to == 0) return;
    // IsLost draws from m_chance, so it comes last and is asked just for letters that can be lost.
    if (m_terms.isLineBad && letter.to < StepLetter::kWebPorts && IsLost()) return;
    // On a bad line, a program's letter collected at frame 6 is due at 12. That round moves the
    // frame to 9, so it goes out one round later. On a good one, 0 makes it due at once.
    m_underWay.push_back({m_terms.isLineBad ? m_frame + Step::kFramesOfRound + kDelay : 0, std::move(letter)});
}

bool StepKeeper::IsLost() {
    constexpr double kLoss = 0.03;
    if (m_frame >= m_pauseEnd) DrawNextPause();
    return m_frame >= m_pause || m_chance.NextDouble() < kLoss;
}

// Frames 1800 and 1920, for example, mean that nothing passes from 1800 until just before 1920.
// The next pause is drawn when the first letter after that is checked.
void StepKeeper::DrawNextPause() {
    m_pause = m_frame + static_cast<uint32_t>(m_chance.Next(20 * kFramesPerSecond, 90 * kFramesPerSecond));
    m_pauseEnd = m_pause + static_cast<uint32_t>(m_chance.Next(kFramesPerSecond, 8 * kFramesPerSecond));
}

// Takes out what is due for this program, in the order in which it was sent in. The rest stays
// under way.
std::vector<StepLetter> StepKeeper::MailFor(uint32_t number) {
    std::vector<StepLetter> mail;
    std::erase_if(m_underWay, [&](UnderWay& each) {
        const auto owner = m_owners.find(each.letter.to);
        if (each.due > m_frame || owner == m_owners.end() || owner->second != number) return false;
        mail.push_back(std::move(each.letter));
        return true;
    });
    return mail;
}
