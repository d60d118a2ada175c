/*
 * Gives the game files in two folders: the persistent one to read and write, the shipped one to
 * read only. Resolve turns each given path into a full one or refuses it, before the disk is
 * touched. Writing goes through Replace, which fills a file beside the target and renames it.
 * Failures come back as a FileResult, except from Exists and Names, which answer false or an empty
 * list.
 */
#include "engine/content/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/core/SystemFolders.h"

namespace fs = std::filesystem;

namespace {
std::string s_persistentFolder, s_shippedFolder;

bool IsBelow(const fs::path& path, const std::string& folder) {
    // From /a, /a/b is "b", but /ab is "../ab" and so outside, though it begins with the same
    // letters. The folder itself is "." and counts as inside.
    fs::path inside = path.lexically_relative(fs::path(folder).lexically_normal());
    return !inside.empty() && *inside.begin() != "..";
}

// The full path; empty when the game has no business there.
fs::path Resolve(std::string_view path, bool isForWriting) {
    // Relative paths start at the persistent folder, absolute ones replace it. Dots are resolved
    // before the comparison, so "x/../../y" is seen as leading out.
    fs::path full = (fs::path(Files::PersistentFolder()) / path).lexically_normal();
    if (IsBelow(full, Files::PersistentFolder())) return full;
    if (!isForWriting && IsBelow(full, Files::ShippedFolder())) return full;
    return {};
}

FileResult Refuse(std::string_view path) {
    return FileResult(Format("'{0}' lies outside of the game's folders", path));
}
// Must be called right after the failure, before another call changes errno.
FileResult LastError() { return FileResult(std::error_code(errno, std::generic_category())); }

FileResult WriteAll(const fs::path& path, std::string_view text, bool isOnDisk) {
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return LastError();
    // A write may take only a part, or be interrupted by a signal; both go on with the rest.
    while (!text.empty()) {
        ssize_t written = write(file, text.data(), text.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) break;
        text.remove_prefix(static_cast<size_t>(written));
    }
    bool isWritten = text.empty() && (!isOnDisk || fsync(file) == 0);
    // Taken before close, which may set errno itself.
    FileResult result = isWritten ? FileResult() : LastError();
    close(file);
    return result;
}

// By a file beside it, so that it changes as a whole.
FileResult Replace(std::string_view path, std::string_view text, bool isOnDisk) {
    fs::path full = Resolve(path, true);
    if (full.empty()) return Refuse(path);
    std::error_code error = SystemFolders::Make(full.parent_path());
    if (error) return FileResult(error);
    fs::path temporary = full;
    temporary += ".new";
    // In the same folder, so the rename stays within one file system. With isOnDisk the bytes are
    // on disk before the name points to them.
    FileResult result = WriteAll(temporary, text, isOnDisk);
    if (result) {
        SystemFolders::LeaveToOwner(temporary);
        fs::rename(temporary, full, error);
        result = FileResult(error);
    }
    // The old file is untouched after a failure; only the unfinished one goes. The result already
    // holds the reason, so error can be used again.
    if (!result) fs::remove(temporary, error);
    return result;
}
}  // namespace

FileResult::FileResult(const std::error_code& error)
    : m_reason(error ? error.message() : ""), m_isDiskFull(SystemFolders::IsDiskFull(error)) {}

const std::string& Files::PersistentFolder() {
    if (s_persistentFolder.empty()) s_persistentFolder = SystemFolders::ForData();
    return s_persistentFolder;
}

// Beside the program, or, for programs that lie deeper in the build's folder, above it.
const std::string& Files::ShippedFolder() {
    if (!s_shippedFolder.empty()) return s_shippedFolder;
    const fs::path program = SystemFolders::OfProgram();
    const fs::path beside = program / "data", above = program.parent_path() / "data";
    // If neither folder exists, the one beside the program is named.
    const bool isAbove = !fs::is_directory(beside) && fs::is_directory(above);
    return s_shippedFolder = (isAbove ? above : beside).string();
}

void Files::SetPersistentFolder(std::string path) {
    // Resolve compares texts, so the folder must be absolute and without dots, and a later change
    // of the working directory mustn't move it.
    s_persistentFolder = fs::absolute(path).lexically_normal().string();
}
void Files::SetShippedFolder(std::string path) { s_shippedFolder = fs::absolute(path).lexically_normal().string(); }

bool Files::Exists(std::string_view path) {
    fs::path full = Resolve(path, false);
    std::error_code error;
    return !full.empty() && fs::exists(full, error);
}

FileResult Files::Read(std::string_view path, std::string& text, size_t maxSize) {
    fs::path full = Resolve(path, false);
    if (full.empty()) return Refuse(path);
    std::error_code error;
    // A folder can be opened like a file, so it has to be told apart first.
    if (fs::is_directory(full, error)) return FileResult(std::make_error_code(std::errc::is_a_directory));
    std::ifstream file(full, std::ios::binary);
    if (!file) return LastError();
    // Checked before anything is read into memory. If the size can't be found out, the largest
    // number comes back, and the file is refused too.
    if (maxSize < SIZE_MAX && fs::file_size(full, error) > maxSize)
        return FileResult(Format("it is larger than {0} bytes", maxSize));
    text.assign(std::istreambuf_iterator<char>(file), {});
    return file.bad() ? FileResult("it can't be read") : FileResult();
}

FileResult Files::Write(std::string_view path, std::string_view text) { return Replace(path, text, true); }
FileResult Files::WriteQuickly(std::string_view path, std::string_view text) { return Replace(path, text, false); }

// Puts on disk what WriteQuickly left to the system, for example once after many files.
FileResult Files::Flush(std::string_view path) {
    fs::path full = Resolve(path, true);
    if (full.empty()) return Refuse(path);
    int file = open(full.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return LastError();
    FileResult result = fsync(file) == 0 ? FileResult() : LastError();
    close(file);
    return result;
}

// Goes through memory as a whole. The source may be a shipped file, and a target that exists is
// replaced in one step.
FileResult Files::Copy(std::string_view from, std::string_view to) {
    std::string text;
    if (FileResult result = Read(from, text); !result) return result;
    return WriteQuickly(to, text);
}

FileResult Files::Move(std::string_view from, std::string_view to) {
    // Both ends count as writing, since the source vanishes; shipped files can't be moved.
    fs::path source = Resolve(from, true), target = Resolve(to, true);
    if (source.empty()) return Refuse(from);
    if (target.empty()) return Refuse(to);
    std::error_code error;
    fs::rename(source, target, error);
    return FileResult(error);
}

FileResult Files::Delete(std::string_view path) {
    fs::path full = Resolve(path, true);
    if (full.empty()) return Refuse(path);
    std::error_code error;
    // Without this an empty folder would be removed. A file that isn't there is no error.
    if (fs::is_directory(full, error)) return FileResult(std::make_error_code(std::errc::is_a_directory));
    fs::remove(full, error);
    return FileResult(error);
}

FileResult Files::MakeFolder(std::string_view path) {
    fs::path full = Resolve(path, true);
    if (full.empty()) return Refuse(path);
    return FileResult(SystemFolders::Make(full));
}

std::vector<std::string> Files::Names(std::string_view folder) {
    std::vector<std::string> names;
    std::error_code error;
    // A refused or missing folder only sets error, and the list stays empty.
    for (const auto& file : fs::directory_iterator(Resolve(folder, false), error))
        if (file.is_regular_file(error)) names.push_back(file.path().filename().string());
    // The system gives names in no fixed order.
    std::sort(names.begin(), names.end());
    return names;
}
