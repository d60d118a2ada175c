#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

// What the build says of itself.
class BuildSOdata : public Asset {
public:
    std::string versionCode;
};
