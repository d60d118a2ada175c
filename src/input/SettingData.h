#pragma once
#include "engine/core/Dictionary.h"
#include "input/SettingKeyData.h"

// How the game is played on a touch screen.
class SettingData : public Object {
public:
    bool IsLeftJoystickFixed = false;  // it doesn't jump to the finger
    bool IsManualFire = false;         // the right stick aims
    bool IsPushAutoAim = false;        // it may aim although the game does so otherwise
    bool IsManualRoll = false;         // a stick for rolling instead of a button
    bool IsShotRoll = false;           // the fire control rolls too
    bool IsSwipeRoll = false;
    bool IsLeftRoll = false;  // one more control for rolling, on the left
    bool IsSmoothMove = false;

    int GetSettingKeyCount() const { return static_cast<int>(m_SettingDataDict.Count()); }
    // Null for a control that has none.
    SettingKeyData* GetSettingKeyData(TouchKeyType keyType) const;
    void SetSettingKeyData(TouchKeyType keyType, SettingKeyData* keyData);
    // The places and looks of all controls, but not the ways to play.
    void TakeKeysOf(const SettingData& other);
    // The ways to play alone.
    void TakeFlagsOf(const SettingData& other);

    Ref<SettingData> CopySelf() const;
    bool Equals(const SettingData* other) const;

    // As it is stored. What can't be read leaves the settings half filled, and the answer is false.
    std::string Serialize() const;
    bool Deserialize(const std::string& data);

    SettingKeyData* LeftJoystickKeyData() const { return GetSettingKeyData(TouchKeyType::LeftJoystick); }
    SettingKeyData* BlankKeyData() const { return GetSettingKeyData(TouchKeyType::BlankBtn); }
    SettingKeyData* ReloadKeyData() const { return GetSettingKeyData(TouchKeyType::ReLoadBtn); }
    SettingKeyData* FireKeyData() const { return GetSettingKeyData(TouchKeyType::FireBtn); }
    SettingKeyData* RightRollKeyData() const { return GetSettingKeyData(TouchKeyType::RightRollBtn); }
    SettingKeyData* FuncKeyData() const { return GetSettingKeyData(TouchKeyType::FuncBtn); }
    SettingKeyData* LeftRollKeyData() const { return GetSettingKeyData(TouchKeyType::RollBtn); }
    SettingKeyData* UseItemBtnData() const { return GetSettingKeyData(TouchKeyType::UseItemBtn); }
    SettingKeyData* OldUseItemBtnData() const { return GetSettingKeyData(TouchKeyType::OldUseItemBtn); }
    SettingKeyData* OldUseWeaponData() const { return GetSettingKeyData(TouchKeyType::OldUseWeapon); }

private:
    Dictionary<TouchKeyType, Ref<SettingKeyData>> m_SettingDataDict;
};
