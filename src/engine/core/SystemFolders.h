#pragma once
#include <string>
#include <system_error>

// Folders of this machine, without a slash at the end.
namespace SystemFolders {
// Where programs of this game keep what they write. It is made, for its user alone. Where there can be none, it is one
// that nobody can make, so that nothing is written anywhere else.
std::string ForData();
std::string OfProgram();

// With all folders above it, each for its user alone.
std::error_code Make(const std::string& folder);
// What root makes in a player's home, as with sudo, belongs to the player: else he couldn't read his saves any more.
void LeaveToOwner(const std::string& path);
// It would work, if only there were room.
bool IsDiskFull(const std::error_code& error);
}  // namespace SystemFolders
