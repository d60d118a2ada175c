/*
 * Attaches an object to the wearer's back, takes it off again, and hides it during falls. PutOn
 * fills the object and the sprite, TakeOff clears both, and UpdateFall has to be called regularly
 * in between.
 */
#include "items/BackPiece.h"

#include "engine/gfx/Renderer.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"

bool BackPiece::IsLoose() const { return m_object && !m_object->transform()->Parent(); }

void BackPiece::PutOn(PlayerController* wearer, GameObject* prefab) {
    constexpr float kDepth = 0.1f;
    // A piece that is already worn stays, even when it is loose. To replace it, TakeOff has to
    // come first.
    if (m_object || !prefab) return;
    m_object = wearer->RegisterAttachedObject(prefab, "jetpack", kDepth);
    m_sprite = m_object->GetComponentInChildren<spkSprite>();
    m_hiddenForFall = false;
}

void BackPiece::TakeOff(PlayerController* wearer) {
    wearer->DeregisterAttachedObject(m_object);
    m_object = nullptr;
    m_sprite = nullptr;
}

bool BackPiece::UpdateFall(const PlayerController* wearer) {
    if (!m_sprite) return false;
    bool isFalling = wearer->IsFalling();
    // The renderer is touched only during a fall and on the first call after it, when the piece is
    // shown again. At other times, whatever else switched it on or off is left alone.
    if (isFalling || m_hiddenForFall) m_sprite->renderer()->SetEnabled(!isFalling);
    m_hiddenForFall = isFalling;
    return !isFalling;
}
