/*
 * Switches a gun among a list of forms and, separately, lends a player a gun for a limited time. A
 * manual reload press looks for the next form whose synergy is active, and a gun without an owner
 * falls back to the first form. Changing transforms the gun, carries its ammunition over with a
 * memory of the last change, and takes on the other gun's name.
 */
#include "items/synergies/GunFormeSynergyProcessor.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/LentGun.h"
#include "core/Over.h"
#include "core/shown/PlayerSignals.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"

RECORD(GunFormeData, RequiresSynergy, RequiredSynergy, FormeID);
CLASS(GunFormeSynergyProcessor, Component, Formes);

bool GunFormeData::IsValid(PlayerController* player) const {
    // The player is only looked at if a synergy is required, and mustn't be null then.
    return !RequiresSynergy || player->HasActiveBonusSynergy(RequiredSynergy);
}

void GunFormeSynergyProcessor::WhenCreated() {
    m_gun = GetComponent<Gun>();
    m_gun->OnReloadPressed.Add<&GunFormeSynergyProcessor::HandleReloadPressed>(this);
}

void GunFormeSynergyProcessor::EachFrame() {
    if (!m_gun->CurrentOwner()) TakeForme(0);
    // Lowered at the end of each frame's update, so a raised flag blocks form changes only for a
    // short moment.
    JustActiveReloaded = false;
}

int GunFormeSynergyProcessor::GetNextValidForme(PlayerController* player) const {
    int count = static_cast<int>(Formes.size());
    // Walks once around the list, leaving out the current form: with 3 forms and form 1 current,
    // it tries 2 and then 0. Lists with one form or none skip the loop.
    for (int i = 1; i < count; ++i)
        if (int forme = (CurrentForme + i) % count; Formes[forme].IsValid(player)) return forme;
    return CurrentForme;
}

// A press that began a reload is for that alone.
void GunFormeSynergyProcessor::HandleReloadPressed(PlayerController* player, Gun* sourceGun, bool manual) {
    if (JustActiveReloaded || !manual || sourceGun->IsReloading()) return;
    TakeForme(GetNextValidForme(player));
}

void GunFormeSynergyProcessor::TakeForme(int index) {
    if (index == CurrentForme || index < 0 || index >= static_cast<int>(Formes.size())) return;
    // Must come before CurrentForme is set, as ChangeForme still reads the old index to note which
    // form the gun leaves.
    ChangeForme(Formes[index]);
    CurrentForme = index;
}

static void TakeNameOf(const Gun& target, Gun& gun) {
    const EncounterTrackable* source = target.encounterTrackable();
    const EncounterTrackable* own = gun.encounterTrackable();
    if (!source || !own || !source->journalData() || !own->m_journalData) return;
    own->m_journalData->PrimaryDisplayName = source->journalData()->PrimaryDisplayName;
    // Drops what was cached, so that the new name is taken up.
    own->m_journalData->ClearCache();
}

void GunFormeSynergyProcessor::ChangeForme(const GunFormeData& forme) {
    Gun* target = As<Gun>(PickupObjectDatabase::GetById(forme.FormeID));
    if (!target) return;
    // Read before the transformation, which can change it.
    const int ammo = m_gun->ammo;
    m_gun->TransformToTargetGun(target);
    // The limits differ, and there and back would make two shots of the last one.
    if (forme.FormeID == m_formerForme && ammo == m_ammoSince) m_gun->ammo = m_formerAmmo;
    m_formerForme = Formes[CurrentForme].FormeID;
    m_formerAmmo = ammo;
    m_ammoSince = m_gun->ammo;
    TakeNameOf(*target, *m_gun);
    if (auto* player = As<PlayerController>(m_gun->CurrentOwner())) PlayerSignals::OnGunNamed(player);
}

// --- A gun for a time ---

void GunFormeSynergyProcessor::AssignTemporaryOverrideGun(PlayerController* player, int gunID, float duration) {
    if (player && !player->IsGhost) player->StartRoutine(HandleTemporaryOverrideGun(player, gunID, duration));
}

// It holds him for as long as it exists. Whoever has one of his own keeps that.
FreeRoutine GunFormeSynergyProcessor::HandleTemporaryOverrideGun(Ref<PlayerController> player, int gunID,
                                                                 float duration) {
    GunInventory& inventory = *player->inventory;
    // Leaves before anything is held, so nothing has to be let go.
    if (inventory.ContainsGun(gunID)) co_return;
    inventory.GunChangeForgiveness.Hold(player);
    Ref<Gun> gun = LentGun::Give(inventory, As<Gun>(PickupObjectDatabase::GetById(gunID)));
    // Let go before the null check, so the player's hold ends even if no gun was given. From there
    // on the gun itself is the holder.
    inventory.GunChangeForgiveness.LetGo(player);
    if (!gun) co_return;
    inventory.GunLocked.Hold(gun);
    inventory.GunChangeForgiveness.Hold(gun);
    co_await GameSeconds(duration);
    // The gun may have gone during the wait. The inventory is fetched again through the player
    // instead of using the reference from before it.
    if (gun) player->inventory->DestroyGun(gun);
}
