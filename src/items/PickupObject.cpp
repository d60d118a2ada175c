#include "items/PickupObject.h"

#include "items/LootModData.h"
#include "run/TombrelFlags.h"

CLASS(PickupObject, OrvikBehaviour, PickupObjectId, quality, additionalMagnificenceModifier, ItemSpansBaseQualityTiers,
      ItemRespectsHeartMagnificence, associatedItemChanceMods, contentSource, ShouldBeExcludedFromShops, CanBeDropped,
      PreventStartingOwnerFromDropping, PersistsOnDeath, RespawnsIfPitfall, PreventSaveSerialization, IgnoredByRat,
      ClearIgnoredByRatFlagOnPickup, IsBeingSold, SaveFlagToSetOnAcquisition, itemName, ForcedPositionInDezavazoviv,
      UsesCustomCost, CustomCost, PersistsOnPurchase, CanBeSold);

bool PickupObject::CanActuallyBeDropped(PlayerController* owner) const { return NotBuiltYet(); }
std::string PickupObject::EncounterNameOrDisplayName() const { return NotBuiltYet(); }
int PickupObject::PurchasePrice() const { return NotBuiltYet(); }
bool PickupObject::PrerequisitesMet() const { return NotBuiltYet(); }
void PickupObject::HandleEncounterable(PlayerController* player) { NotBuiltYet(); }
void PickupObject::HandleMagnficence() { NotBuiltYet(); }
void PickupObject::HandleLootMods(PlayerController* player) { NotBuiltYet(); }
bool PickupObject::ShouldBeTakenByRat(Vector2 point) const { return NotBuiltYet(); }
Routine PickupObject::HandleRatTheft() { return NotBuiltYet(); }
void PickupObject::HandlePickupCurseParticles(spkBaseSprite* targetSprite, float zOffset) { NotBuiltYet(); }
void PickupObject::HandlePickupCurseParticles() { NotBuiltYet(); }

void PickupObject::OnSharedPickup() {
    if (IgnoredByRat && ClearIgnoredByRatFlagOnPickup) IgnoredByRat = false;
}
