#include "engine/content/FolderClaim.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/content/Files.h"
#include "engine/core/SystemFolders.h"

// The system lets go of the lock with the program, however that ends. Where files can't be locked, as on some disks of
// a network, everybody may play.
bool FolderClaim::Take(float patience) {
    std::error_code ignored;
    std::filesystem::create_directories(Files::PersistentFolder(), ignored);
    const std::string path = Files::PersistentFolder() + "/lock";
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (file < 0) return true;
    SystemFolders::LeaveToOwner(path);
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<float>(patience);
    while (flock(file, LOCK_EX | LOCK_NB) != 0) {
        const bool isTaken = errno == EWOULDBLOCK;
        if (isTaken && Clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            continue;
        }
        close(file);
        return !isTaken;
    }
    return true;
}
