/*
 * Keeps each file in two places and changes them one after the other. Write puts the new text into
 * the file and starts a task that flushes it and then renews the copy; Finish collects the result.
 * Keep also remembers a text that couldn't be written, which WriteOwed tries again and Read
 * prefers to the disk. Both maps are reached without a lock, so these functions belong on one
 * thread; the tasks touch only files.
 */
#include "engine/content/TwinFile.h"

#include <future>
#include <map>

#include "engine/core/Log.h"

namespace {
// What is on its way to the disk, by the file's path.
std::map<std::string, std::future<FileResult>>& Unfinished() {
    static std::map<std::string, std::future<FileResult>> unfinished;
    return unfinished;
}

// What there was no room for yet, by the file's path.
std::map<std::string, std::string>& AllOwed() {
    static std::map<std::string, std::string> owed;
    return owed;
}

FileResult BringToDisk(const std::string& path, const std::string& text) {
    // The copy may change only after the file has reached the disk. If the flush fails, the copy
    // keeps the old text.
    FileResult result = Files::Flush(path);
    return result ? Files::Write(TwinFile::CopyOf(path), text) : result;
}

void BringToDiskSoon(const std::string& path, const std::string& text) {
    // The task gets its own copies of both strings. Callers make sure that no other task runs for
    // this path, as replacing its future could block.
    Unfinished()[path] = std::async(BringToDisk, path, text);
}

void Finish(const std::string& path) {
    auto writing = Unfinished().extract(path);
    if (!writing) return;
    if (FileResult result = writing.mapped().get(); !result)
        Log::Warning("'{0}' may not outlast a loss of power: {1}", path, result.Reason());
}

void RenewCopy(const std::string& path, const std::string& text) {
    std::string copy;
    // Writes only when the copy is missing or differs, so that reading a sound file costs no
    // write.
    if (!Files::Read(TwinFile::CopyOf(path), copy) || copy != text) BringToDiskSoon(path, text);
}
}  // namespace

FileResult TwinFile::Write(const std::string& path, const std::string& text) {
    ::Finish(path);
    // Beside the old copy, the new text would look like a part of it.
    if (IsCutOff(path, text))
        if (FileResult result = Files::Write(CopyOf(path), text); !result) return result;
    FileResult result = Files::WriteQuickly(path, text);
    if (!result) return result;
    // The new text replaces an owed one, which WriteOwed would otherwise write over it later.
    AllOwed().erase(path);
    BringToDiskSoon(path, text);
    return result;
}

FileResult TwinFile::Keep(const std::string& path, const std::string& text) {
    FileResult result = Write(path, text);
    if (!result) AllOwed()[path] = text;
    return result;
}

const std::string* TwinFile::Owed(const std::string& path) {
    auto owed = AllOwed().find(path);
    return owed != AllOwed().end() ? &owed->second : nullptr;
}

void TwinFile::WriteOwed() {
    constexpr std::chrono::seconds kPause(2);
    static std::chrono::steady_clock::time_point s_lastFailure;
    if (AllOwed().empty() || std::chrono::steady_clock::now() - s_lastFailure < kPause) return;
    // Goes through a copy of the map, because Write erases from the original.
    for (const auto& [path, text] : std::map(AllOwed()))
        if (Write(path, text)) Log::Message("There is room for '{0}' again", path);
    if (!AllOwed().empty()) s_lastFailure = std::chrono::steady_clock::now();
}

std::optional<std::string> TwinFile::Read(const std::string& path, bool (*isWhole)(const std::string& text)) {
    // An owed text is newer than both the file and the copy.
    if (const std::string* owed = Owed(path)) return *owed;
    std::string text;
    if (Files::Read(path, text) && isWhole(text)) {
        // A task that is under way renews the copy itself.
        if (!Unfinished().contains(path)) ::RenewCopy(path, text);
        return text;
    }
    if (!Files::Read(CopyOf(path), text) || !isWhole(text)) return std::nullopt;
    Log::Warning("'{0}' is missing or damaged; its copy takes its place", path);
    // Brings the file back from the copy. If that fails, the text is owed, and the next Read still
    // finds it.
    Keep(path, text);
    return text;
}

void TwinFile::RenewCopy(const std::string& path) {
    std::string text;
    if (!Unfinished().contains(path) && Files::Read(path, text)) ::RenewCopy(path, text);
}

// The copy goes first: were it to outlive the file, it would take its place.
FileResult TwinFile::Delete(const std::string& path) {
    ::Finish(path);
    // An owed text would bring the file back at the next WriteOwed.
    AllOwed().erase(path);
    FileResult result = Files::Delete(CopyOf(path));
    return result ? Files::Delete(path) : result;
}

// With "120" in the copy, the text "12" counts as cut off, while an equal text doesn't. Write then
// renews the copy first, so that a shortened number isn't taken for a damaged one.
bool TwinFile::IsCutOff(const std::string& path, std::string_view text) {
    constexpr size_t kMaxSize = 1000;  // longer texts are records
    std::string copy;
    return Files::Read(CopyOf(path), copy, kMaxSize) && copy.size() > text.size() && copy.starts_with(text);
}

bool TwinFile::HasFinished() {
    // A game that repeats saves in the same frames on any disk, and rather waits for it.
    return Time::HasFixedSteps() || std::ranges::none_of(Unfinished(), [](const auto& writing) {
               // Waiting for zero seconds only asks for the state and doesn't block.
               return writing.second.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
           });
}

void TwinFile::Finish() {
    // This comes before the waiting, since each successful Write starts another task. The map is
    // emptied first, so what fails here isn't tried again.
    for (const auto& [path, text] : std::exchange(AllOwed(), {}))
        if (FileResult result = Write(path, text); !result) Log::Warning("'{0}' is lost: {1}", path, result.Reason());
    while (!Unfinished().empty()) ::Finish(std::string(Unfinished().begin()->first));
}
