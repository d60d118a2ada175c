#include "engine/net/Budget.h"

#include <chrono>

double Budget::Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
