#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"

// A state that several sources may ask to change at once: it is the opposite of its base value until the last of them
// lets go. Durations are seconds; without one an override stays until it is removed. An object of the scene holds the
// state in its own name: it can't forget to let go, since whoever is destroyed holds nothing any more.
class OverridableBool {
public:
    explicit OverridableBool(bool defaultValue) : BaseValue(defaultValue) {}

    bool BaseValue;
    bool Value() const {
        const auto isAlive = [](const Ref<const Object>& holder) { return static_cast<bool>(holder); };
        return !m_overrides.empty() || std::ranges::any_of(m_holders, isAlive) ? !BaseValue : BaseValue;
    }

    // Adds an override where the value isn't the base value, and removes it where it is.
    void SetOverride(std::string_view key, bool value, std::optional<float> duration = {});
    // An override that is there already keeps the longer time.
    void AddOverride(std::string_view key, std::optional<float> duration = {});
    void RemoveOverride(std::string_view key);
    bool HasOverride(std::string_view key) const;
    void Hold(const Object* holder);
    void LetGo(const Object* holder);
    void ClearOverrides();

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
    std::vector<Ref<const Object>> m_holders;
};
