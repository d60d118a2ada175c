/*
 * Asks for all remote saves, sorts them by descending CreatedAt, picks the needless ones and
 * deletes these one after another. The picking relies on the sorting, since the first of each name
 * is spared.
 */
#include "online/SaveNeedlessHandler.h"

#include <unordered_set>

#include "online/GameSaveService.h"
#include "online/SDKEntry.h"

namespace {
constexpr std::string_view kInfo = "Info_", kGameSave = "GameSave20240524_";

bool MustBeAlone(const std::string& name) {
    return name == "ActiveA_20240524.game" || name == "MetaCurrencyOverride20240524.txt" || name.starts_with(kGameSave);
}

// The first one of each name stays.
std::vector<SDKGameSaveData> FindNeedless(const std::vector<SDKGameSaveData>& saves) {
    // Has to be complete before the second loop, which looks up saves that may come later in the
    // list than their info.
    std::unordered_set<std::string> names;
    std::vector<SDKGameSaveData> needless;
    for (const SDKGameSaveData& save : saves) {
        const bool isSurplus = !names.insert(save.GameSave.Name).second;
        if (isSurplus && MustBeAlone(save.GameSave.Name)) needless.push_back(save);
    }
    for (const SDKGameSaveData& save : saves) {
        const std::string& name = save.GameSave.Name;
        if (!name.starts_with(kInfo)) continue;
        const std::string shown = name.substr(kInfo.size());
        // "Info_GameSave20240524_1" stays while "GameSave20240524_1" exists. An info about a name
        // of another kind goes in any case. No save is listed twice, as no name that must be alone
        // starts with "Info_".
        if (!shown.starts_with(kGameSave) || !names.contains(shown)) needless.push_back(save);
    }
    return needless;
}
}  // namespace

Task<> SaveNeedlessHandler::DeleteNeedlessSaves() {
    std::vector<SDKGameSaveData> saves = co_await GameSaveService::Instnace()->QueryRemoteGameSaveForAll();
    // Saves of the same time keep the order in which they came.
    std::ranges::stable_sort(saves, std::greater(),
                             [](const SDKGameSaveData& save) { return save.GameSave.CreatedAt; });
    for (const SDKGameSaveData& save : FindNeedless(saves)) {
        co_await SDKEntry::DeleteGameSave(save);
        Log::Message("删除无用存档:{0}", save.GameSave.Name);
    }
}
