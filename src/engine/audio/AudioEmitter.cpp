/*
 * Finds or adds the emitter of an object and keeps its switches, the last value set for a name
 * replacing the earlier one.
 */
#include "engine/audio/AudioPlaces.h"

#include "engine/scene/GameObject.h"

CLASS(AudioEmitter, Component);

AudioEmitter& AudioEmitter::Of(GameObject& object) {
    auto* emitter = object.GetComponent<AudioEmitter>();
    return emitter ? *emitter : *object.AddComponent<AudioEmitter>();
}

const std::string& AudioEmitter::Switch(std::string_view name) const {
    // Static, since a reference to it is returned.
    static const std::string none;
    auto found = m_switches.find(name);
    return found == m_switches.end() ? none : found->second;
}

void AudioEmitter::SetSwitch(std::string_view name, std::string value) {
    m_switches.insert_or_assign(std::string(name), std::move(value));
}
