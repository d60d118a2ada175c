#pragma once
#include <string>
#include <vector>

struct PlatformNativeUtil {
    // Lets the phone's gallery find the pictures.
    static void ScanFile(const std::vector<std::string>& paths);
};
