/*
 * Finds the settings that name the current platform and picks the matching guid from a pair of
 * parallel lists.
 */
#include "render/spkSystem.h"

RECORD(spkSystemAssetPlatform, name, scale);
CLASS(spkSystem, Asset, currentPlatform);

spkSystem* spkSystem::inst() {
    // Made once and kept for good, so the plain pointer returned stays valid when the resource
    // isn't found.
    static const Ref<spkSystem> empty = New<spkSystem>();
    spkSystem* found = Resources::Load<spkSystem>("spk/spkSystem");
    return found ? found : empty.Get();
}

const std::string& spkSystem::ChooseGUID(const std::vector<std::string>& platforms,
                                         const std::vector<std::string>& guids) const {
    static const std::string none;
    // With platforms {"1x", "2x"} and "2x" current, place is 1 and guids[1] is taken. A platform
    // not in the list gives platforms.size(), which is past the end of an equally long guids, so
    // the first guid is used. An empty guid at the place falls back likewise.
    size_t place = std::ranges::find(platforms, currentPlatform) - platforms.begin();
    if (place < guids.size() && !guids[place].empty()) return guids[place];
    return guids.empty() ? none : guids[0];
}
