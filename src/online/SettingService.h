#pragma once
#include "app/GameInputOperationModeEnum.h"
#include "app/SingletonBase.h"
#include "online/SettingData.h"

enum class SystemLanguage : int;

// The settings of the phone: the touch controls, for each of the two ways to play, and the language.
class SettingService : public SingletonBase<SettingService> {
public:
    void Init();

    // Those of the current way to play.
    ::SettingData* SettingData() const;
    static Ref<::SettingData> GetDefaultSettingData(GameInputOperationModeEnum mode);
    void InitDefaultSettingData();
    void ResetAllDefaultSetting();
    // Finds out where on this screen the controls are that the player hasn't moved.
    static void PlaceKeys(::SettingData& settings);
    // Old settings give way to the default ones.
    void CheckVersion();
    void SaveSettingVersion();
    void Save();

    void ApplyLanguage(SystemLanguage language);

private:
    Ref<::SettingData> m_Mode1SettingData = GetDefaultSettingData(GameInputOperationModeEnum::Default);
    Ref<::SettingData> m_Mode2SettingData = GetDefaultSettingData(GameInputOperationModeEnum::Advance);
};
