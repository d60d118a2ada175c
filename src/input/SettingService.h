#pragma once
#include "core/SingletonBase.h"
#include "input/GameInputOperationModeEnum.h"
#include "input/SettingData.h"

enum class SystemLanguage : int;

// The settings of the phone: the touch controls, for each of the two ways to play, and the language. Whoever changes
// them says when they are to be stored.
class SettingService : public SingletonBase<SettingService> {
public:
    static constexpr int SettingVersion = 65;

    void Init();
    void Save();

    // Those of the current way to play, or of a given one.
    ::SettingData* SettingData() const;
    ::SettingData* SettingData(GameInputOperationModeEnum mode) const;
    // Back to what it was.
    void RevertToOriginSetting(GameInputOperationModeEnum mode, const ::SettingData& origin);
    void ChangeInputMode(GameInputOperationModeEnum mode);

    // --- The usual settings ---

    static Ref<::SettingData> GetDefaultSettingData(GameInputOperationModeEnum mode);
    void InitDefaultSettingData();
    // Puts the controls of the current way to play back, or all else of one way to play, and stores that.
    void ResetDefaultSetting();
    void ResetModeSetting(GameInputOperationModeEnum mode);
    // Everything, without storing it.
    void ResetAllDefaultSetting();
    // Where a control is on this screen, in pixels: what players have moved keeps its part of the screen.
    static Vector2 PlaceOf(const SettingKeyData& key);

    // Old settings give way to the default ones.
    void CheckVersion();
    void SaveSettingVersion();

    // --- The language ---

    SystemLanguage CurrentLanguage() const { return m_CurrentLanguage; }
    void ApplyLanguage(SystemLanguage language);
    // Each account has options of its own, but the phone has one language. Without the shell the options keep theirs,
    // unless the program was begun in a language.
    void ApplyLanguageToOptions() const;

private:
    struct Mode;
    // Null for a number that is no way to play.
    const Mode* FindMode(GameInputOperationModeEnum mode) const;
    void LoadSettingData(const Mode& mode);
    void InitLanguage();
    void InitGameInputMode();

    Ref<::SettingData> m_Mode1SettingData = GetDefaultSettingData(GameInputOperationModeEnum::Default);
    Ref<::SettingData> m_Mode2SettingData = GetDefaultSettingData(GameInputOperationModeEnum::Advance);
    Ref<::SettingData> m_Mode1DefaultSettingData, m_Mode2DefaultSettingData;
    SystemLanguage m_CurrentLanguage{};
};
