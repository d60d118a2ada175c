/*
 * Groups events under their lowered names, so that one name can have several variants. Find picks
 * among them by switches: Fits asks the object's emitter first and then the values for the whole
 * game, which SetSwitch keeps here. Add rewrites the names in the events themselves, so whoever
 * else holds these events sees the change.
 */
#include "engine/audio/AudioEventIndex.h"

#include "engine/audio/AudioPlaces.h"
#include "engine/scene/GameObject.h"

std::string AudioEventIndex::Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

void AudioEventIndex::Add(AudioEventList& list) {
    for (const Ref<AudioEvent>& event : list.Events) {
        if (!event) continue;
        for (std::string* name : {&event->Name, &event->Switch, &event->SetSwitch, &event->SetValue})
            *name = Lower(*name);
        for (std::string& value : event->Values) value = Lower(value);
        for (std::string& name : event->Stops) name = Lower(name);
        m_events[event->Name].push_back(event);
    }
}

AudioEvent* AudioEventIndex::Find(std::string_view name, const GameObject* object) const {
    auto found = m_events.find(std::string(name));
    if (found == m_events.end()) return nullptr;
    AudioEvent* general = nullptr;
    // The first variant whose switch fits wins over one without a switch, wherever that stands in
    // the list. Among several without a switch the last one counts.
    for (const Ref<AudioEvent>& event : found->second) {
        if (event->Switch.empty())
            general = event;
        else if (Fits(*event, object))
            return event;
    }
    return general;
}

bool AudioEventIndex::Fits(const AudioEvent& event, const GameObject* object) const {
    const AudioEmitter* emitter = object ? object->GetComponent<AudioEmitter>() : nullptr;
    std::string value = emitter ? emitter->Switch(event.Switch) : "";
    // The value for the whole game only steps in when the object has none.
    if (auto general = m_switches.find(event.Switch); value.empty() && general != m_switches.end())
        value = general->second;
    return std::ranges::any_of(
        event.Values, [&](const std::string& known) { return known == "*" ? !value.empty() : known == value; });
}

// The value is kept as given, but Add has lowered what Fits compares it with, so it must come in
// lower case.
void AudioEventIndex::SetSwitch(std::string_view name, std::string value, GameObject* object) {
    if (!object) {
        m_switches.insert_or_assign(std::string(name), std::move(value));
        return;
    }
    AudioEmitter::Of(*object).SetSwitch(name, std::move(value));
}

void AudioEventIndex::PackClipsAgain() {
    for (const auto& [name, events] : m_events)
        for (const Ref<AudioEvent>& event : events)
            for (const Ref<AudioClip>& clip : event->Sounds)
                if (clip) clip->PackAgain();
}
