/*
 * Derives the default pool size from hardware_concurrency, which may report 0, hence the minimum
 * of 1.
 */
#include "core/ObjectPool.h"

#include <thread>

int DefaultObjectPoolSize() { return std::max(1, 2 * static_cast<int>(std::thread::hardware_concurrency())); }
