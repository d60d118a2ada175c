#pragma once
#include "engine/Core.h"
#include "engine/core/JsonRecords.h"

ENUM(SaveManagerSaveSlot, A = 0, B = 1, C = 2, D = 3);

// One kind of save file. In the names, {0} is the slot and {1} the time played.
struct SaveManagerSaveType {
    std::string filePattern;
    std::string backupPattern;
    int backupCount = 0;       // 0 makes none
    int backupMinTimeMin = 0;  // minutes of play between two

    // The file's name for the current slot.
    std::string GetDefaultfilePattern() const;
};

// The save files of the account that is logged in. Without a slot of their own, calls mean the current one.
//
// Each file has a copy beside it, so that at any moment one of the two is whole. Where the file can't be read, its copy
// takes its place, then the newest backup that can.
struct SaveManager {
    using SaveSlot = SaveManagerSaveSlot;
    using SaveType = SaveManagerSaveType;
    // Makes what an older version wrote readable.
    using VersionUpdater = std::function<std::string(const std::string& body, uint32_t version)>;

    // In the names of all files, and of the copies in the cloud.
    static constexpr const char* Version = "20240524";

    static const SaveType GameSave_Single;
    static const SaveType GameSave_Multi;
    static const SaveType MetaCurrencyOverride;
    static const SaveType OptionsSave;
    static const SaveType MidGameSave;
    // The one of the two that belongs to the mode that is played.
    static const SaveType& GameSave();

    static inline SaveSlot CurrentSaveSlot = SaveSlot::A;
    // Wishes that are granted when the last game manager goes: another slot, and empty statistics.
    static inline std::optional<SaveSlot> TargetSaveSlot;
    static inline bool ResetSaveSlot = false;
    static inline bool PreventMidgameSaveDeletionOnExit = false;

    // Comes first; later calls do nothing.
    static void Init();
    static void ChangeSlot(SaveSlot slot);
    static std::string GetPersonalSavePath();
    // Of a stored setting that each slot of each account has for itself.
    static std::string KeyOf(const char* key);

    // Whether the file was written; else the old one stays until there is room. The data is an object with a CLASS
    // line, or a number.
    template <class T>
    static bool Save(const T& data, const SaveType& saveType, int playTimeMin, uint32_t versionNumber = 0,
                     std::optional<SaveSlot> overrideSaveSlot = {}) {
        return SaveBody(WriteJson(data, 4), saveType, playTimeMin, versionNumber, overrideSaveSlot);
    }
    // Whether there was a file that could be read: into a new object for a Ref, else into a number.
    template <class T>
    static bool Load(const SaveType& saveType, T& data, uint32_t expectedVersion = 0,
                     const VersionUpdater& versionUpdater = {}, std::optional<SaveSlot> overrideSaveSlot = {}) {
        data = {};
        auto read = [&](const std::string& body) { data = ReadBody<T>(body); };
        return LoadBody(read, saveType, expectedVersion, versionUpdater, overrideSaveSlot);
    }
    // Whether the text of a file that comes from elsewhere could be loaded.
    template <class T>
    static bool IsSaveOf(const std::string& text) {
        return CanRead(text, ReadBody<T>);
    }

    // What it holds; nothing when it couldn't be loaded.
    template <class T>
    static std::optional<T> Read(const std::string& text) {
        std::optional<T> data;
        CanRead(text, [&data](const std::string& body) { data = ReadBody<T>(body); });
        return data;
    }

    // Whether this account has played with the current slot here, even if the file can't be read.
    static bool HasFile(const SaveType& saveType);
    static void DeleteCurrentSlotMidGameSave(std::optional<SaveSlot> overrideSaveSlot = {});
    static void DeleteData(const SaveType& saveType);
    static void DeleteAllBackups(const SaveType& saveType, std::optional<SaveSlot> overrideSaveSlot = {});
    // Without overwriting, a file that is there already stays.
    static void SafeMove(const std::string& oldPath, const std::string& newPath, bool allowOverwriting = true);
    // From one folder to another, where those of the same time stay.
    static void SafeMoveBackups(const SaveType& saveType, const std::string& oldPath, const std::string& newPath,
                                std::optional<SaveSlot> overrideSaveSlot = {});
    // 0 when there is none.
    static int GetLatestBackupPlaytimeMinutes(const SaveType& saveType, std::optional<SaveSlot> overrideSaveSlot = {});

    static inline bool s_hasBeenInitialized = false;

private:
    // Throws DataError when the body isn't what it should be.
    using BodyReader = std::function<void(const std::string& body)>;
    template <class T>
    static T ReadBody(const std::string& body) {
        T data = {};
        ReadJson(body, data);
        if constexpr (requires { data.Get(); })
            if (!data) throw DataError{"it holds nothing"};
        return data;
    }

    static bool CanRead(const std::string& text, const BodyReader& read);
    static bool SaveBody(std::string body, const SaveType& saveType, int playTimeMin, uint32_t versionNumber,
                         std::optional<SaveSlot> slot);
    static bool LoadBody(const BodyReader& read, const SaveType& saveType, uint32_t expectedVersion,
                         const VersionUpdater& versionUpdater, std::optional<SaveSlot> slot);
};
