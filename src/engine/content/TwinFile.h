#pragma once
#include <optional>

#include "engine/content/Files.h"

// A file with a copy beside it, of which one is whole whatever happens. A new text is in place at once, so that nobody
// who plays waits for the disk: a thread brings it there, and then into the copy, which has the old text until then.
struct TwinFile {
    static std::string CopyOf(const std::string& path) { return path + ".temp"; }
    // Leaves the file as it was when it fails.
    static FileResult Write(const std::string& path, const std::string& text);
    // The same, but what can't be written is tried again until there is room for it, or the file gets another text.
    static FileResult Keep(const std::string& path, const std::string& text);
    // The text that waits for room, and counts as the file's until then; null when none does.
    static const std::string* Owed(const std::string& path);
    // Once a frame.
    static void WriteOwed();
    // The text that was kept last, from whichever of file and copy is whole; nothing when neither is.
    static std::optional<std::string> Read(const std::string& path, bool (*isWhole)(const std::string& text));
    // Where the game ended too early to do so, or somebody else changed the file. It must be known to be whole.
    static void RenewCopy(const std::string& path);
    // With the copy.
    static FileResult Delete(const std::string& path);
    // Whether the text is the beginning of the copy's: for texts that make sense without their end, as numbers do.
    static bool IsCutOff(const std::string& path, std::string_view text);
    // Whether all is on the disk: until then the next text for one of these files would have to wait.
    static bool HasFinished();
    // Waits until it is, and gives up what there is no room for.
    static void Finish();
};
