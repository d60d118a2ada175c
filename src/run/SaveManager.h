#pragma once
#include "engine/Core.h"
#include "engine/core/Value.h"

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
struct SaveManager {
    using SaveSlot = SaveManagerSaveSlot;
    using SaveType = SaveManagerSaveType;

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

    // Whether the file was written. The old one stays until the new one is complete.
    static bool Save(const Value& data, const SaveType& saveType, int playTimeMin, uint32_t versionNumber = 0,
                     std::optional<SaveSlot> overrideSaveSlot = {});
    // Whether there was a file that could be read. The updater makes what an older version wrote readable.
    static bool Load(const SaveType& saveType, Value& data, uint32_t expectedVersion = 0,
                     const std::function<std::string(const std::string& body, uint32_t version)>& versionUpdater = {},
                     std::optional<SaveSlot> overrideSaveSlot = {});

    static void DeleteCurrentSlotMidGameSave(std::optional<SaveSlot> overrideSaveSlot = {});
    static void DeleteData(const SaveType& saveType);
    static void DeleteAllBackups(const SaveType& saveType, std::optional<SaveSlot> overrideSaveSlot = {});
};
