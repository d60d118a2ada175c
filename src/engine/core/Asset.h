#pragma once
#include <string>

#include "engine/core/Object.h"

// Content that objects share: materials, textures, sounds, data assets. It lives as long as something refers to it.
class Asset : public Object {
public:
    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

    // Run after the fields were read from content.
    virtual void WhenLoaded() {}

private:
    std::string m_name;
};
