#pragma once
#include "core/ComponentBase.h"

// The stored settings of the online layer. What is missing reads as 0, false or an empty text.
class SettingComponent : public ComponentBase {
public:
    // Null until the shell starts.
    static inline constinit Question<SettingComponent*()> Instance{[]() -> SettingComponent* { return nullptr; }};

    bool HasKey(const std::string& key) const;
    std::string GetString(const std::string& key) const;
    int GetInt(const std::string& key) const;
    float GetFloat(const std::string& key) const;
    bool GetBool(const std::string& key) const { return GetInt(key) == 1; }
    void SetString(const std::string& key, const std::string& value);
    void SetInt(const std::string& key, int value);
    void SetFloat(const std::string& key, float value);
    void SetBool(const std::string& key, bool value) { SetInt(key, value); }
    void Save();
};
