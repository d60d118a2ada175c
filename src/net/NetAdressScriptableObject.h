#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

struct NetAdressData {
    std::string regionId;
    std::string adressName;
};

// What the regions of the relay are called.
class NetAdressScriptableObject : public Asset {
public:
    std::vector<NetAdressData> allAdressData;
    // Empty for an unknown one.
    std::string GetAdressName(std::string_view regionId) const;
};
