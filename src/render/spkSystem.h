#pragma once
#include "engine/content/Resources.h"
#include "engine/core/Asset.h"

struct spkSystemAssetPlatform {
    std::string name;
    float scale = 1;
};

// Chooses among the variants that collections and fonts may have for devices of different resolutions.
class spkSystem : public Asset {
public:
    std::string currentPlatform;

    // "spk/spkSystem", or an empty one.
    static spkSystem* inst();

    // The guid that stands at the place of the current platform, else the first one.
    const std::string& ChooseGUID(const std::vector<std::string>& platforms,
                                  const std::vector<std::string>& guids) const;
    // Null when there is none.
    template <class T>
    static T* LoadResourceByGUID(const std::string& guid) {
        return Resources::Load<T>("spk/spk_" + guid);
    }
};
