/*
 * Measures how fast relay regions answer by sending timed datagrams and averaging the delays of
 * what comes back. CheckLowPing sends in rounds while one thread per region listens on a socket of
 * its own and hands each text to Receive. The threads and Best share m_times under m_mutex. Best
 * has the full picture once CheckLowPing has ended.
 */
#include "net/RegionPing.h"

#include <charconv>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/UdpSocket.h"
#include "engine/platform/DateTime.h"

RECORD(PingServiceEndPoints, regionId, httpEndpoint, httpPort, udpEndpoint, udpPort);
RECORD(PingServiceInfo, gameId, pingServiceEndpoints);

static constexpr int64_t kOldest = 1000;
static constexpr int kFirstPort = 31513, kLastPort = 65535;

void ExponentialMovingAverage::Add(double newValue) {
    ++ReceivedNum;
    Var += newValue;
    Value = Var / ReceivedNum;
}

// Each socket has a port of its own, above the last one.
static std::shared_ptr<UdpSocket> OpenSocket() {
    // Moves on after a failed try as well, so no later call comes back to a port that was taken.
    static int s_port = kFirstPort;
    auto socket = std::make_shared<UdpSocket>();
    while (s_port <= kLastPort && !socket->Open(s_port++)) continue;
    return socket;
}

Routine RegionPing::CheckLowPing(PingServiceInfo data) {
    // Ends the listeners of an earlier run first, so that none of them writes while the map is
    // cleared.
    Stop();
    m_times.clear();
    std::vector<std::shared_ptr<UdpSocket>> sockets;
    for (size_t i = 0; i < data.pingServiceEndpoints.size(); ++i) {
        sockets.push_back(OpenSocket());
        // The thread's own pointer keeps its socket alive for as long as it listens.
        m_listeners.emplace_back([this, socket = sockets.back()] {
            while (!m_isStopping)
                if (std::optional<std::string> text = socket->Receive(0.1f))
                    Receive(*text, DateTime::UnixMilliseconds());
        });
    }
    for (int round = 0; round < SendNum; ++round) {
        for (size_t i = 0; i < sockets.size(); ++i) {
            const PingServiceEndPoints& region = data.pingServiceEndpoints[i];
            const std::string text = Format("{0}#{1}#{2}", region.regionId, round, DateTime::UnixMilliseconds());
            if (!sockets[i]->Send(region.udpEndpoint, region.udpPort, text))
                Log::Message("检查最低ping出错:{0}", region.udpEndpoint);
            co_await UnscaledSeconds(0.01f);
        }
    }
    co_await UnscaledSeconds(1);
    Stop();
}

void RegionPing::Receive(const std::string& text, int64_t now) {
    const size_t first = text.find('#'), second = first == std::string::npos ? first : text.find('#', first + 1);
    int64_t sent = 0;
    if (second == std::string::npos ||
        std::from_chars(text.data() + second + 1, text.data() + text.size(), sent).ec != std::errc())
        return;
    // A delay of exactly 1000 still counts; a time in the future means that a clock was moved or
    // the text is damaged.
    if (now < sent || now - sent > kOldest) return;
    std::lock_guard lock(m_mutex);
    m_times[text.substr(0, first)].Add(static_cast<double>(now - sent));
}

// Whoever loses nothing beats whoever does, unless it is very much slower.
std::string RegionPing::Best() const {
    std::lock_guard lock(m_mutex);
    std::string best;
    double least = 0;
    for (const auto& [region, time] : m_times) {
        // Without loss the factor is sqrt(1e-8) = 0.0001, so 200 ms score 0.02, while 30 ms with
        // one of ten lost score 30 * sqrt(0.1), about 9.5.
        const double score = time.Value * std::sqrt(SafeDivided(SendNum - time.ReceivedNum, SendNum));
        if (!best.empty() && score >= least) continue;
        best = region;
        least = score;
    }
    return best;
}

void RegionPing::Stop() {
    m_isStopping = true;
    // A thread must be joined before it is destroyed, or the program ends. The flag falls only
    // afterwards, ready for the next run.
    for (std::thread& listener : m_listeners) listener.join();
    m_listeners.clear();
    m_isStopping = false;
}

RegionPing::~RegionPing() { Stop(); }
