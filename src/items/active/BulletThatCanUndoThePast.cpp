/*
 * Unlocks the past for the primary player at pickup and keeps the item on the unpixelated layer
 * while it lies in the world. WhenStarted turns the global map value off and Pickup turns it on,
 * so the shaders follow the later of the two calls.
 */
#include "items/active/BulletThatCanUndoThePast.h"

#include "core/GameObjectExtensions.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Shader.h"
#include "player/PlayerController.h"
#include "render/SimpleSpriteRotator.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

CLASS(BulletThatCanUndoThePast, PassiveItem);

static void ShowMap(bool isShown) { GlobalShaderValues().SetFloat("_MapActive", isShown ? 1 : 0); }

void BulletThatCanUndoThePast::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    for (SimpleSpriteRotator* rotator : gameObject()->GetComponentsInChildren<SimpleSpriteRotator>())
        rotator->gameObject()->Destroy();
    // The primary player gets this, whoever picks the item up.
    GameManager::Instance()->PrimaryPlayer()->PastAccessible = true;
    ShowMap(true);
    PassiveItem::Pickup(player);
}

DebrisObject* BulletThatCanUndoThePast::Drop(PlayerController* player) {
    DebrisObject* debris = PassiveItem::Drop(player);
    SetLayerRecursively(gameObject(), Layers::Unpixelated);
    return debris;
}

void BulletThatCanUndoThePast::WhenStarted() {
    SetLayerRecursively(gameObject(), Layers::Unpixelated);
    if (!m_pickedUp) SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f);
    ShowMap(false);
}

void BulletThatCanUndoThePast::EachFrame() {
    PassiveItem::EachFrame();
    // Looked at per frame because the layer may be changed after the start; a held item is left
    // alone.
    if (!m_pickedUp && gameObject()->Layer() != Layers::Unpixelated)
        SetLayerRecursively(gameObject(), Layers::Unpixelated);
}
