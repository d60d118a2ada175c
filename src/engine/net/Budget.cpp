/*
 * Gives budgets the seconds of Step while it is on, otherwise steady_clock's.
 */
#include "engine/net/Budget.h"

#include <chrono>

#include "engine/net/Step.h"

double Budget::Now() {
    if (Step::IsOn()) return Step::Seconds();
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
