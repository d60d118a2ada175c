/*
 * Finds and makes the folder for saved data, trying the candidate places in order until Make
 * succeeds or fails only for lack of room. Make works from the top down and hands each folder it
 * creates to LeaveToOwner, so ownership passes from one level to the next.
 */
#include "engine/core/SystemFolders.h"

#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <vector>

namespace fs = std::filesystem;

static fs::path FolderOf(const char* variable) {
    const char* value = std::getenv(variable);
    return value ? value : "";
}

// The best one first. A relative one would lead to wherever the program was started.
static std::vector<fs::path> PlacesForData() {
    const fs::path belowHome = ".local/share";
    // Without HOME the second place is just ".local/share", which is relative and is erased below.
    std::vector<fs::path> places{FolderOf("XDG_DATA_HOME"), FolderOf("HOME") / belowHome};
    if (const passwd* user = getpwuid(getuid())) places.push_back(user->pw_dir / belowHome);
    std::erase_if(places, [](const fs::path& place) { return !place.is_absolute(); });
    // No folder can be made beneath a device file, so Make fails there.
    if (places.empty()) places.emplace_back("/dev/null");
    return places;
}

std::string SystemFolders::ForData() {
    std::vector<fs::path> folders = PlacesForData();
    for (fs::path& folder : folders) {
        folder = (folder / "tombrel").lexically_normal();
        // Once there is room, it is this one.
        if (const std::error_code error = Make(folder); !error || IsDiskFull(error)) return folder;
    }
    // Nothing could be made, so the preferred place is returned although it doesn't exist.
    return folders.front();
}

std::string SystemFolders::OfProgram() { return fs::read_symlink("/proc/self/exe").parent_path().string(); }

std::error_code SystemFolders::Make(const std::string& folder) {
    const fs::path path = folder;
    std::error_code ignored;
    // The recursion ends at the first folder that exists, or at the empty parent of a relative
    // path.
    if (path.empty() || fs::is_directory(path, ignored)) return {};
    if (const std::error_code error = Make(path.parent_path())) return error;
    if (mkdir(path.c_str(), 0700) == 0) {
        LeaveToOwner(folder);
        return {};
    }
    // errno is kept at once, since the check that follows may change it.
    const std::error_code error(errno, std::generic_category());
    return fs::is_directory(path, ignored) ? std::error_code() : error;  // another program was quicker
}

void SystemFolders::LeaveToOwner(const std::string& path) {
    struct stat above;
    if (geteuid() != 0 || stat(fs::path(path).parent_path().c_str(), &above) != 0) return;
    [[maybe_unused]] const int ignored = lchown(path.c_str(), above.st_uid, above.st_gid);
}

bool SystemFolders::IsDiskFull(const std::error_code& error) {
    // A used-up quota of the user counts as a full disk.
    return error.value() == ENOSPC || error.value() == EDQUOT;
}
