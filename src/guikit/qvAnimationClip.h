/*
 * Pairs an ordered list of sprite names with an atlas; Sprites hands out the list itself, not a
 * copy.
 */
#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class qvAtlas;

// The sprites of a flip-book.
class qvAnimationClip : public Asset {
public:
    Ref<qvAtlas> atlas;
    std::vector<std::string> sprites;

    qvAtlas* Atlas() const { return atlas; }
    const std::vector<std::string>& Sprites() const { return sprites; }
};
