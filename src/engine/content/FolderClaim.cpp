#include "engine/content/FolderClaim.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

#include "engine/content/Files.h"

// The system lets go of the lock with the program, however that ends. Where files can't be locked, as on some disks of
// a network, everybody may play.
bool FolderClaim::Take() {
    std::error_code ignored;
    std::filesystem::create_directories(Files::PersistentFolder(), ignored);
    const int file = open((Files::PersistentFolder() + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0) return true;
    const bool isTaken = errno == EWOULDBLOCK;
    close(file);
    return !isTaken;
}
