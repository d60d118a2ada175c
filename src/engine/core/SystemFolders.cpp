#include "engine/core/SystemFolders.h"

#include <sys/stat.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

static bool Make(const fs::path& folder) {
    if (folder == folder.root_path()) return true;
    return Make(folder.parent_path()) && (mkdir(folder.c_str(), 0700) == 0 || errno == EEXIST);
}

static fs::path FolderOf(const char* variable) {
    const char* value = std::getenv(variable);
    return value ? value : "";
}

std::string SystemFolders::ForData() {
    fs::path data = FolderOf("XDG_DATA_HOME");
    if (const fs::path home = FolderOf("HOME"); data.empty() && !home.empty()) data = home / ".local/share";
    const fs::path folder = (data / "tombrel").lexically_normal();
    return !data.empty() && Make(folder) ? folder.string() : "";
}

std::string SystemFolders::OfProgram() { return fs::read_symlink("/proc/self/exe").parent_path().string(); }
