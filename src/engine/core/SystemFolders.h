#pragma once
#include <string>

// Folders of this machine, without a slash at the end.
namespace SystemFolders {
// Where programs of this game keep what they write. It is made, for its user alone; where there can be none, it is the
// root.
std::string ForData();
std::string OfProgram();
}  // namespace SystemFolders
