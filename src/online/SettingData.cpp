/*
 * Finds and replaces the data of touch controls by their type; a type without data gives null.
 */
#include "online/SettingData.h"

SettingKeyData* SettingData::GetSettingKeyData(TouchKeyType keyType) const {
    const Ref<SettingKeyData>* found = m_SettingDataDict.Find(keyType);
    return found ? found->Get() : nullptr;
}

void SettingData::SetSettingKeyData(TouchKeyType keyType, SettingKeyData* keyData) {
    m_SettingDataDict[keyType] = keyData;
}
