#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

// Whether an operation on files worked, and if not, why.
class FileResult {
public:
    FileResult() = default;
    explicit FileResult(std::string reason) : m_reason(std::move(reason)) {}
    explicit FileResult(const std::error_code& error);

    explicit operator bool() const { return m_reason.empty(); }
    const std::string& Reason() const { return m_reason; }
    bool IsDiskFull() const { return m_isDiskFull; }

private:
    std::string m_reason;
    bool m_isDiskFull = false;
};

// The game's own files, which are nobody else's business. A path is relative to the persistent folder, or begins with
// one of the two folders; any other is refused, and so is one that leaves the folder through "..".
struct Files {
    // Where the game keeps what it writes, and where its content lies; without a slash at the end.
    static const std::string& PersistentFolder();
    static const std::string& ShippedFolder();
    static void SetPersistentFolder(std::string path);
    static void SetShippedFolder(std::string path);

    static bool Exists(std::string_view path);
    // Refuses what is larger, for files that may come from anywhere.
    static FileResult Read(std::string_view path, std::string& text, size_t maxSize = SIZE_MAX);
    // Puts the whole text on the disk, or leaves the file as it was. Makes missing folders.
    static FileResult Write(std::string_view path, std::string_view text);
    // As Write, but without waiting for the disk: if the device loses its power soon, the text may be lost.
    static FileResult WriteQuickly(std::string_view path, std::string_view text);
    // Waits until the file is on the disk.
    static FileResult Flush(std::string_view path);
    // Both replace what is there, without waiting for the disk.
    static FileResult Copy(std::string_view from, std::string_view to);
    static FileResult Move(std::string_view from, std::string_view to);
    // Works as well when there is no such file.
    static FileResult Delete(std::string_view path);
    static FileResult MakeFolder(std::string_view path);
    // The names of the files in a folder, sorted; none when there is no such folder.
    static std::vector<std::string> Names(std::string_view folder);
};
