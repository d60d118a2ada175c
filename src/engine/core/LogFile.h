#pragma once
#include <string>

// Where the log goes when nobody watches it: whole to a file, and only errors to the terminal too.
namespace LogFile {
// Replaces the file, and keeps the one before it beside it. False when it can't be written; then all stays as it is.
bool Open(const std::string& path);
void Close();
}  // namespace LogFile
