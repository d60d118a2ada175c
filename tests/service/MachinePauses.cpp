/*
 * Runs two threads that measure how late a sleeper wakes and how long a write to the disk takes,
 * until the destructor ends both. Each keeps its longest time in an atomic, from which the caller
 * takes it and sets it back to zero.
 */
#include "MachinePauses.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/net/Budget.h"

static void Note(std::atomic<double>& longest, double begin) {
    const double time = (Budget::Now() - begin) * 1000;
    if (time > longest) longest = time;
}

MachinePauses::MachinePauses(const std::string& folder)
    : m_waiting([this] {
          while (!m_isEnding) {
              const double begin = Budget::Now();
              // The millisecond asked for is part of the time, so even a quiet machine shows at
              // least 1.
              std::this_thread::sleep_for(std::chrono::milliseconds(1));
              Note(m_wait, begin);
          }
      }),
      m_writing([this, path = folder + "/pauses"] {
          const int file = open(path.c_str(), O_CREAT | O_WRONLY | O_CLOEXEC, 0600);
          const char block[4096] = {};
          while (!m_isEnding) {
              const double begin = Budget::Now();
              if (pwrite(file, block, sizeof block, 0) != sizeof block || fdatasync(file) != 0) break;
              Note(m_write, begin);
              std::this_thread::sleep_for(std::chrono::milliseconds(20));
          }
          close(file);
          unlink(path.c_str());
      }) {}

MachinePauses::~MachinePauses() {
    m_isEnding = true;
    m_waiting.join();
    m_writing.join();
}
