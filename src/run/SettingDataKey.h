#pragma once

// The keys of the online layer's stored settings. PlayerService::KeyOf makes them an account's own, SaveManager::KeyOf
// those of its save slot.
struct SettingDataKey {
    static constexpr const char* LastGameIsTutorial = "LastGameIsTutorial";
    static constexpr const char* LastGameMode = "LastGameMode";
    static constexpr const char* LastLobbyId = "LastLobbyId";
    static constexpr const char* LastLobbyPassword = "LastLobbyPassword";
    static constexpr const char* LastLobbySecret = "LastLobbySecret";  // of the place there
    static constexpr const char* SettingVersionKey = "SettingVersionKey";
    static constexpr const char* SettingCurrentLanguageKey = "SettingCurrentLanguageKey";
    static constexpr const char* SettingInputOperationModeKey = "SettingInputOperationModeKeyV5";
    static constexpr const char* SettingMode1SettingData = "SettingMode1SettingDataV7";
    static constexpr const char* SettingMode2SettingData = "SettingMode2SettingDataV7";
    static constexpr const char* UserGameSaveLocalVersion = "UserGameSaveLocalVersion";
    static constexpr const char* UserGameSaveMultiLocalVersion = "UserGameSaveMultiLocalVersion";
    static constexpr const char* BattleGameSaveLocalVersion = "BattleGameSaveLocalVersion";
    static constexpr const char* PassedLevels = "PassedLevels";  // that the ranking hasn't got
    static constexpr const char* EndedRuns = "EndedRuns";        // of which the cloud hasn't heard
    static constexpr const char* UserMetaCurrencyLocalVersion = "UserMetaCurrencyLocalVersion";
    static constexpr const char* IsPassFirstShop = "IsPassFirstShop";
    static constexpr const char* IsPassFirstWardrobe = "IsPassFirstWardrobe";
    static constexpr const char* ShopDataSave = "ShopDataSave";
    static constexpr const char* WeekChallengeRewardDataSave = "WeekChallengeRewardDataSave";
};
