/*
 * Settles which animations, shader and flags a player shows when several holders ask at once.
 * Wear, Shine and ShowFlag each record or drop a hold and then call Show, which compares the
 * winning values with those shown last and passes on just the differences. Show also runs each
 * frame, so a hold that ends without a call still takes effect.
 */
#include "items/HeldLooks.h"

#include "core/GameObjectExtensions.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Shader.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimation.h"
#include "world/pasts/CharacterAnimationRandomizer.h"

CLASS(HeldLooks, Component);

HeldLooks* HeldLooks::Of(PlayerController* player) { return GetOrAddComponent<HeldLooks>(player->gameObject()); }

void HeldLooks::Wear(const Object* holder, spkSpriteAnimation* library) {
    library ? m_libraries.Hold(holder, library) : m_libraries.LetGo(holder);
    Show();
}

std::vector<Material*> HeldLooks::Shine(const Object* holder, Shader* shader) {
    shader ? m_shaders.Hold(holder, shader) : m_shaders.LetGo(holder);
    Show();
    std::vector<Material*> materials;
    if (!shader) return materials;
    // The call is made again for its result, the list of materials, in which entries may be null.
    for (Material* material : GetComponent<PlayerController>()->SetOverrideShader(shader))
        if (material) materials.push_back(material);
    return materials;
}

void HeldLooks::ShowFlag(const Object* holder, int flag, bool isSet) {
    // Flags are 0 or 1; for another number at() throws.
    isSet ? m_flags.at(flag).Hold(holder) : m_flags.at(flag).LetGo(holder);
    Show();
}

void HeldLooks::Show() {
    auto* player = GetComponent<PlayerController>();
    if (spkSpriteAnimation* library = m_libraries.Or(nullptr); library != m_shownLibrary.Get()) WearLibrary(library);
    // The exchange stores the new shader and yields the old one, so the player hears of it once
    // per change. Null clears the override.
    if (Shader* shader = m_shaders.Or(nullptr); shader != std::exchange(m_shownShader, shader))
        shader ? static_cast<void>(player->SetOverrideShader(shader)) : player->ClearOverrideShader();
    for (int flag = 0; flag < std::ssize(m_flags); ++flag) {
        const bool isSet = m_flags[flag].Value();
        if (isSet != std::exchange(m_shownFlags[flag], isSet)) player->ChangeSpecialShaderFlag(flag, isSet ? 1 : 0);
    }
}

void HeldLooks::WearLibrary(spkSpriteAnimation* library) {
    auto* player = GetComponent<PlayerController>();
    // One hero changes his looks all the time.
    if (auto* changing = player->characterIdentity == PlayableCharacters::Zodov
                             ? GetComponent<CharacterAnimationRandomizer>()
                             : nullptr) {
        // Until the last line m_shownLibrary is still the old library, so it can be taken out
        // before the new one goes in.
        if (m_shownLibrary) changing->RemoveOverrideAnimLibrary(m_shownLibrary);
        if (library) changing->AddOverrideAnimLibrary(library);
    }
    player->OverrideAnimationLibrary = m_shownLibrary = library;
}
