#pragma once

// Two programs that save in one folder would each write its own old state there.
namespace FolderClaim {
// Has the persistent folder for this program alone, until it ends. Waits so many seconds for another one that has it
// and may be about to end; false when it goes on.
bool Take(float patience = 0);
}  // namespace FolderClaim
