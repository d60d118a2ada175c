/*
 * Swaps a player's animation library and shader for a disguise and clears them again, keeping the
 * component that changes looks in step both times.
 */
#include "items/Disguise.h"

#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSpriteAnimation.h"
#include "world/pasts/CharacterAnimationRandomizer.h"

namespace Disguise {
// Of the one who changes his looks all the time.
static CharacterAnimationRandomizer* ChangingLooks(const PlayerController* player) {
    // Null for everyone but Zodov, and possibly for him too, so callers check.
    return player->characterIdentity == PlayableCharacters::Zodov ? player->GetComponent<CharacterAnimationRandomizer>()
                                                                  : nullptr;
}

void PutOn(PlayerController* player, spkSpriteAnimation* library) {
    player->OverrideAnimationLibrary = library;
    player->SetOverrideShader(ShaderCache::Acquire(player->LocalShaderName()));
    if (auto* looks = ChangingLooks(player)) looks->AddOverrideAnimLibrary(library);
}

void TakeOff(PlayerController* player, spkSpriteAnimation* library) {
    // Clears whichever library is set; the argument matters only to the looks component, so pass
    // the one given to PutOn.
    player->OverrideAnimationLibrary = nullptr;
    player->ClearOverrideShader();
    if (auto* looks = ChangingLooks(player)) looks->RemoveOverrideAnimLibrary(library);
}
}  // namespace Disguise
