/*
 * Writes and reads an account's save files, one of each kind per slot. SaveBody puts the version
 * line before the body, hands the text to TwinFile, and adds a backup when enough has been played
 * since the newest. LoadBody tries the text still owed to the disk, then the file, its copy and
 * the backups, and stops at the first that SaveReader can turn into data. Both refuse to work
 * until Init has chosen the slot. Where a call names no slot, CurrentSaveSlot decides at that
 * moment, so ChangeSlot redirects the calls that come after it.
 */
#include "run/SaveManager.h"

#include <charconv>
#include "core/GameWindows.h"

#include "core/CoroutineComponent.h"
#include "engine/content/Preferences.h"
#include "engine/content/TwinFile.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/SaveText.h"

// {1} has to stay at the end of a backup's name, since FindBackups reads all that follows the rest
// of the pattern as the time played.
const SaveManager::SaveType SaveManager::GameSave_Single{"Slot{0}_20240524.save", "Slot{0}_20240524.backup.{1}", 3, 45};
const SaveManager::SaveType SaveManager::GameSave_Multi{"Slot_Multi{0}_20240524.save",
                                                        "Slot_Multi{0}_20240524.backup.{1}", 3, 45};
const SaveManager::SaveType SaveManager::MetaCurrencyOverride{"MetaCurrencyOverride{0}_20240524.txt",
                                                              "MetaCurrencyOverride{0}_20240524.backup.{1}", 3, 45};
const SaveManager::SaveType SaveManager::OptionsSave{"Slot{0}_20240524.options", "", 0, 0};
const SaveManager::SaveType SaveManager::MidGameSave{"Active{0}_20240524.game", "Active{0}_20240524.backup.{1}", 0, 60};

namespace {
using SaveSlot = SaveManager::SaveSlot;
using SaveType = SaveManager::SaveType;

// Larger files are no saves; reading them could take all memory.
constexpr size_t kMaxSize = 8 << 20;

// Asked anew for each path, so a change of account changes the folder at once.
std::string AccountFolder() {
    std::string account = PlayerService::SelfPlayerObjectId();
    return account.empty() ? Files::PersistentFolder() : Files::PersistentFolder() + "/" + account;
}

std::string InSlot(const std::string& pattern, std::optional<SaveSlot> slot, const std::string& playTime = "") {
    return fmt::format(fmt::runtime(pattern), ToText(slot.value_or(SaveManager::CurrentSaveSlot)), playTime);
}

std::string PathOf(const SaveType& saveType, std::optional<SaveSlot> slot) {
    return AccountFolder() + "/" + InSlot(saveType.filePattern, slot);
}

struct Backup {
    int minutes = 0;
    std::string path;
};

// Minutes from "12h5m"; -1 when the text is anything else.
int ReadPlayTime(std::string_view text) {
    // from_chars leaves a number as it is when there are no digits or too many, so -1 remains and
    // the last test refuses the text.
    int hours = -1, minutes = -1;
    const char* end = text.data() + text.size();
    const char* place = std::from_chars(text.data(), end, hours).ptr;
    if (place == end || *place != 'h') return -1;
    place = std::from_chars(place + 1, end, minutes).ptr;
    // Just the m may be left: "12h5m" gives 12 * 60 + 5 = 725, while "12h5m.corrupt" gives -1 and
    // so is no backup.
    bool isWhole = end - place == 1 && *place == 'm';
    return isWhole && hours >= 0 && hours < 1'000'000 && minutes >= 0 && minutes < 1'000'000 ? hours * 60 + minutes
                                                                                             : -1;
}

// The longest played first.
std::vector<Backup> FindBackups(const SaveType& saveType, std::optional<SaveSlot> slot,
                                const std::string& folder = AccountFolder()) {
    std::vector<Backup> backups;
    if (saveType.backupCount == 0) return backups;
    std::string start = InSlot(saveType.backupPattern, slot);
    for (const std::string& name : Files::Names(folder)) {
        if (!name.starts_with(start)) continue;
        int minutes = ReadPlayTime(std::string_view(name).substr(start.size()));
        if (minutes >= 0) backups.push_back({minutes, folder + "/" + name});
    }
    // This order is relied on: DeleteBackups removes from the back, LoadBody tries from the front,
    // and GetLatestBackupPlaytimeMinutes reads the first.
    std::ranges::stable_sort(backups, std::ranges::greater(), &Backup::minutes);
    return backups;
}

void DeleteBackups(const SaveType& saveType, std::optional<SaveSlot> slot, size_t keptCount) {
    std::vector<Backup> backups = FindBackups(saveType, slot);
    while (backups.size() > keptCount) {
        if (FileResult result = Files::Delete(backups.back().path); !result)
            return Log::Warning("Failed to remove backup file: {0}", result.Reason());
        backups.pop_back();
    }
}

void MakeBackup(const std::string& text, const SaveType& saveType, int playTimeMin, std::optional<SaveSlot> slot) {
    // 125 minutes become "2h5m", the form that ReadPlayTime turns back into 125.
    std::string playTime = Format("{0}h{1}m", playTimeMin / 60, playTimeMin % 60);
    std::string path = AccountFolder() + "/" + InSlot(saveType.backupPattern, slot, playTime);
    FileResult result = Files::WriteQuickly(path, text);
    if (!result) Log::Warning("Failed to create new save backup: {0}", result.Reason());
    Log::Message("创建新存档备份完成！");
    // Comes after the write, so that the new backup is counted too: with three to keep, the least
    // played of four goes.
    DeleteBackups(saveType, slot, saveType.backupCount);
}

// A copy, not a move: the damaged file stays in its place until a later save replaces it, and
// HasFile still finds it.
void KeepCorrupt(const std::string& path) {
    Log::Warning("Save file corrupted!  Copying to a new file");
    if (FileResult result = Files::Copy(path, path + ".corrupt"); !result)
        Log::Warning("Failed to save off the corrupted file: {0}", result.Reason());
}

// Nobody sees it while a floor is loaded, and nobody shall play on for hours in vain.
FreeRoutine TellOfFailure(bool isDiskFull) {
    constexpr float kStay = 8;
    while (GameManager::HasInstance() && GameManager::Instance()->IsLoadingLevel()) co_await NextFrame();
    const std::string text = GameWindows::TextOf(isDiskFull ? "#T_CANT_SAVE" : "#T_CANT_SAVE_THERE");
    GameWindows::Tell({.text = Format(fmt::runtime(text), Files::PersistentFolder()), .stayTime = kStay});
}

// Unreadable stands for a file that can't be read or whose version line is wrong, Corrupt for a
// body that is cut off or can't be parsed. LoadBody has a copy of the damaged file made just for
// Corrupt.
enum class Outcome { Read, Unreadable, Corrupt };

struct SaveReader {
    std::function<void(const std::string& body)> readBody;
    uint32_t expectedVersion;
    SaveManager::VersionUpdater updater;

    Outcome Read(const std::string& path) const {
        std::string text;
        if (FileResult result = Files::Read(path, text, kMaxSize); !result) {
            Log::Warning("Failed to read save data: {0}", result.Reason());
            return Outcome::Unreadable;
        }
        return ReadText(path, text, TwinFile::IsCutOff(path, text));
    }

    Outcome ReadText(const std::string& path, const std::string& text, bool isCutOff) const {
        SaveText save;
        try {
            save = SaveText::Read(text);
        } catch (const DataError& number) {
            Log::Warning("filePath:{0} Failed to read save version number (expected [{1}], got [{2}]", path,
                         expectedVersion, number.text);
            return Outcome::Unreadable;
        }
        try {
            // Thrown before readBody, so that half a record doesn't reach the caller's data, and
            // inside the try, so that it ends as Corrupt.
            if (isCutOff) throw DataError{"it was cut off"};
            // With 3 expected, a body of version 2 goes through the updater first, while one of
            // version 3 or 4 is read as it is. A file without a version line counts as 0.
            readBody(updater && save.version < expectedVersion ? updater(save.body, save.version) : save.body);
            return Outcome::Read;
        } catch (const DataError& error) {
            Log::Warning("Failed to Deserialize the data.Err:{0}: {1}", path, error.text);
            return Outcome::Corrupt;
        }
    }
};
}  // namespace

std::string SaveManagerSaveType::GetDefaultfilePattern() const { return InSlot(filePattern, {}); }

const SaveManager::SaveType& SaveManager::GameSave() {
    return GameNetPortal::IsMultiplayerMode() || GameStatsManager::netMode > 1 ? GameSave_Multi : GameSave_Single;
}

void SaveManager::Init() {
    if (s_hasBeenInitialized) return;
    if (!Files::Exists(AccountFolder())) {
        Log::Warning("Manually create default save directory!");
        if (FileResult result = Files::MakeFolder(AccountFolder()); !result)
            Log::Warning("Failed to create default save directory: {0}", result.Reason());
    }
    int slot = Preferences::GetInt("saveslot");
    // A stored number outside 0 to 3 would name no slot, so 4 or -1 falls back to A.
    CurrentSaveSlot = slot >= 0 && slot <= static_cast<int>(SaveSlot::D) ? SaveSlot(slot) : SaveSlot::A;
    s_hasBeenInitialized = true;
}

void SaveManager::ChangeSlot(SaveSlot slot) {
    if (!s_hasBeenInitialized)
        Log::Error("Tried to change save slots before before SaveManager was initialized! {0}", ToText(slot));
    CurrentSaveSlot = slot;
    // Stored as the number of the slot, which Init reads at the next start, so the values in the
    // enum must stay as they are.
    Preferences::SetInt("saveslot", static_cast<int>(slot));
    Preferences::Save();
}

std::string SaveManager::GetPersonalSavePath() {
    std::string folder = AccountFolder();
    if (!Files::Exists(folder)) {
        Log::Message("创建用户存档文件夹:{0}", folder);
        Files::MakeFolder(folder);
    }
    return folder;
}

std::string SaveManager::KeyOf(const char* key) {
    const std::string ofAccount = PlayerService::KeyOf(key);  // the first slot's, since there was no other at first
    return CurrentSaveSlot == SaveSlot::A ? ofAccount : ofAccount + std::string(ToText(CurrentSaveSlot));
}

bool SaveManager::SaveBody(std::string body, const SaveType& saveType, int playTimeMin, uint32_t versionNumber,
                           std::optional<SaveSlot> slot) {
    if (!s_hasBeenInitialized) {
        Log::Error("Tried to save data before SaveManager was initialized! {0}", saveType.filePattern);
        return false;
    }
    std::string path = PathOf(saveType, slot), text = SaveText{versionNumber, std::move(body)}.Write();
    // Asked before Keep, which may change the answer. A text that was owed already means that an
    // earlier save failed, so the player isn't told again with each further try.
    const bool isKnown = TwinFile::Owed(path) != nullptr;
    if (FileResult result = TwinFile::Keep(path, text); !result) {
        Log::Warning("Failed to write new save data: {0}", result.Reason());
        if (!isKnown && CoroutineComponent::Instance())
            CoroutineComponent::Instance()->Run(TellOfFailure(result.IsDiskFull()));
        return false;
    }
    // With a newest backup of 90 minutes and 45 between two, the next comes at 135. Without any,
    // the latest counts as 0, so the first comes at 45. The count is tested first, which spares
    // kinds without backups the search.
    if (saveType.backupCount > 0 &&
        playTimeMin >= GetLatestBackupPlaytimeMinutes(saveType, slot) + saveType.backupMinTimeMin)
        MakeBackup(text, saveType, playTimeMin, slot);
    return true;
}

bool SaveManager::LoadBody(const BodyReader& read, const SaveType& saveType, uint32_t expectedVersion,
                           const VersionUpdater& versionUpdater, std::optional<SaveSlot> slot) {
    if (!s_hasBeenInitialized) {
        Log::Error("Tried to load data before SaveManager was initialized! {0}", saveType.filePattern);
        return false;
    }
    SaveReader reader{read, expectedVersion, versionUpdater};
    std::string path = PathOf(saveType, slot);
    // What is owed is newer than the file, so it goes first. It didn't come from the disk, so it
    // isn't cut off. If it doesn't parse, the file gets its chance.
    if (const std::string* owed = TwinFile::Owed(path); owed && reader.ReadText(path, *owed, false) == Outcome::Read)
        return true;
    std::vector<std::string> others{TwinFile::CopyOf(path)};
    if (Files::Exists(path)) {
        Outcome outcome = reader.Read(path);
        if (outcome == Outcome::Read) {
            // Not before the file has been read in full: renewing the copy earlier could put a
            // damaged text over the last whole one.
            TwinFile::RenewCopy(path);
            return true;
        }
        if (outcome == Outcome::Corrupt) KeepCorrupt(path);
        // Backups join in only where a file exists but can't be used. When it is gone, as after
        // DeleteData, an old backup doesn't bring it back.
        for (const Backup& backup : FindBackups(saveType, slot)) others.push_back(backup.path);
    }
    for (const std::string& other : others) {
        if (!Files::Exists(other) || reader.Read(other) != Outcome::Read) continue;
        Log::Warning("'{0}' is missing or damaged; the game goes on with '{1}'", path, other);
        return true;
    }
    return false;
}

bool SaveManager::HasFile(const SaveType& saveType) {
    const std::string path = PathOf(saveType, {});
    return TwinFile::Owed(path) || Files::Exists(path) || Files::Exists(TwinFile::CopyOf(path));
}

bool SaveManager::CanRead(const std::string& text, const BodyReader& read) {
    try {
        // No version is compared and no updater runs, so an older format passes only if its body
        // can still be read as it is.
        read(SaveText::Read(text).body);
        return true;
    } catch (const DataError& error) {
        Log::Warning("This is no save: {0}", error.text);
        return false;
    }
}

void SaveManager::DeleteCurrentSlotMidGameSave(std::optional<SaveSlot> overrideSaveSlot) {
    Log::Message("DELETING CURRENT MID GAME SAVE");
    // The statistics in memory give up the id of the save too, whichever slot is meant.
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->midGameSaveGuid.clear();
    if (FileResult result = TwinFile::Delete(PathOf(MidGameSave, overrideSaveSlot)); !result)
        Log::Warning("Failed to remove data file: {0}", result.Reason());
}

void SaveManager::DeleteData(const SaveType& saveType) {
    if (FileResult result = TwinFile::Delete(PathOf(saveType, {})); !result)
        Log::Warning("Failed to remove data file: {0}", result.Reason());
}

void SaveManager::DeleteAllBackups(const SaveType& saveType, std::optional<SaveSlot> overrideSaveSlot) {
    DeleteBackups(saveType, overrideSaveSlot, 0);
}

void SaveManager::SafeMove(const std::string& oldPath, const std::string& newPath, bool allowOverwriting) {
    if (!Files::Exists(oldPath) || (!allowOverwriting && Files::Exists(newPath))) return;
    std::string text;
    FileResult result = Files::Read(oldPath, text);
    // The old file goes only after the new one is written, so a step that fails leaves the old one
    // where it was.
    if (result) result = Files::Write(newPath, text);
    if (!result) return Log::Warning("Failed to move {0} to {1}: {2}", oldPath, newPath, result.Reason());
    if (result = Files::Delete(oldPath); !result)
        return Log::Warning("Failed to delete old file {0}: {1}", oldPath, result.Reason());
    Files::Delete(oldPath + ".bak");
}

void SaveManager::SafeMoveBackups(const SaveType& saveType, const std::string& oldPath, const std::string& newPath,
                                  std::optional<SaveSlot> overrideSaveSlot) {
    // FindBackups joins folder and name with a slash, so what starts at the last slash is the
    // file's name, ready to follow newPath. Where that name is taken, both files stay.
    for (const Backup& backup : FindBackups(saveType, overrideSaveSlot, oldPath))
        SafeMove(backup.path, newPath + backup.path.substr(backup.path.rfind('/')), false);
}

int SaveManager::GetLatestBackupPlaytimeMinutes(const SaveType& saveType, std::optional<SaveSlot> overrideSaveSlot) {
    std::vector<Backup> backups = FindBackups(saveType, overrideSaveSlot);
    return backups.empty() ? 0 : backups.front().minutes;
}
