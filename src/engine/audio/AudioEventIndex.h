#pragma once
#include "engine/audio/AudioEvent.h"

// Finds events by their names and by the switches of objects. All names here are in lower case.
class AudioEventIndex {
public:
    static std::string Lower(std::string_view text);

    void Add(AudioEventList& list);
    // The one that fits the switches as they are now; null when there is none.
    AudioEvent* Find(std::string_view name, const GameObject* object) const;
    // Without an object, for the whole game.
    void SetSwitch(std::string_view name, std::string value, GameObject* object);
    void PackClipsAgain();

private:
    bool Fits(const AudioEvent& event, const GameObject* object) const;

    std::unordered_map<std::string, std::vector<Ref<AudioEvent>>> m_events;
    std::map<std::string, std::string, std::less<>> m_switches;
};
