#include "run/RunStatic.h"

RunStatic::Values RunStatic::TakeAll() {
    Values values;
    for (const RunStatic* at = s_first; at; at = at->m_next) values[at->m_name] = at->m_get();
    return values;
}

void RunStatic::RestoreAll(const Values& values) {
    constexpr float kMost = 1 << 24;  // a partner may have told them, and many are whole numbers
    for (const RunStatic* at = s_first; at; at = at->m_next)
        if (const float* value = values.Find(at->m_name); value && std::abs(*value) < kMost) at->m_set(*value);
}
