#pragma once
#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/core/Routine.h"

struct PingServiceEndPoints {
    std::string regionId;
    std::string httpEndpoint;
    int httpPort = 0;
    std::string udpEndpoint;  // an IP address
    int udpPort = 0;
};

struct PingServiceInfo {
    std::string gameId;
    std::vector<PingServiceEndPoints> pingServiceEndpoints;
};

// The mean of the samples so far.
struct ExponentialMovingAverage {
    double Value = 0;
    double Var = 0;  // the sum
    int ReceivedNum = 0;
    void Add(double newValue);
};

// Measures how fast the regions of the relay answer, and chooses one.
class RegionPing {
public:
    static constexpr int SendNum = 10;

    // Ten rounds of datagrams to all regions; ends a second after the last one.
    Routine CheckLowPing(PingServiceInfo data);
    // The region with the best time, weighted by the share of lost answers; empty when none has answered.
    std::string Best() const;

    // An answer repeats what was sent: region#round#milliseconds. Old and damaged ones don't count.
    void Receive(const std::string& text, int64_t now);

    ~RegionPing();

private:
    static double SafeDivided(double m, double n) { return m == 0 ? 1e-8 : m / n; }
    void Stop();

    std::map<std::string, ExponentialMovingAverage> m_times;  // by the ids of the regions
    mutable std::mutex m_mutex;
    std::vector<std::thread> m_listeners;
    std::atomic<bool> m_isStopping = false;
};
