/*
 * Keeps a program in step with the others through one socket to their keeper. Join introduces the
 * program and gets its frame, number and seed, from which Begin sets the clock, the range of ports
 * and the random source of libsodium. Letters gather in s_sent until EndFrame trades them at the
 * end of a round for those that have come, which TakeMail sorts into the queues of the open ports.
 * When the keeper is gone, that trade ends in Leave.
 */
#include "engine/net/Step.h"

#include <sodium.h>
#include <unistd.h>

#include <thread>

#include "engine/math/Random.h"
#include "engine/net/StepWire.h"

namespace {
RandomGenerator s_secrets(0);

// Makes libsodium draw from s_secrets. The table is static because the library keeps a pointer to
// it, and its functions capture nothing, so the generator has to be static as well.
void RepeatSecrets(int seed) {
    static randombytes_implementation s_repeated{
        .implementation_name = [] { return "step"; },
        .random = [] { return static_cast<uint32_t>(s_secrets.NextBits()); },
        .buf =
            [](void* bytes, size_t size) {
                for (size_t i = 0; i < size; ++i) static_cast<uint8_t*>(bytes)[i] = s_secrets.NextBits() >> 56;
            },
    };
    s_secrets = RandomGenerator(seed);
    randombytes_set_implementation(&s_repeated);
}

// The others may be quicker to start than whoever opens it.
int Find(const std::string& meeting) {
    // 3000 attempts with pauses of 10 ms make about 30 seconds before it gives up with -1.
    constexpr std::chrono::milliseconds kPause(10);
    constexpr int kAttempts = 3000;
    int socket = -1;
    for (int i = 0; i < kAttempts && (socket = StepWire::FindMeeting(meeting)) < 0; ++i)
        std::this_thread::sleep_for(kPause);
    return socket;
}
}  // namespace

bool Step::Join(const StepSeat& seat) {
    const int socket = Find(seat.meeting);
    // StepKeeper::Admit reads the same two floats in this order.
    const float hello[] = {static_cast<float>(seat.number), seat.returnsAfter};
    StepWire::Write(socket, {reinterpret_cast<const char*>(hello), sizeof hello});
    const std::optional<std::string> answer = StepWire::Read(socket);
    if (!answer) return false;
    StepWelcome welcome;
    answer->copy(reinterpret_cast<char*>(&welcome), sizeof welcome);
    s_socket = socket;
    s_seat = seat.number;
    Begin(welcome.frame, welcome.number, welcome.secrets);
    return true;
}

void Step::Begin(uint32_t frame, uint32_t number, int secrets) {
    constexpr uint32_t kFirstPort = 10000, kPortsOfEach = 256;
    s_isOn = true;
    s_sent.clear();  // what somebody has said since the last step
    s_frame = frame;
    s_begun = 0;
    // Program 1 starts from 10256, so its first new port is 10257. Ranges stay apart as long as
    // nobody takes more than 256.
    s_lastPort = kFirstPort + kPortsOfEach * number;
    RepeatSecrets(secrets);
}

void Step::Leave() {
    if (s_socket >= 0) {
        // The last letters still reach the keeper, who finds the closed socket a round later.
        StepWire::Write(s_socket, StepWire::Pack(TakeSent()));
        close(std::exchange(s_socket, -1));
    }
    s_isOn = false;
    s_received.clear();
}

bool Step::EndFrame() {
    // The keeper's frame grows by whole rounds, so a program that joins late has its rounds end
    // with those of the others.
    if (++s_frame % kFramesOfRound != 0) return true;
    StepWire::Write(s_socket, StepWire::Pack(TakeSent()));
    const std::optional<std::string> message = StepWire::Read(s_socket);
    message ? TakeMail(s_frame, StepWire::Unpack(*message)) : Leave();
    return IsOn();
}

bool Step::EndOwnFrame(float seconds) {
    constexpr double kRounding = 1e-3;
    // Own frames of 0.025 s are 1.5 frames each: the first call ends one and keeps a half, the
    // second ends two. kRounding counts a sum that falls just short of a whole frame.
    for (s_begun += seconds * 60.0; s_begun > 1 - kRounding; --s_begun)
        if (!EndFrame()) return false;
    return true;
}

void Step::TakeMail(uint32_t frame, std::vector<StepLetter> letters) {
    s_frame = frame;
    for (StepLetter& letter : letters)
        if (const auto port = s_received.find(letter.to); port != s_received.end())
            port->second.push_back(std::move(letter));
}

void Step::Open(uint32_t port) {
    // Creates the empty queue, without which TakeMail drops what comes for this port.
    s_received[port];
    // A letter to port 0 reaches nobody, but from it the keeper learns whose port this is.
    Send({port, 0, ""});
}

std::optional<StepLetter> Step::Receive(uint32_t port) {
    const auto found = s_received.find(port);
    if (found == s_received.end() || found->second.empty()) return {};
    StepLetter letter = std::move(found->second.front());
    found->second.pop_front();
    return letter;
}
