#pragma once
#include "engine/scene/Component.h"

// Keeps the switches of an object, by which its events choose what sounds. Audio adds it to objects that need one.
class AudioEmitter : public Component {
public:
    static AudioEmitter& Of(GameObject& object);

    // What is large sounds lower: in semitones, of all its events that are `Sized`.
    float Pitch = 0;
    // Where one hears it, from its object's place, which may be its corner.
    Vector2 Middle;

    // Names are in lower case. Empty when the switch was never set.
    const std::string& Switch(std::string_view name) const;
    void SetSwitch(std::string_view name, std::string value);

private:
    std::map<std::string, std::string, std::less<>> m_switches;
};

// Where the world is heard from: the listener that was enabled last.
class AudioListener : public Component {
public:
    // Null when there is none: then everything is heard as if it were near.
    static AudioListener* Current();

    void WhenEnabled() override;
    void WhenDisabled() override;
};
