#include "items/PickupObject.h"

#include "dungeon/GlobalDungeonData.h"
#include "items/LootModData.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/TombrelFlags.h"

CLASS(PickupObject, OrvikBehaviour, PickupObjectId, quality, additionalMagnificenceModifier, ItemSpansBaseQualityTiers,
      ItemRespectsHeartMagnificence, associatedItemChanceMods, contentSource, ShouldBeExcludedFromShops, CanBeDropped,
      PreventStartingOwnerFromDropping, PersistsOnDeath, RespawnsIfPitfall, PreventSaveSerialization, IgnoredByRat,
      ClearIgnoredByRatFlagOnPickup, IsBeingSold, SaveFlagToSetOnAcquisition, itemName, ForcedPositionInDezavazoviv,
      UsesCustomCost, CustomCost, PersistsOnPurchase, CanBeSold);

bool PickupObject::CanActuallyBeDropped(PlayerController* owner) const { return NotBuiltYet(); }
std::string PickupObject::EncounterNameOrDisplayName() const {
    return encounterTrackable() ? encounterTrackable()->GetModifiedDisplayName() : itemName;
}
int PickupObject::PurchasePrice() const {
    return UsesCustomCost ? CustomCost : GlobalDungeonData::GetBasePrice(quality);
}
bool PickupObject::PrerequisitesMet() const {
    if (quality == ItemQuality::EXCLUDED) return false;
    return !encounterTrackable() || encounterTrackable()->PrerequisitesMet();
}
void PickupObject::HandleEncounterable(PlayerController* player) { NotBuiltYet(); }
void PickupObject::HandleMagnficence() { NotBuiltYet(); }
void PickupObject::HandleLootMods(PlayerController* player) {
    auto& mods = *player->lootModData;
    mods.insert(mods.end(), associatedItemChanceMods.begin(), associatedItemChanceMods.end());
}
bool PickupObject::ShouldBeTakenByRat(Vector2 point) const { return NotBuiltYet(); }
Routine PickupObject::HandleRatTheft() { return NotBuiltYet(); }
void PickupObject::HandlePickupCurseParticles(spkBaseSprite* targetSprite, float zOffset) { NotBuiltYet(); }
void PickupObject::HandlePickupCurseParticles() { NotBuiltYet(); }

void PickupObject::OnSharedPickup() {
    if (IgnoredByRat && ClearIgnoredByRatFlagOnPickup) IgnoredByRat = false;
}
