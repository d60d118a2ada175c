#pragma once
#include "engine/content/Resources.h"

// Content of the common pack by its path, without endings; null when there is none. Templates are GameObjects or one of
// their components.
struct OrvikResources {
    template <class T = GameObject>
    static T* Load(std::string_view path) {
        return Resources::Load<T>(path);
    }
};
