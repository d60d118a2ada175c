#pragma once
#include "engine/core/Dictionary.h"

// Static values that belong to a run: they are saved with it. Beside the CLASS line:
//     RUN_STATIC(BossManager::HasOverriddenCoreBoss);
class RunStatic {
public:
    using Values = Dictionary<std::string, float>;

    RunStatic(const char* name, float (*get)(), void (*set)(float value))
        : m_name(name), m_get(get), m_set(set), m_next(s_first) {
        s_first = this;
    }
    static Values TakeAll();
    // What they lack, as those of older runs do, stays as it is.
    static void RestoreAll(const Values& values);

private:
    const char* m_name;
    float (*m_get)();
    void (*m_set)(float value);
    RunStatic* m_next;
    static inline constinit RunStatic* s_first = nullptr;
};

#define RUN_STATIC(variable)                                    \
    static const RunStatic JOIN(s_runStatic, __LINE__)(         \
        #variable, [] { return static_cast<float>(variable); }, \
        [](float value) { variable = static_cast<std::decay_t<decltype(variable)>>(value); })
