#pragma once

// Two programs that save in one folder would each write its own old state there.
namespace FolderClaim {
// Has the persistent folder for this program alone, until it ends. False while another one has it.
bool Take();
}  // namespace FolderClaim
