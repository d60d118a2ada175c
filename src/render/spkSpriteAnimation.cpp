/*
 * Finds clips in a list by name, id or pointer. Ids are places in the list, so they hold only
 * while its order does. A lookup by name can return a clip without frames, which GetClipById
 * refuses.
 */
#include "render/spkSpriteAnimation.h"

#include "render/spkSpriteAnimationClip.h"

CLASS(spkSpriteAnimation, Asset, clips);

spkSpriteAnimationClip* spkSpriteAnimation::GetClipByName(const std::string& name) const {
    int id = GetClipIdByName(name);
    return id < 0 ? nullptr : clips[id].Get();
}

spkSpriteAnimationClip* spkSpriteAnimation::GetClipById(int id) const {
    // The cast turns a negative id into a huge number, so one comparison covers both ends.
    bool isClip = static_cast<size_t>(id) < clips.size() && clips[id] && !clips[id]->Empty();
    return isClip ? clips[id].Get() : nullptr;
}

int spkSpriteAnimation::GetClipIdByName(const std::string& name) const {
    // A cleared clip has an empty name and must not be found by it.
    if (name.empty()) return -1;
    auto found = std::ranges::find_if(clips, [&](const auto& clip) { return clip && clip->name == name; });
    return found == clips.end() ? -1 : static_cast<int>(found - clips.begin());
}

int spkSpriteAnimation::GetClipIdByName(const spkSpriteAnimationClip* clip) const {
    auto found = std::ranges::find(clips, clip);
    return found == clips.end() ? -1 : static_cast<int>(found - clips.begin());
}

spkSpriteAnimationClip* spkSpriteAnimation::FirstValidClip() const {
    auto isValid = [](const Ref<spkSpriteAnimationClip>& clip) {
        // Empty is asked first, since frames[0] needs a frame.
        return clip && !clip->Empty() && clip->frames[0].spriteCollection && clip->frames[0].spriteId != -1;
    };
    auto found = std::ranges::find_if(clips, isValid);
    return found == clips.end() ? nullptr : found->Get();
}
