#include "engine/platform/SystemNotice.h"

#include <SDL.h>
#include <pthread.h>
#include <sys/prctl.h>

#include <csignal>

#include "engine/platform/SystemInfo.h"

namespace {
// The box belongs to a process of its own, which would stay on the screen without this one.
void EndBoxWithProgram() {
    pthread_atfork(nullptr, nullptr, [] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
}
}  // namespace

void SystemNotice::Show(bool hasScreen) const {
    const SystemLanguage language = SystemInfo::Language();
    const bool isChinese =
        language == SystemLanguage::ChineseSimplified || language == SystemLanguage::ChineseTraditional;
    const std::string& text = isChinese ? chinese : english;
    Log::Write(level, text);
    if (!hasScreen) return;
    EndBoxWithProgram();
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, SystemInfo::ApplicationName().c_str(), text.c_str(), nullptr);
}
