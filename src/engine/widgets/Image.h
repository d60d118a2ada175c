#pragma once
#include "engine/scene/Component.h"

class Material;

// A picture on a canvas.
class Image : public Component {
public:
    // Null for the usual one.
    void SetMaterial(Material* material);
};
