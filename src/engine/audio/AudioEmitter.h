#pragma once
#include "engine/scene/Component.h"

// Keeps the switches of an object, by which its events choose what sounds. Audio adds it to objects that need one.
class AudioEmitter : public Component {
public:
    // Names are in lower case. Empty when the switch was never set.
    const std::string& Switch(std::string_view name) const;
    void SetSwitch(std::string_view name, std::string value);

private:
    std::map<std::string, std::string, std::less<>> m_switches;
};
