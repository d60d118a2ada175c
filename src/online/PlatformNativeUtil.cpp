#include "online/PlatformNativeUtil.h"

#include "engine/core/NotBuiltYet.h"

void PlatformNativeUtil::ScanFile(const std::vector<std::string>& paths) { NotBuiltYet(); }
