#pragma once
#include "engine/audio/Audio.h"
#include "engine/audio/AudioEvent.h"

// How loud each bus is, and how places are heard.
class AudioMix {
public:
    // 0 to 100.
    void SetVolume(AudioBus bus, float volume);
    // Against the others, whatever the player chooses.
    void SetLevel(AudioBus bus, float level) { m_buses[static_cast<int>(bus)].level = level; }
    void SetPanningRule(AudioPanningRule rule) { m_rule = rule; }
    // Makes room for a moment.
    void MakeRoom(const AudioBusChange& change);
    bool IsMakingRoom(AudioBus bus) const;
    // All that holds now.
    void SetHeld(std::span<const AudioBusChange> changes);
    // How loud those are that yield.
    void SetHush(float volume);
    // Music steps back from what happens in the world, and comes back in the pauses.
    void SetIsUrgent(bool isUrgent);
    void Advance(float seconds);

    void SetParameter(std::string_view name, float value) { m_parameters[std::string(name)] = value; }
    // 0 as long as nobody has set it.
    float Parameter(const std::string& name) const;
    float Pitch(const AudioEvent& event) const;
    // From 0, too far to be heard, to 1.
    static float Nearness(const AudioEvent& event, const std::optional<Vector3>& place);
    // From a point, 0, to all around, 1. What happens beside the listener is a little wide, whatever it is.
    static float Width(const AudioEvent& event, const std::optional<Vector3>& place);
    // Of the left and the right channel for a sound at this place; without one it is heard in the middle.
    Vector2 Gains(const AudioEvent& event, const std::optional<Vector3>& place) const;

private:
    struct Ramp {
        float value = 1, aim = 1, speed = 0;
        void Begin(float newAim, float seconds);
        void Advance(float seconds);
    };
    struct Bus {
        float level = 1, option = 1;
        Ramp volume, pitch;
        float seconds = 0.3f;  // that their last change took
        Ramp room;             // made for something that matters more
        float roomBack = 0;
    };
    std::array<Bus, 3> m_buses;
    Ramp m_hush, m_musicStep;
    std::map<std::string, float> m_parameters;  // that events follow
    AudioPanningRule m_rule = AudioPanningRule::SPEAKERS;
};
