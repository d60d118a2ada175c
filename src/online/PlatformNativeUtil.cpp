#include "online/PlatformNativeUtil.h"

#include "engine/core/Log.h"

// Only phones keep an index of their pictures; elsewhere the player is told where to look.
void PlatformNativeUtil::ScanFile(const std::vector<std::string>& paths) {
    for (const std::string& path : paths) Log::Message("{0}", path);
}
