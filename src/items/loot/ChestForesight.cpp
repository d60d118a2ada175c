/*
 * Looks for the nearest closed chest around the owner and shows the journal icon of the first item
 * it is predicted to give. The chest found last is remembered, so the prediction and the change of
 * sprite run when the nearest chest changes, not at each call. A chest without a usable prediction
 * is remembered too and shows nothing.
 */
#include "items/loot/ChestForesight.h"

#include "core/shown/Book.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterTrackable.h"
#include "run/JournalEntry.h"
#include "run/StaticReferenceManager.h"
#include "world/effects/HologramDoer.h"

static Chest* FindChest(Vector2 place) {
    float nearest = 5;
    Chest* found = nullptr;
    for (Chest* chest : StaticReferenceManager::AllChests) {
        if (!chest || !chest->sprite() || chest->IsOpen || chest->IsBroken || chest->IsSealed) continue;
        float distance = Vector2::Distance(chest->sprite()->WorldCenter(), place);
        // The limit shrinks to the best distance so far. A chest at exactly 5 still counts as a
        // first find, while of two equally near ones the earlier in the list stays, so the icon
        // does not flicker between them.
        if (distance > nearest || (found && distance == nearest)) continue;
        nearest = distance;
        found = chest;
    }
    return found;
}

void ChestForesight::Update(PlayerController* owner, HologramDoer* hologram) {
    Chest* chest = FindChest(owner->CenterPosition());
    if (chest == m_lastPredictedChest) return;
    m_lastPredictedChest = chest;
    // The old icon goes before the early returns below, or it would stay on when the player walks
    // away or the new chest has no journal entry.
    hologram->HideSprite(hologram->gameObject());
    if (!chest) return;
    const auto& contents = chest->PredictContents(owner);
    const EncounterTrackable* encounter = contents.empty() ? nullptr : contents[0]->encounterTrackable();
    if (!encounter || !encounter->journalData()) return;
    spkSpriteCollectionData* icons = Book::Icons();
    hologram->ChangeToSprite(hologram->gameObject(), icons,
                             icons->GetSpriteIdByName(encounter->journalData()->DezavazovivSprite));
}
