#pragma once
#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// Waits for the disk on a thread of its own, so that nobody else has to: what was committed lies in the file beside the
// tables, and stays even without power once that file is synchronised.
class DiskSync {
public:
    explicit DiskSync(const std::string& databasePath) : m_path(databasePath + "-wal"), m_thread([this] { Run(); }) {}
    ~DiskSync();

    // Calls back on that thread once all that has been committed so far is safe, or can't be.
    void After(std::function<void(bool isSafe)> done);

private:
    void Run();

    std::string m_path;
    std::mutex m_mutex;
    std::condition_variable m_hasWork;
    std::vector<std::function<void(bool isSafe)>> m_waiting;
    bool m_isStopping = false;
    std::thread m_thread;
};
