/*
 * Opens the tutorial window on its page for two and notes it as shown right away, without waiting
 * for whenRead.
 */
#include "run/TogetherLesson.h"

#include "core/GameWindows.h"
#include "engine/content/Preferences.h"

static constexpr const char* kWasShown = "Wir_Tut_6";

bool TogetherLesson::WasRead() { return Preferences::GetInt(kWasShown) != 0; }

void TogetherLesson::Teach(std::function<void()> whenRead) {
    constexpr int kPage = 6;
    GameWindows::Open(UIWindowId::Tutorial, {true, kPage, std::move(whenRead)});
    Preferences::SetInt(kWasShown, 1);
    Preferences::Save();
}
