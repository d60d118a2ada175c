/*
 * Gathers callbacks from After and answers them on one thread, where a single fdatasync serves all
 * that wait.
 */
#include "service/DiskSync.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/net/Step.h"

DiskSync::~DiskSync() {
    {
        std::lock_guard lock(m_mutex);
        m_isStopping = true;
    }
    m_hasWork.notify_one();
    m_thread.join();
}

void DiskSync::After(std::function<void(bool isSafe)> done) {
    if (Step::IsOn()) return done(true);
    {
        std::lock_guard lock(m_mutex);
        m_waiting.push_back(std::move(done));
    }
    m_hasWork.notify_one();
}

void DiskSync::Run() {
    int file = -1;
    std::unique_lock lock(m_mutex);
    while (true) {
        m_hasWork.wait(lock, [this] { return m_isStopping || !m_waiting.empty(); });
        // Stops only when nobody waits, so callbacks left at the end are still answered.
        if (m_waiting.empty()) break;
        // Taken out before synchronising: whoever comes during it may have committed too late and
        // waits for the next round.
        const auto waiting = std::exchange(m_waiting, {});
        lock.unlock();
        if (file < 0) file = open(m_path.c_str(), O_RDWR | O_CLOEXEC);
        const bool isSafe = file >= 0 && fdatasync(file) == 0;
        for (const auto& done : waiting) done(isSafe);
        lock.lock();
    }
    if (file >= 0) close(file);
}
