#pragma once
#include "run/OrvikResources.h"

// Templates; null when there is none.
struct ResourceCache {
    static GameObject* Acquire(std::string_view resourceName) { return OrvikResources::Load(resourceName); }
};
