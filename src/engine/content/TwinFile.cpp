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

FileResult BringToDisk(const std::string& path, const std::string& text) {
    FileResult result = Files::Flush(path);
    return result ? Files::Write(TwinFile::CopyOf(path), text) : result;
}

void BringToDiskSoon(const std::string& path, const std::string& text) {
    Unfinished()[path] = std::async(BringToDisk, path, text);
}

void Finish(const std::string& path) {
    auto writing = Unfinished().extract(path);
    if (!writing) return;
    if (FileResult result = writing.mapped().get(); !result)
        Log::Warning("'{0}' may not outlast a loss of power: {1}", path, result.Reason());
}
}  // namespace

FileResult TwinFile::Write(const std::string& path, const std::string& text) {
    ::Finish(path);
    // Beside the old copy, the new text would look like a part of it.
    if (IsCutOff(path, text))
        if (FileResult result = Files::Write(CopyOf(path), text); !result) return result;
    FileResult result = Files::WriteQuickly(path, text);
    if (result) BringToDiskSoon(path, text);
    return result;
}

void TwinFile::RenewCopy(const std::string& path) {
    std::string text, copy;
    if (Unfinished().contains(path) || !Files::Read(path, text)) return;
    if (!Files::Read(CopyOf(path), copy) || copy != text) BringToDiskSoon(path, text);
}

// The copy goes first: were it to outlive the file, it would take its place.
FileResult TwinFile::Delete(const std::string& path) {
    ::Finish(path);
    FileResult result = Files::Delete(CopyOf(path));
    return result ? Files::Delete(path) : result;
}

bool TwinFile::IsCutOff(const std::string& path, std::string_view text) {
    constexpr size_t kMaxSize = 1000;  // longer texts are records
    std::string copy;
    return Files::Read(CopyOf(path), copy, kMaxSize) && copy.size() > text.size() && copy.starts_with(text);
}

bool TwinFile::HasFinished() {
    // A game that repeats saves in the same frames on any disk, and rather waits for it.
    return Time::HasFixedSteps() || std::ranges::none_of(Unfinished(), [](const auto& writing) {
               return writing.second.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
           });
}

void TwinFile::Finish() {
    while (!Unfinished().empty()) ::Finish(std::string(Unfinished().begin()->first));
}
