/*
 * Checks the installed content in the order in which it is needed: the folder, the ids of scenes,
 * then each pack but the sound banks. It stops at the first lack and returns its path.
 */
#include "engine/content/ShippedContent.h"

#include <filesystem>

#include "engine/content/ContentIds.h"
#include "engine/content/Files.h"
#include "engine/content/PackFile.h"
#include "engine/core/Log.h"

namespace {
// Without sounds the game is silent, and goes on.
bool IsSoundBank(const std::string& pack) { return pack.ends_with(".bnk"); }
}  // namespace

std::string ShippedContent::FindLack() {
    const std::string& folder = Files::ShippedFolder();
    if (!std::filesystem::is_directory(folder)) return folder;
    if (FindContentIds("scene").empty()) return folder + "/ids.json";
    for (const ContentId& pack : FindContentIds("pack")) {
        if (IsSoundBank(pack.path)) continue;
        const std::string path = Format("{0}/Assets/{1}", folder, pack.path);
        try {
            // Opening is the whole test: the result is dropped, and a DataError marks the pack as
            // unusable.
            PackFile::Open(path);
        } catch (const DataError& error) {
            Log::Error("{0}: {1}", path, error.text);
            return path;
        }
    }
    return {};
}
