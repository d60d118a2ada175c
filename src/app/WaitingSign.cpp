/*
 * Counts the living signs and breaks, and opens or closes the waiting window whenever the answer
 * of IsShown changes. Copies share one hold, so a sign counts once however often it is copied.
 * With two signs and one break the window is closed, and it opens again when the break ends.
 */
#include "app/WaitingSign.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/Core.h"
#include "engine/scene/WorldStatic.h"

static int s_signs = 0, s_breaks = 0;
WORLD_STATIC(s_signs);
WORLD_STATIC(s_breaks);

static bool IsShown() { return s_signs > 0 && s_breaks == 0; }

static void Count(int& what, int change) {
    static constexpr const char* kTag = "commonTag";
    const bool wasShown = IsShown();
    // A count never falls below 0, or the next sign would only bring it back to 0 and show
    // nothing.
    what = std::max(what + change, 0);
    if (!wasShown && IsShown()) UIExtension::OpenWaitingWindow(GameEntry::UI(), kTag);
    if (wasShown && !IsShown()) UIExtension::CloseWaitingWindow(GameEntry::UI(), kTag);
}

static std::shared_ptr<void> Hold(int& what) {
    Count(what, 1);
    // The pointer is null, but a shared_ptr made with a deleter still calls it when the last copy
    // goes. The reference stays valid because both counts are static.
    return {nullptr, [&what](void*) { Count(what, -1); }};
}

WaitingSign::WaitingSign() : m_hold(Hold(s_signs)) {}
WaitingBreak::WaitingBreak() : m_hold(Hold(s_breaks)) {}
