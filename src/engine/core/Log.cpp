#include "engine/core/Log.h"

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <utility>

namespace {
std::mutex s_mutex;
Log::Listener s_listener = nullptr;
int s_errorCount = 0;
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    static constexpr const char* prefixes[] = {"", "WARNING: ", "ERROR: "};
    Listener listener;
    {
        std::lock_guard lock(s_mutex);
        std::FILE* out = level == LogLevel::Message ? stdout : stderr;
        // Unlike fmt's functions, this one puts up with a full disk.
        std::fprintf(out, "%s%.*s\n", prefixes[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
        std::fflush(out);
        if (level == LogLevel::Error) ++s_errorCount;
        listener = s_listener;
    }
    if (listener) listener(level, text);
}

Log::Listener Log::SetListener(Listener listener) {
    std::lock_guard lock(s_mutex);
    return std::exchange(s_listener, listener);
}

int Log::ErrorCount() {
    std::lock_guard lock(s_mutex);
    return s_errorCount;
}

void Fatal(std::string_view text, std::source_location where) {
    Log::Error("{0}:{1}: {2}", where.file_name(), where.line(), text);
    std::abort();
}
