/*
 * Writes each line to the log file, the terminal or both, and then tells the listener. One mutex
 * guards the file, the listener and the error count, so threads can log at the same time without
 * mixing lines.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <utility>

#include "engine/core/LogFile.h"

namespace {
std::mutex s_mutex;
Log::Listener s_listener = nullptr;
int s_errorCount = 0;
std::FILE* s_file = nullptr;

void Print(std::FILE* out, LogLevel level, std::string_view text) {
    static constexpr const char* prefixes[] = {"", "WARNING: ", "ERROR: "};
    // Unlike fmt's functions, this one puts up with a full disk.
    std::fprintf(out, "%s%.*s\n", prefixes[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
    // Nothing is left in the buffer if the program aborts next, as Fatal does.
    std::fflush(out);
}
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    Listener listener;
    {
        std::lock_guard lock(s_mutex);
        if (s_file) Print(s_file, level, text);
        if (!s_file || level == LogLevel::Error) Print(level == LogLevel::Message ? stdout : stderr, level, text);
        if (level == LogLevel::Error) ++s_errorCount;
        listener = s_listener;
    }
    // Called outside the lock, so a listener may itself log or set another listener without a
    // deadlock.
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

bool LogFile::Open(const std::string& path) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    std::filesystem::rename(path, path + ".old", ignored);
    std::FILE* file = std::fopen(path.c_str(), "w");
    if (!file) return false;
    // The new file is open by now, so a failure above leaves s_file in use. Close locks the mutex
    // itself and must come before the lock below.
    Close();
    std::lock_guard lock(s_mutex);
    s_file = file;
    return true;
}

void LogFile::Close() {
    std::lock_guard lock(s_mutex);
    if (s_file) std::fclose(std::exchange(s_file, nullptr));
}

void Fatal(std::string_view text, std::source_location where) {
    Log::Error("{0}:{1}: {2}", where.file_name(), where.line(), text);
    std::abort();
}
