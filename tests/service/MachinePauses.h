#pragma once
#include <atomic>
#include <string>
#include <thread>

// What the machine itself takes from whoever runs on it, for instance when others build there: how long a thread that
// wants to go on at once has to wait, and how long a small file that must reach the disk.
class MachinePauses {
public:
    explicit MachinePauses(const std::string& folder);
    ~MachinePauses();

    // The longest ones since the last question, in milliseconds.
    double TakeLongestWait() { return m_wait.exchange(0); }
    double TakeLongestWrite() { return m_write.exchange(0); }

private:
    std::atomic<bool> m_isEnding = false;
    std::atomic<double> m_wait = 0, m_write = 0;
    std::thread m_waiting, m_writing;
};
