/*
 * Keeps the two lists that turn the value away from its base: overrides by key, which may run out,
 * and holders, which are objects. Value() only asks whether either has something left in it, so
 * sources never need to know of each other. Timed overrides shrink only through UpdateTimers.
 */
#include "core/OverridableBool.h"

namespace {
std::string DurationText(std::optional<float> duration) { return duration ? Format("{0}", *duration) : "null"; }
}  // namespace

void OverridableBool::SetOverride(std::string_view key, bool value, std::optional<float> duration) {
    // With a base of false, true adds the key and false removes it; a duration given with false is
    // only logged.
    if (value != BaseValue) return AddOverride(key, duration);
    if (duration) Log::Warning("Trying to disable an override with a duration! {0} {1} {2}", key, value, *duration);
    RemoveOverride(key);
}

void OverridableBool::AddOverride(std::string_view key, std::optional<float> duration) {
    auto existing = std::ranges::find(m_overrides, key, &OverrideData::key);
    if (existing == m_overrides.end()) {
        m_overrides.push_back({std::string(key), duration});
    } else if (existing->duration && duration) {
        // Compares with the time that is left: 2 seconds left and 5 asked for give 5, while 1
        // asked for leaves 2.
        existing->duration = std::max(*existing->duration, *duration);
    } else {
        // If either has no duration, the override becomes endless, and a later timed call can't
        // shorten it.
        existing->duration.reset();
    }
}

void OverridableBool::RemoveOverride(std::string_view key) {
    std::erase_if(m_overrides, [key](const OverrideData& data) { return data.key == key; });
}

bool OverridableBool::HasOverride(std::string_view key) const {
    return std::ranges::find(m_overrides, key, &OverrideData::key) != m_overrides.end();
}

void OverridableBool::Hold(const Object* holder) {
    // Keeps a holder from being listed twice.
    LetGo(holder);
    m_holders.emplace_back(holder);
}

void OverridableBool::LetGo(const Object* holder) {
    // Also sweeps out holders that have been destroyed.
    std::erase_if(m_holders, [holder](const Ref<const Object>& other) { return !other || other.Identity() == holder; });
}

void OverridableBool::ClearOverrides() {
    m_overrides.clear();
    m_holders.clear();
}

bool OverridableBool::UpdateTimers(float deltaTime) {
    for (OverrideData& data : m_overrides) {
        if (data.duration) *data.duration -= deltaTime;
    }
    // True means that a key ran out, not that the value changed: another key or a holder may still
    // keep it.
    return std::erase_if(m_overrides, [](const OverrideData& data) { return data.duration && *data.duration <= 0; }) >
           0;
}

void OverridableBool::Debug() const {
    for (const OverrideData& data : m_overrides)
        Log::Warning("override set: {0} (duration: {1})", data.key, DurationText(data.duration));
    for (const Ref<const Object>& holder : m_holders)
        if (holder) Log::Warning("override set: {0} (duration: {1})", holder->GetClass().name, DurationText({}));
}
