/*
 * Runs slow password work on one thread of its own, in the order it came. Hash and Compare wrap
 * their strings and callback into a closure that owns them, and Add queues it under the mutex. Run
 * takes one at a time and calls it.
 */
#include "service/PasswordWorker.h"

#include <sodium.h>
#include <sys/resource.h>
#include <unistd.h>

#include "engine/net/Step.h"

static constexpr size_t kMostWaiting = 200, kMemory = 19 * 1024 * 1024;
static constexpr unsigned long long kPasses = 2;

// The thread is the last member, so the mutex and the queue that Run uses exist before it starts.
PasswordWorker::PasswordWorker() : m_thread([this] { Run(); }) {}

PasswordWorker::~PasswordWorker() {
    {
        std::lock_guard lock(m_mutex);
        // Run looks at this before the queue: the work in hand is finished, what still waits is
        // dropped and its callbacks never come.
        m_isStopping = true;
    }
    m_hasWork.notify_one();
    m_thread.join();
}

std::string PasswordWorker::HashOf(const std::string& password) {
    char hash[crypto_pwhash_STRBYTES];
    const int result =
        crypto_pwhash_str_alg(hash, password.data(), password.size(), kPasses, kMemory, crypto_pwhash_ALG_ARGON2ID13);
    return result == 0 ? hash : "";
}

bool PasswordWorker::Hash(std::string password, std::function<void(const std::string& hash)> done) {
    return Add([password = std::move(password), done = std::move(done)] { done(HashOf(password)); });
}

bool PasswordWorker::Compare(std::string password, std::string hash, std::function<void(bool isRight)> done) {
    return Add([password = std::move(password), hash = std::move(hash), done = std::move(done)] {
        done(crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) == 0);
    });
}

bool PasswordWorker::Add(std::function<void()> work) {
    // In step there is no queue: the callback has already run, on the caller's thread, when this
    // returns.
    if (Step::IsOn()) return work(), true;
    {
        std::lock_guard lock(m_mutex);
        if (m_work.size() >= kMostWaiting) return false;
        m_work.push_back(std::move(work));
    }
    m_hasWork.notify_one();
    return true;
}

void PasswordWorker::Run() {
    constexpr int kLowPriority = 10;
    setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), kLowPriority);
    std::unique_lock lock(m_mutex);
    while (true) {
        m_hasWork.wait(lock, [this] { return m_isStopping || !m_work.empty(); });
        if (m_isStopping) return;
        const std::function<void()> work = std::move(m_work.front());
        m_work.pop_front();
        // Without the lock, others can add work meanwhile, and so can the callback itself.
        lock.unlock();
        work();
        lock.lock();
    }
}
