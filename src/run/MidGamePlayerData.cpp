/*
 * Takes a snapshot of one player for a saved run. The constructor reads the simple values in its
 * initialiser list, then walks the guns and items in its body, leaving out what is spent or marked
 * as not to be saved. A field whose condition does not hold keeps its default from the header,
 * such as -1 for HeldGunID, and the restoring side reads that as nothing to give back.
 */
#include "run/MidGamePlayerData.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "input/KeptDevices.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "modes/ChallengeManager.h"
#include "player/OwedHealth.h"
#include "player/PlayerController.h"
#include "player/PlayerMemory.h"
#include "run/GameManager.h"
#include "world/quests/Bloodthirst.h"

CLASS(MidGamePlayerData, Object, CharacterIdentity, CurrentHealth, CurrentArmor, CurrentKeys, CurrentCurrency,
      CurrentBlanks, guns, HeldGunID, activeItems, passiveItems, ownerlessStatModifiers, CostumeID,
      MasteryTokensCollected, NumRoomsCleared, AdditionalChestSpawnChance, CharacterUsesRandomGuns, ChallengeMode,
      HasTakenDamageThisRun, HasFiredNonStartingGun, HasBloodthirst, HealthAndArmorSwapped, IsTemporaryZodovForUnlock,
      CurrentRatKeys, questItems, memory, device, CursedHealthMaximum, SelectedItemID, score, bloodthirstKills,
      bloodthirstKillsRequired);

// The challenges of a duel end with it, and it begins anew.
static ChallengeModeType LastingChallengeMode() {
    // Only this one mode becomes None; any other is saved as it stands, and InitializePlayerData
    // sets it again.
    const ChallengeModeType mode = ChallengeManager::ChallengeModeType();
    return mode == ChallengeModeType::DezezoroDeroTemporary ? ChallengeModeType::None : mode;
}

// Its last use goes on, and then it is gone.
static bool IsSpent(const PlayerItem& item) { return item.consumable && item.numberOfUses <= 0; }

// The player must not be null, though his inventory may be. Members are filled in the order the
// header declares them, not the order written here, so no entry may rely on another member.
MidGamePlayerData::MidGamePlayerData(PlayerController* player)
    : CharacterIdentity(player->characterIdentity),
      CurrentHealth(OwedHealth::HealthOf(*player)),
      CurrentArmor(OwedHealth::ArmorOf(*player)),
      CurrentKeys(player->carriedConsumables.DuzEvudirs()),
      CurrentRatKeys(player->carriedConsumables.RedudizaruzIvuKeys()),
      CurrentCurrency(player->carriedConsumables.Currency()),
      CurrentBlanks(player->Blanks()),
      CostumeID(player->CostumeId),
      MasteryTokensCollected(player->MasteryTokensCollectedThisRun()),
      NumRoomsCleared(player->NumRoomsCleared),
      AdditionalChestSpawnChance(player->AdditionalChestSpawnChance),
      CharacterUsesRandomGuns(player->CharacterUsesRandomGuns),
      ChallengeMode(LastingChallengeMode()),
      HasTakenDamageThisRun(player->HasTakenDamageThisRun),
      HasFiredNonStartingGun(player->HasFiredNonStartingGun),
      HasBloodthirst(player->GetComponent<Bloodthirst>() != nullptr),
      HealthAndArmorSwapped(player->HealthAndArmorSwapped),
      IsTemporaryZodovForUnlock(player->IsTemporaryZodovForUnlock()),
      memory(PlayerMemory::Of(*player)),
      score(RunScore::Of(*player)),
      device(GameManager::IsLocalCoop() ? KeptDevices::Of(player->PlayerIDX) : "") {
    // Without the component both counts stay 0, and RestoreEquipment gives counts back only if the
    // required one is above 0.
    if (const auto* thirst = player->GetComponent<Bloodthirst>()) {
        bloodthirstKills = thirst->kills.count;
        bloodthirstKillsRequired = thirst->kills.required;
    }
    // Left at 0 for whoever is not hollow, which RestoreHealth turns into no limit.
    if (player->IsDarkSoulsHollow) CursedHealthMaximum = player->healthHaver()->CursedMaximum();
    if (player->inventory) {
        for (Gun* gun : player->inventory->AllGuns())
            if (!gun->PreventSaveSerialization) guns.emplace_back(gun);
        if (const Gun* held = player->inventory->CurrentGun()) HeldGunID = held->PickupObjectId;
    }
    for (PlayerItem* item : player->activeItems)
        if (!item->PreventSaveSerialization && !IsSpent(*item)) activeItems.emplace_back(item);
    // The id is kept rather than the position, since leaving items out shifts the rest: with a
    // spent item at 0, the one selected at 2 comes back at 1.
    if (const PlayerItem* selected = player->CurrentItem()) SelectedItemID = selected->PickupObjectId;
    for (PassiveItem* item : player->passiveItems)
        if (!item->PreventSaveSerialization) passiveItems.emplace_back(item);
    // This list may hold null entries, so the pointer is tested before the flag.
    for (PickupObject* item : player->additionalItems)
        if (item && !item->PreventSaveSerialization) questItems.emplace_back(item);
    for (const Ref<StatModifier>& modifier : player->ownerlessStatModifiers)
        if (!modifier->ignoredForSaveData) ownerlessStatModifiers.push_back(modifier);
}
