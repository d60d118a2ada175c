#include "run/SaveManager.h"

const SaveManager::SaveType SaveManager::GameSave_Single{"Slot{0}_20240524.save", "Slot{0}_20240524.backup.{1}", 3, 45};
const SaveManager::SaveType SaveManager::GameSave_Multi{"Slot_Multi{0}_20240524.save",
                                                        "Slot_Multi{0}_20240524.backup.{1}", 3, 45};
const SaveManager::SaveType SaveManager::MetaCurrencyOverride{"MetaCurrencyOverride{0}_20240524.txt",
                                                              "MetaCurrencyOverride{0}_20240524.backup.{1}", 3, 45};
const SaveManager::SaveType SaveManager::OptionsSave{"Slot{0}_20240524.options", "", 0, 0};
const SaveManager::SaveType SaveManager::MidGameSave{"Active{0}_20240524.game", "Active{0}_20240524.backup.{1}", 0, 60};

std::string SaveManagerSaveType::GetDefaultfilePattern() const { return NotBuiltYet(); }
const SaveManager::SaveType& SaveManager::GameSave() { return NotBuiltYet::Empty<SaveType>(); }
void SaveManager::Init() { NotBuiltYet(); }
void SaveManager::ChangeSlot(SaveSlot slot) { NotBuiltYet(); }
std::string SaveManager::GetPersonalSavePath() { return NotBuiltYet(); }
bool SaveManager::Save(const Value& data, const SaveType& saveType, int playTimeMin, uint32_t versionNumber,
                       std::optional<SaveSlot> overrideSaveSlot) {
    return NotBuiltYet();
}
bool SaveManager::Load(const SaveType& saveType, Value& data, uint32_t expectedVersion,
                       const std::function<std::string(const std::string& body, uint32_t version)>& versionUpdater,
                       std::optional<SaveSlot> overrideSaveSlot) {
    return NotBuiltYet();
}
void SaveManager::DeleteCurrentSlotMidGameSave(std::optional<SaveSlot> overrideSaveSlot) { NotBuiltYet(); }
void SaveManager::DeleteData(const SaveType& saveType) { NotBuiltYet(); }
void SaveManager::DeleteAllBackups(const SaveType& saveType, std::optional<SaveSlot> overrideSaveSlot) {
    NotBuiltYet();
}
