#pragma once
#include <string_view>

class Component;
class GameObject;

// A loop, or a change of the whole mix, lasts until somebody ends it. It therefore belongs to the component that begins
// it, and ends with it at the latest: when that is switched off, given back to its pool or destroyed, or the object on
// which it sounds.
struct HeldSound {
    // On the holder's object, unless told otherwise. What sounds for him already goes on; events that end by themselves
    // are posted as ever.
    static void Begin(Component* holder, std::string_view event, GameObject* object = nullptr, float volume = 1);
    // What he has begun with this event. Another one may tell how it ends, and sound itself.
    static void End(Component* holder, std::string_view event, std::string_view ending = {});
    // Sounds from when it is to until it isn't. Tells whether it has just begun.
    static bool Keep(Component* holder, bool isOn, std::string_view event, std::string_view ending = {},
                     GameObject* object = nullptr);
    // A shot that has begun there in this frame is one of several, and as much louder.
    static void Grow(const GameObject* object);
    // Makes it so many semitones higher than it was recorded.
    static void Bend(const Component* holder, std::string_view event, float semitones);
    static bool IsOn(const Component* holder, std::string_view event);
};
