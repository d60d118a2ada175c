/*
 * Puts a saved player's values, things and health back onto a live one. InitializePlayerData sets
 * the plain fields and then, except for a ship at the final level, calls RestoreEquipment. That
 * empties the player, gives him the saved items by their prefabs, and only then applies the saved
 * state to whatever he owns with the same id. Modifiers, stats and health follow in that order, as
 * each builds on the one before.
 */
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "core/Meanwhile.h"
#include "engine/gfx/Texture.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "modes/ChallengeManager.h"
#include "player/PlayerController.h"
#include "player/PlayerMemory.h"
#include "player/PlayerSpaceshipController.h"
#include "player/PlayerStats.h"
#include "run/EncounterTrackable.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "world/elevators/ParadoxPortalController.h"
#include "world/quests/Bloodthirst.h"

namespace {
template <class Saved>
void GiveBack(const std::vector<Saved>& items, PlayerController* player, bool loadFromSave) {
    for (const Saved& saved : items) {
        PickupObject* item = PickupObjectDatabase::GetById(saved.PickupID);
        // An unknown id costs only that one item; the rest are still given.
        if (!item) {
            Log::Warning("The saved run has an item {0}, which is unknown", saved.PickupID);
            continue;
        }
        // Made anew in each turn, so that every gift is covered and not just the first.
        const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
        LootEngine::GivePrefabToPlayer(item->gameObject(), player, loadFromSave);
    }
}

// Two items of one kind both get what was saved of each; the last one stays.
template <class Saved, class Item>
void RestoreEach(const std::vector<Saved>& items, std::vector<Ref<Item>> owned) {
    // owned is a copy, so the loop holds even if ApplyTo changes the player's own list. If two
    // entries of one id carry states X and then Y, both items end with Y.
    for (const Saved& saved : items)
        for (const Ref<Item>& item : owned)
            if (item && item->PickupObjectId == saved.PickupID) saved.ApplyTo(item.Get());
}

// Online, both peers do so by themselves.
void HoldAgain(GunInventory& inventory, int id) {
    const std::vector<Ref<Gun>>& guns = inventory.AllGuns();
    auto held = std::ranges::find_if(guns, [id](const Ref<Gun>& gun) { return gun->PickupObjectId == id; });
    // ChangeGun is given a distance, not a position: from the gun at 1 to the one at 3 it is 2,
    // and from 2 to 0 it is -2. If no gun has the id, the present one stays in hand.
    if (held != guns.end())
        inventory.ChangeGun(static_cast<int>(held - std::find(guns.begin(), guns.end(), inventory.CurrentGun())), false,
                            true);
}

void SelectAgain(PlayerController& player, int id) {
    const auto selected =
        std::ranges::find(player.activeItems, id, [](const auto& item) { return item->PickupObjectId; });
    // A position in the list, from which the difference to the present selection is passed on:
    // wanted 0 while at 2 gives -2. Nothing is called if the item is missing or already selected.
    const auto index = static_cast<int>(selected - player.activeItems.begin());
    if (selected != player.activeItems.end() && index != player.CurrentSelectedItemIndex())
        player.ChangeItem(index - player.CurrentSelectedItemIndex());
}

// A number that the enum has no name for yields empty text, and RestoreEquipment then drops the
// modifier.
bool IsOfKnownStat(const StatModifier& modifier) {
    return !EnumNamesOf<PlayerStatsStatType>().TextOf(static_cast<int>(modifier.statToBoost)).empty();
}

void RestoreHealth(PlayerController* player, const MidGamePlayerData& data) {
    // A saved 0 stands for no curse and becomes the largest float, which also lifts a limit that
    // the player has now but did not have then.
    const float cursed = data.CursedHealthMaximum > 0 ? data.CursedHealthMaximum : std::numeric_limits<float>::max();
    if (player->healthHaver()->CursedMaximum() != cursed) player->healthHaver()->SetCursedMaximum(cursed);
    // Armor alone keeps a player alive, so 0 health with 2 armor goes to the other branch.
    if (data.CurrentHealth <= 0 && data.CurrentArmor <= 0) {
        player->healthHaver()->SetArmor(0);
        player->DieOnMidgameLoad();
    } else {
        player->healthHaver()->ForceSetCurrentHealth(data.CurrentHealth);
        player->healthHaver()->SetArmor(data.CurrentArmor);
    }
}
}  // namespace

void MidGameSaveData::InitializePlayerData(PlayerController* player, MidGamePlayerData* data, bool isPlayerOne) {
    // LoadOnArrival relies on this for a second player who is not there. It comes before the flag
    // is raised, so leaving here cannot keep it raised.
    if (!player || !data) return;
    // Lowered only at the end, so no return may be put in between.
    IsInitializingPlayerData = true;
    player->SetMasteryTokensCollectedThisRun(data->MasteryTokensCollected);
    player->NumRoomsCleared = data->NumRoomsCleared;
    player->AdditionalChestSpawnChance = data->AdditionalChestSpawnChance;
    // Random guns stay off where the past takes away what was found.
    player->CharacterUsesRandomGuns = data->CharacterUsesRandomGuns && !TakesFinds();
    player->HasTakenDamageThisRun = data->HasTakenDamageThisRun;
    player->HasFiredNonStartingGun = data->HasFiredNonStartingGun;
    player->HealthAndArmorSwapped = data->HealthAndArmorSwapped;
    if (auto* portal = OrvikResources::Load<ParadoxPortalController>("Global Prefabs/VFX_ParadoxPortal"))
        player->portalZodovTex = portal->CosmicTex;
    player->SetIsTemporaryZodovForUnlock(data->IsTemporaryZodovForUnlock);
    // Set for the game and not for the player, so with two of them the one handled last decides.
    ChallengeManager::SetChallengeModeType(data->ChallengeMode);
    PlayerMemory::GiveBack(*player, data->memory);
    player->HandleDarkSoulsHollowTransition(player->IsDarkSoulsHollow);
    if (!floor) player->HasReceivedNewGunThisFloor = player->HasTakenDamageThisFloor = false;  // it is a new one
    // The ship keeps its own equipment.
    if (!IsAtFinalLevel() || !Is<PlayerSpaceshipController>(player)) RestoreEquipment(player, *data, isPlayerOne);
    IsInitializingPlayerData = false;
}

void MidGameSaveData::RestoreEquipment(PlayerController* player, const MidGamePlayerData& data, bool isPlayerOne) {
    // Everything he came with goes first, else the saved things would be added to it.
    player->inventory->DestroyAllGuns();
    player->RemoveAllPassiveItems();
    player->RemoveAllActiveItems();
    // The first player is handled before the second; clearing again for the second would wipe what
    // the first one's things had just brought.
    if (isPlayerOne) player->lootModData->clear();  // both have the same, and their things bring them anew
    GiveBack(data.passiveItems, player, true);
    GiveBack(data.activeItems, player, true);
    GiveBack(data.guns, player, false);
    // These stay on their floor, so they come back only if that same floor does.
    if (floor) GiveBack(data.questItems, player, true);

    // State is applied only once all things are given, since it finds them by id in the player's
    // lists.
    RestoreEach(data.guns, player->inventory->AllGuns());
    HoldAgain(*player->inventory, data.HeldGunID);
    RestoreEach(data.activeItems, player->activeItems);
    SelectAgain(*player, data.SelectedItemID);
    RestoreEach(data.passiveItems, player->passiveItems);
    // Set after the items, so the saved count stands whatever giving them has done to it.
    player->SetBlanks(data.CurrentBlanks);
    Log::Message("Blanks={0}", player->Blanks());
    // Keys and money are written back from the first player's data alone.
    if (isPlayerOne) {
        player->carriedConsumables.SetDuzEvudirs(data.CurrentKeys);
        player->carriedConsumables.SetRedudizaruzIvuKeys(data.CurrentRatKeys);
        player->carriedConsumables.SetCurrency(data.CurrentCurrency);
    }
    // He may have been given some when he came.
    std::erase_if(player->ownerlessStatModifiers, [](const StatModifier* each) { return !each->ignoredForSaveData; });
    // The player's own modifiers that are ignored for saves have stayed. One that ends with its
    // floor returns only if that floor goes on.
    for (const Ref<StatModifier>& modifier : data.ownerlessStatModifiers)
        if (modifier && IsOfKnownStat(*modifier) && (floor || !modifier->endsWithFloor))
            player->ownerlessStatModifiers.push_back(modifier);
    // Has to follow the modifiers, or they would not count.
    player->stats->RecalculateStats(player);
    // Once all hearts are there, else the new ones would come filled. Who is dead lies down when they are there.
    if (!m_isArriving || !IsDead(&data)) RestoreHealth(player, data);
    // His own character is asked as well: beside a partner who loses his finds, a Zoruvezade keeps
    // them.
    if (!m_isArriving && TakesFinds() && player->characterIdentity != PlayableCharacters::Zoruvezade)
        player->ResetToFactorySettings(true, true);
    if (!data.HasBloodthirst) {  // he may stand in for a partner who had it
        if (auto* thirst = player->GetComponent<Bloodthirst>()) GameObject::Destroy(thirst);
        return;
    }
    // Equipment may be restored twice in one load, so an existing component is used again.
    auto* thirst = GetOrAddComponent<Bloodthirst>(player->gameObject());
    if (data.bloodthirstKillsRequired > 0) thirst->kills = {data.bloodthirstKills, data.bloodthirstKillsRequired};
}
