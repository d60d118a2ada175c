/*
 * Keeps a list of ended runs on the device until the cloud has been told of them. Add notes a
 * seed, and TellCloud later makes one marker in the cloud for each noted seed, strikes those seeds
 * off the list and clears away old copies. Contains is the other side: it looks among the cloud's
 * copies for the marker of a run.
 */
#include "online/EndedRuns.h"

#include "engine/content/Files.h"
#include "engine/core/JsonRecords.h"
#include "online/GameSaveService.h"
#include "online/SDKEntry.h"
#include "run/PlayerPrefs.h"
#include "run/SaveManager.h"
#include "run/SettingDataKey.h"

static GameSaveService& Service() { return *GameSaveService::Instnace(); }

// What the cloud hasn't heard yet.
static std::string OwedKey() { return SaveManager::KeyOf(SettingDataKey::EndedRuns); }

static std::vector<int> Owed() {
    std::vector<int> seeds;
    try {
        // A missing entry reads as an empty list. Unreadable text is logged and not thrown, so it
        // can't stop a run from being noted.
        ReadJson(PlayerPrefs::GetString(OwedKey(), "[]"), seeds);
    } catch (const DataError& error) {
        Log::Warning("The ended runs are forgotten: {0}", error.text);
    }
    return seeds;
}

static void SetOwed(const std::vector<int>& seeds) {
    PlayerPrefs::SetString(OwedKey(), WriteJson(seeds));
    PlayerPrefs::Save();
}

void EndedRuns::Add(int seed) {
    constexpr size_t kMost = 5;
    if (!SDKEntry::HasService()) return;
    std::vector<int> seeds = Owed();
    seeds.push_back(seed);
    // The oldest seed makes room: with 1 to 5 noted, adding 6 leaves 2 to 6.
    if (seeds.size() > kMost) seeds.erase(seeds.begin());
    SetOwed(seeds);
}

// The saved run goes with it, unless another device has begun a new one. Only the latest few are remembered.
Task<> EndedRuns::TellCloud() {
    static constexpr const char* kFile = "EndedRun";
    static constexpr size_t kRemembered = 8;
    const std::vector<int> seeds = Owed();
    if (seeds.empty() || !SDKEntry::HasService()) co_return;
    const std::string key = SaveManager::KeyOf(SettingDataKey::BattleGameSaveLocalVersion);
    const std::string known = PlayerPrefs::GetString(key, "V0");
    std::vector<SDKGameSaveData> copies = co_await Service().QueryRemoteGameSaveForAll();
    const std::string version = GameSaveService::NextVersion(copies, std::string(Prefix), known);
    // One small file serves for all markers, as the seed is in the marker's name and the version
    // beside it.
    Files::Write(Service().GetLocalCloudTempFilePath(kFile), "ended");
    for (int seed : seeds)
        co_await Service().CreateRemoteGameSave(std::string(Prefix) + std::to_string(seed), version, kFile, false);
    // Read again because Add may have run during the waits. If 7 and 8 were told and 9 came
    // meanwhile, 9 stays. If a call above throws, the list is untouched and the seeds are told
    // next time.
    std::vector<int> left = Owed();
    std::erase_if(left, [&](int seed) { return std::ranges::count(seeds, seed) > 0; });
    SetOwed(left);
    GameSaveService::Know(key, version);

    // The copies were queried before the new markers were made, so those are counted in advance.
    // With 2 new and 9 old markers, the 6 newest old ones stay and 3 are deleted.
    size_t remembered = seeds.size();
    // Newest first, so that the count below runs out on the oldest markers.
    std::ranges::stable_sort(copies, std::greater(),
                             [](const SDKGameSaveData& copy) { return copy.GameSave.CreatedAt; });
    for (const SDKGameSaveData& copy : copies) {
        const std::string& name = copy.GameSave.Name;
        // The saved run is deleted only if its version isn't later than the one this device knew
        // before; a later one belongs to a run begun elsewhere.
        const bool isOldRun =
            name == GameSaveService::SavedRun && GameSaveService::CompareVersion(known, copy.GameSave.Summary) >= 0;
        if (isOldRun || (name.starts_with(Prefix) && ++remembered > kRemembered))
            co_await SDKEntry::DeleteGameSave(copy);
    }
}

bool EndedRuns::Contains(const std::vector<SDKGameSaveData>& copies, int seed, std::string_view version) {
    const std::string name = std::string(Prefix) + std::to_string(seed);
    return std::ranges::any_of(copies, [&](const SDKGameSaveData& copy) {
        // The marker must be strictly later than the given version; one of the same version
        // doesn't count.
        return copy.GameSave.Name == name && GameSaveService::CompareVersion(version, copy.GameSave.Summary) < 0;
    });
}
