/*
 * Keeps the touch controls' places and looks together with the ways to play, and turns both into
 * one text and back. The text has a JSON object for each control, in the order of the numbers of
 * TouchKeyType, then True or False for each flag in the order of kFlags, with # between them.
 * Reading goes by place alone, so both orders must stay as they are, and new flags belong at the
 * end of kFlags.
 */
#include "input/SettingData.h"

#include <sstream>

#include "engine/core/FieldType.h"
#include "engine/core/Value.h"

// In the order in which they are stored.
static constexpr bool SettingData::* kFlags[] = {&SettingData::IsLeftJoystickFixed, &SettingData::IsManualFire,
                                                 &SettingData::IsManualRoll,        &SettingData::IsShotRoll,
                                                 &SettingData::IsSwipeRoll,         &SettingData::IsLeftRoll,
                                                 &SettingData::IsSmoothMove,        &SettingData::IsPushAutoAim};
// Holds as long as OldUseWeapon has the highest number and the types run from 1 without a gap.
static constexpr int kKeyCount = static_cast<int>(TouchKeyType::OldUseWeapon);

SettingKeyData* SettingData::GetSettingKeyData(TouchKeyType keyType) const {
    const Ref<SettingKeyData>* found = m_SettingDataDict.Find(keyType);
    return found ? found->Get() : nullptr;
}

// Keeps the very object it is given, which is why TakeKeysOf passes copies: two settings would
// otherwise change each other's keys.
void SettingData::SetSettingKeyData(TouchKeyType keyType, SettingKeyData* keyData) {
    m_SettingDataDict[keyType] = keyData;
}

void SettingData::TakeKeysOf(const SettingData& other) {
    for (const auto& [type, key] : other.m_SettingDataDict) SetSettingKeyData(type, key->CopySelf());
}

void SettingData::TakeFlagsOf(const SettingData& other) {
    for (bool SettingData::* flag : kFlags) this->*flag = other.*flag;
}

Ref<SettingData> SettingData::CopySelf() const {
    auto copy = New<SettingData>();
    copy->TakeKeysOf(*this);
    copy->TakeFlagsOf(*this);
    return copy;
}

bool SettingData::Equals(const SettingData* other) const {
    // With equal counts it is enough to look for this side's keys on the other: a key that only
    // the other has would leave one of these missing there.
    if (!other || GetSettingKeyCount() != other->GetSettingKeyCount()) return false;
    for (const auto& [type, key] : m_SettingDataDict) {
        const SettingKeyData* otherKey = other->GetSettingKeyData(type);
        if (!otherKey || !key->Equals(*otherKey)) return false;
    }
    return std::ranges::all_of(kFlags, [&](auto flag) { return this->*flag == other->*flag; });
}

// --- As it is stored ---

static Value Written(float number) { return FieldTypeOf<float>.Write(&number); }

static Value Written(Vector2 vector) {
    Value value = Value::NewMap();
    value.Set("x", Written(vector.x));
    value.Set("y", Written(vector.y));
    return value;
}

static float ReadFloat(const Value& value) {
    if (!value.IsNumber()) throw DataError{"no number"};
    return static_cast<float>(value.AsFloat());
}
static Vector2 ReadVector(const Value& value) { return {ReadFloat(value["x"]), ReadFloat(value["y"])}; }

static std::string SerializeKeyData(const SettingKeyData& key) {
    Value value = Value::NewMap();
    value.Set("KeyType", static_cast<int>(key.KeyType));
    value.Set("KeyPosX", Written(key.KeyPosX));
    value.Set("KeyPosY", Written(key.KeyPosY));
    value.Set("KeyScaleLevel", key.KeyScaleLevel);
    value.Set("BaseSize", Written(key.BaseSize));
    value.Set("Transparent", Written(key.Transparent));
    value.Set("DefaultAnchorPosition", Written(key.DefaultAnchorPosition));
    // A control that wasn't moved is at 0, 0, which needs no screen; reading gives it a zero one.
    if (key.IsMoved()) value.Set("Screen", Written(key.Screen));
    return ToJson(value);
}

static Ref<SettingKeyData> DeserializeKeyData(std::string_view json) {
    const Value value = ParseJson(json);
    auto key = New<SettingKeyData>();
    key->KeyType = static_cast<TouchKeyType>(value["KeyType"].AsInt());
    const Value* screen = value.Find("Screen");  // older settings don't tell it
    key->SetPosition({ReadFloat(value["KeyPosX"]), ReadFloat(value["KeyPosY"])},
                     screen ? ReadVector(*screen) : Vector2());
    key->KeyScaleLevel = static_cast<int>(value["KeyScaleLevel"].AsInt());
    key->BaseSize = ReadVector(value["BaseSize"]);
    key->Transparent = ReadFloat(value["Transparent"]);
    key->DefaultAnchorPosition = ReadVector(value["DefaultAnchorPosition"]);
    return key;
}

// Every control from 1 to kKeyCount must have its data by now, since each is dereferenced.
std::string SettingData::Serialize() const {
    std::string text;
    for (int number = 1; number <= kKeyCount; ++number)
        text += SerializeKeyData(*GetSettingKeyData(static_cast<TouchKeyType>(number))) + "#";
    for (bool SettingData::* flag : kFlags) text += this->*flag ? "True#" : "False#";
    text.pop_back();
    return text;
}

bool SettingData::Deserialize(const std::string& data) {
    constexpr size_t kFlagsAtFirst = 5;  // the others came later
    std::vector<std::string> fields;
    std::istringstream stream(data);
    // Splitting like this needs JSON without a # in it, which holds for numbers and these fixed
    // names.
    for (std::string field; std::getline(stream, field, '#');) fields.push_back(field);
    // Too short a text is refused before anything has changed.
    if (fields.size() < kKeyCount + kFlagsAtFirst) return false;
    try {
        // A field that can't be read ends this with the keys before it already replaced and the
        // flags still as they were.
        for (int number = 1; number <= kKeyCount; ++number)
            SetSettingKeyData(static_cast<TouchKeyType>(number), DeserializeKeyData(fields[number - 1]));
    } catch (const DataError&) {
        return false;
    }
    // A flag that the text doesn't have keeps its value. With five in the text, i ends at 5, and
    // IsLeftRoll, IsSmoothMove and IsPushAutoAim stay.
    for (size_t i = 0; i < std::size(kFlags) && kKeyCount + i < fields.size(); ++i)
        this->*kFlags[i] = fields[kKeyCount + i] == "True";
    return true;
}
