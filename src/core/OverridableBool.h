#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A state that several sources may ask to change at once: it is the opposite of its base value until the last of them
// lets go. Durations are seconds; without one an override stays until it is removed.
class OverridableBool {
public:
    explicit OverridableBool(bool defaultValue) : BaseValue(defaultValue) {}

    bool BaseValue;
    bool Value() const { return m_overrides.empty() ? BaseValue : !BaseValue; }

    // Adds an override where the value isn't the base value, and removes it where it is.
    void SetOverride(std::string_view key, bool value, std::optional<float> duration = {});
    // An override that is there already keeps the longer time.
    void AddOverride(std::string_view key, std::optional<float> duration = {});
    void RemoveOverride(std::string_view key);
    bool HasOverride(std::string_view key) const;
    void ClearOverrides() { m_overrides.clear(); }

    // To be called each frame where overrides are timed. Whether one ended.
    bool UpdateTimers(float deltaTime);
    // Logs all overrides.
    void Debug() const;

private:
    struct OverrideData {
        std::string key;
        std::optional<float> duration;
    };
    std::vector<OverrideData> m_overrides;
};
