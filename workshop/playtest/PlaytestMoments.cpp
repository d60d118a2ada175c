/*
 * Offers a fixed table of disturbances, each a name with a function that needs nothing but the
 * pad, so that a caller can let one happen at a time of its choice.
 */
#include "playtest/PlaytestMoments.h"

#include "engine/platform/Program.h"
#include "engine/scene/Routines.h"
#include "playtest/PlaytestPad.h"
#include "text/StringTableManager.h"

static FreeRoutine LookAway() {
    Program::SetFocused(false);
    // Unscaled, so the focus comes back after a second even while the game's time is slowed or
    // stopped.
    co_await UnscaledSeconds(1);
    Program::SetFocused(true);
}

static void ChangeLanguage() {
    using enum StringTableManagerTombrelSupportedLanguages;
    StringTableManager::SetCurrentLanguage(StringTableManager::CurrentLanguage() == CHINESE ? ENGLISH : CHINESE);
}

std::span<const PlaytestMoment> PlaytestMoment::Anywhere() {
    static constexpr PlaytestMoment kMoments[] = {
        {"the program loses the focus", [](PlaytestPad&) { Routines::Start(nullptr, LookAway()); }},
        {"his pad is lost", [](PlaytestPad& pad) { pad.Unplug(120); }},
        {"the language changes", [](PlaytestPad&) { ChangeLanguage(); }},
    };
    return kMoments;
}
