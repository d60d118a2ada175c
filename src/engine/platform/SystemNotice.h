#pragma once
#include <string>

#include "engine/core/Log.h"

// What players are told while the game itself can't: no content is loaded, and so no text in their language.
struct SystemNotice {
    std::string english, chinese;
    LogLevel level = LogLevel::Warning;

    // Stands in the log, and, with a screen, in a window until that is closed or the program is ended. Where the
    // letters for Chinese are missing, the window speaks English.
    void Show(bool hasScreen) const;
};
