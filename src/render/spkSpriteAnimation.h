#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

class spkSpriteAnimationClip;

// The clips that an animator can play. A clip's id is its place in the list.
class spkSpriteAnimation : public Asset {
public:
    std::vector<Ref<spkSpriteAnimationClip>> clips;

    // Null, or -1, when there is none.
    spkSpriteAnimationClip* GetClipByName(const std::string& name) const;
    spkSpriteAnimationClip* GetClipById(int id) const;
    int GetClipIdByName(const std::string& name) const;
    int GetClipIdByName(const spkSpriteAnimationClip* clip) const;
    spkSpriteAnimationClip* FirstValidClip() const;
};
