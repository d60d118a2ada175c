#pragma once
#include "engine/core/Enum.h"

class AudioEventList;
class GameObject;

// Speakers stand far apart, and each ear hears both; in headphones a sound on one side alone is unpleasant.
ENUM(AudioPanningRule, SPEAKERS, HEADPHONES);

// Sounds, by the names of events. What an event does is content, see AudioEvent.h: it starts sounds, stops others,
// changes the music or the whole mix.
//
// The sounds of an object follow it. When it is destroyed or switched off, they go on to their ends where it was last,
// and its loops fade out; music goes on.
struct Audio {
    // Adds the events of a pack, and tells its number: 0 when there is no such pack.
    static uint32_t LoadBank(std::string_view name);
    // Calls back at the start of the next frame.
    static uint32_t LoadBank(std::string_view name, std::function<void(uint32_t bankId)> whenLoaded);
    static void AddEvents(AudioEventList& events);

    // Tells the number of what plays now; the callback gets it when all is silent. An unknown event gives 0 and, the
    // first time, a warning. Without an object it is heard everywhere.
    static uint32_t Post(std::string_view eventName, GameObject* object,
                         std::function<void(uint32_t playingId)> whenEnded = {});
    // Music begins with another of its openings each time. Next time it is the first one.
    static void Rewind(std::string_view eventName, const GameObject* object);
    static bool IsPlaying(uint32_t playingId);
    static void StopAll();
    // Frees what was unpacked for playing; events that are posted again unpack it again.
    static void ClearPreparedEvents();

    // Without an object, for the whole game.
    static void SetSwitch(std::string_view name, std::string_view value, GameObject* object);
    // "VOL_SFX", "VOL_MUS" and "VOL_UI" are volumes from 0 to 100; events may follow any other one.
    static void SetParameter(std::string_view name, float value);
    static void SetPanningRule(AudioPanningRule rule);

    // The engine's. Without a device the sound of each frame is mixed within the frame.
    static void OpenDevice();
    static void CloseDevice();
    static void EachFrame();
    static void Reset();
    // What was mixed in this frame without a device: left and right by turns, at Mixer::kRate.
    static std::span<const float> FrameSound();
};
