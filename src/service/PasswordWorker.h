#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>

// Turns passwords into what may be stored of them, and compares them with it. Both take long on purpose, so a thread of
// low priority does it.
class PasswordWorker {
public:
    PasswordWorker();
    ~PasswordWorker();

    // At once, for who can wait. Empty when there isn't the memory for it.
    static std::string HashOf(const std::string& password);
    // Calls back on that thread. False when too many wait already.
    bool Hash(std::string password, std::function<void(const std::string& hash)> done);
    bool Compare(std::string password, std::string hash, std::function<void(bool isRight)> done);

    // Other work that takes long.
    bool Add(std::function<void()> work);

private:
    void Run();

    std::mutex m_mutex;
    std::condition_variable m_hasWork;
    std::deque<std::function<void()>> m_work;
    bool m_isStopping = false;
    std::thread m_thread;
};
