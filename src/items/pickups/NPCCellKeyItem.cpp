/*
 * Makes a carried key that a player gets by touch or, without one, as soon as FindHeir names
 * somebody. Both routes end in Pickup, which takes the key off the map and out of the world before
 * handing it over.
 */
#include "items/pickups/NPCCellKeyItem.h"

#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

CLASS(NPCCellKeyItem, CarriedPickup, minimapIcon);

GameObject* NPCCellKeyItem::MapIconPrefab() const {
    return minimapIcon ? minimapIcon.Get() : OrvikResources::Load("Global Prefabs/Minimap_CellKey_Icon");
}

void NPCCellKeyItem::EachFrame() {
    if (m_pickedUp) return;
    if (PlayerController* player = FindHeir()) Pickup(player);
}

void NPCCellKeyItem::Pickup(PlayerController* player) {
    // The pit is tested first, so a falling key is refused without being marked as picked up.
    if (IsBeingDestroyed || std::exchange(m_pickedUp, true)) return;
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    HideMapIcon();
    Vanish();
    HandleEncounterable(player);
    player->BloopItemAboveHead(sprite());
    Carry(player);
    player->carriedConsumables.ForceUpdateUI();
}
