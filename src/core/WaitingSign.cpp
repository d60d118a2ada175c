/*
 * Counts waits and breaks, and tells the window only when their sum changes whether it is shown.
 * Copies of a sign share one Wait, which counts once and ends with the last copy. Leave() takes
 * the leavable waits off the count before they end and marks them for whoever answers.
 */
#include "core/WaitingSign.h"

#include "core/GameWindows.h"
#include "engine/Core.h"
#include "engine/scene/WorldStatic.h"

static int s_signs = 0, s_breaks = 0;
WORLD_STATIC(s_signs);
WORLD_STATIC(s_breaks);

static bool IsShown() { return s_signs > 0 && s_breaks == 0; }

static void Count(int& what, int change) {
    const bool wasShown = IsShown();
    // Stops at 0, so that one step down too many doesn't swallow the next sign.
    what = std::max(what + change, 0);
    if (wasShown != IsShown()) GameWindows::ShowWaiting(IsShown());
}

class WaitingSign::Wait {
public:
    explicit Wait(bool isLeavable) {
        if (isLeavable) s_leavable.push_back(this);
        Count(s_signs, 1);
    }
    ~Wait() {
        // Leave() has already counted it off and taken it from the list; doing so again would take
        // away somebody else's sign.
        if (wasLeft) return;
        std::erase(s_leavable, this);
        Count(s_signs, -1);
    }
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;

    static inline std::vector<Wait*> s_leavable;
    bool wasLeft = false;
};

WaitingSign::WaitingSign(std::shared_ptr<Wait> wait) : m_wait(std::move(wait)) {}
WaitingSign::WaitingSign() : WaitingSign(std::make_shared<Wait>(false)) {}
WaitingSign WaitingSign::Leavable() { return WaitingSign(std::make_shared<Wait>(true)); }
bool WaitingSign::WasLeft() const { return m_wait->wasLeft; }

// Equal numbers mean that all signs are leavable: with two of three it is false, and also during a
// break.
bool WaitingSign::CanLeave() { return IsShown() && static_cast<int>(Wait::s_leavable.size()) == s_signs; }

void WaitingSign::Leave() {
    for (Wait* wait : std::exchange(Wait::s_leavable, {})) {
        wait->wasLeft = true;
        Count(s_signs, -1);
    }
}

WaitingBreak::WaitingBreak() {
    Count(s_breaks, 1);
    // A shared_ptr runs its deleter even for a null pointer, so the break ends with the last copy
    // of m_hold.
    m_hold = {nullptr, [](void*) { Count(s_breaks, -1); }};
}
