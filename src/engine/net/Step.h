#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Where a program keeps step with others.
struct StepSeat {
    std::string meeting;      // the file by which they find each other
    int number = 0;           // each has its own
    float returnsAfter = -1;  // seconds from its end until another program takes the seat; none does if it is negative
};

// What one of them sends to a port of another one. Above those of the network are the ones for web requests, of which
// no line loses any.
struct StepLetter {
    static constexpr uint32_t kWebPorts = 1 << 16;

    uint32_t from = 0, to = 0;
    std::string text;
};

// Programs that play together go the same way each time, on any machine, while they keep step: after some frames each
// waits for the others, and what they have sent to each other comes in a fixed frame and order. Clocks and secrets come
// from the step, too. A program without one has the machine's clock and network.
class Step {
public:
    // Waits until all are there. False when there is no such meeting.
    static bool Join(const StepSeat& seat);
    static void Leave();
    static bool IsOn() { return s_isOn; }
    static int Seat() { return s_seat; }

    // Few, since letters wait for the end of a round, and enough for a busy machine, which is slow to wake programs.
    static constexpr uint32_t kFramesOfRound = 3;
    // At the end of a round, hands over what this program has sent, and takes what has come for it. False when there is
    // no step any more.
    static bool EndFrame();
    // Of a program whose own frames are longer or shorter: ends as many of all others' as have passed.
    static bool EndOwnFrame(float seconds);
    // Since the first frame of all.
    static double Seconds() { return s_frame / 60.0; }
    // The date of that frame, 1 January 2024, and of this one, in milliseconds of Unix time.
    static constexpr int64_t kFirstDate = 1'704'067'200'000;
    static int64_t UnixMilliseconds() { return kFirstDate + static_cast<int64_t>(Seconds() * 1000); }

    // One that nobody else has.
    static uint32_t NewPort() { return ++s_lastPort; }
    // What is sent to a port that nobody has opened is lost.
    static void Open(uint32_t port);
    static void Close(uint32_t port) { s_received.erase(port); }
    static void Send(StepLetter letter) { s_sent.push_back(std::move(letter)); }
    // The next one that has come there.
    static std::optional<StepLetter> Receive(uint32_t port);

private:
    friend class StepKeeper;  // whose program has no need of a socket

    static void Begin(uint32_t frame, uint32_t number, int secrets);
    static void Serve(int secrets) { Begin(0, 0, secrets); }
    static void TakeMail(uint32_t frame, std::vector<StepLetter> letters);
    static std::vector<StepLetter> TakeSent() { return std::exchange(s_sent, {}); }

    static inline bool s_isOn = false;
    static inline int s_socket = -1;
    static inline int s_seat = 0;
    static inline uint32_t s_frame = 0;
    static inline double s_begun = 0;  // part of a frame, by this program's own ones
    static inline uint32_t s_lastPort = 0;
    static inline std::vector<StepLetter> s_sent;
    static inline std::map<uint32_t, std::deque<StepLetter>> s_received;  // by the open ports
};
