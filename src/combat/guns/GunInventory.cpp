/*
 * Keeps the list of guns an actor carries and decides which one or two are in hand.
 * AddGunToInventory copies a gun, appends the copy and may draw it. ChangeGun moves the hand by
 * steps through the list, and RemoveGunFromInventory picks a successor before it erases the entry.
 * Changes of hand are announced through OnGunChanged. The drain fractions run parallel to the gun
 * list by index, while stowed times and earlier guns are looked up by gun, so adding and removing
 * must keep them all in step.
 */
#include "combat/guns/GunInventory.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInterfaces.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "engine/content/Preferences.h"
#include "engine/math/Mathf.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/Lessons.h"
#include "run/WhoPlays.h"

CLASS(GunInventory, Object);

GunInventory::GunInventory(GameActor* owner) : m_owner(owner) {}

bool GunInventory::ContainsGun(int gunID) const {
    return std::ranges::any_of(m_guns, [&](const Ref<Gun>& gun) { return gun->PickupObjectId == gunID; });
}

int GunInventory::ContainsGunOfClass(GunClass targetClass, bool respectsOverrides) const {
    // Overrides matter only when the caller asks for them; with respectsOverrides false, the guns
    // of an overridden class are still counted.
    bool isOverridden = std::ranges::find(m_gunClassOverrides, targetClass) != m_gunClassOverrides.end();
    if (respectsOverrides && isOverridden) return 0;
    return static_cast<int>(
        std::ranges::count_if(m_guns, [&](const Ref<Gun>& gun) { return gun->gunClass == targetClass; }));
}

// A class is entered once however often it is registered. There is no counting, so a single
// deregistration ends the override even after several registrations.
void GunInventory::RegisterGunClassOverride(GunClass overridden) {
    if (std::ranges::find(m_gunClassOverrides, overridden) == m_gunClassOverrides.end())
        m_gunClassOverrides.push_back(overridden);
}

void GunInventory::DeregisterGunClassOverride(GunClass overridden) { std::erase(m_gunClassOverrides, overridden); }

// ForceNoGun only hides the gun. m_currentGun keeps its value, so the same gun is in hand again as
// soon as the flag is cleared.
Gun* GunInventory::CurrentGun() const { return ForceNoGun ? nullptr : m_currentGun.Get(); }
Gun* GunInventory::CurrentSecondaryGun() const {
    return ForceNoGun || !DualWielding() ? nullptr : m_currentSecondaryGun.Get();
}

// Guns of the shooting gallery.
static bool IsBeyondCount(const Gun* gun) { return gun->Name().starts_with("ViveviVezuri"); }

int GunInventory::GunCountModified() const {
    return static_cast<int>(std::ranges::count_if(m_guns, [](const Ref<Gun>& gun) { return !IsBeyondCount(gun); }));
}

// Compares PickupObjectId and not the object, so a prototype or another copy finds the carried gun
// too. The argument must not be null.
Gun* GunInventory::GetOwnedCopy(const Gun* w) const {
    auto found =
        std::ranges::find_if(m_guns, [w](const Ref<Gun>& g) { return g->PickupObjectId == w->PickupObjectId; });
    return found == m_guns.end() ? nullptr : found->Get();
}

// Compares the object itself, unlike GetOwnedCopy. The result is -1 for a gun that isn't carried,
// which the callers use as a sign or as a starting place.
int GunInventory::IndexOf(const Gun* gun) const {
    auto found = std::ranges::find(m_guns, gun);
    return found == m_guns.end() ? -1 : static_cast<int>(found - m_guns.begin());
}

// Does nothing for owners that aren't players, or for a player whose stats don't exist yet.
static void RecalculateStats(GameActor* owner) {
    PlayerController* player = As<PlayerController>(owner);
    if (player && player->stats) player->stats->RecalculateStats(player);
}

// --- More guns ---

static const PlayerEvent<int, int> s_addGun({3998661425, 3250960959}, &PlayerController::RemotePlayerAddGun);

Gun* GunInventory::AddGunToInventory(Gun* gun, bool makeActive, bool isInit) {
    PlayerController* player = As<PlayerController>(m_owner.Get());
    // The gun is asked whether it may exist, with a flag that tells it whether the owner is
    // something other than a player. A refusal leaves the inventory as it was.
    if (!gun || gun->ShouldBeDestroyedOnExistence(!player)) return nullptr;
    // A second gun of a kind is never added. The carried one takes its ammunition and is returned,
    // without a change of hand even if makeActive is set.
    if (Gun* owned = GetOwnedCopy(gun)) {
        owned->GainAmmo(gun);
        return owned;
    }
    // With maxGuns 3 and three counted guns, a fourth makes a player drop the one in hand, while
    // another actor is refused. A gun beyond the count skips this, and so does everything when
    // maxGuns is 0 or less.
    if (!IsBeyondCount(gun) && maxGuns > 0 && GunCountModified() >= maxGuns) {
        if (!player) return nullptr;
        if (Gun* dropped = CurrentGun()) {
            // Taken off the list first, so that another gun is in hand by the time this one falls.
            RemoveGunFromInventory(dropped);
            dropped->DropGun(0.5f);
        }
    }

    Gun* carried = CreateGunForAdd(gun);
    // Set only after CreateGunForAdd, which copies the flag from the prototype and uses it to
    // decide whether the first pickup's gifts are due.
    carried->HasBeenPickedUp = true;
    carried->HasProcessedStatMods = gun->HasProcessedStatMods;
    carried->NetCustomObjectId = gun->NetCustomObjectId;
    carried->CopyStateFrom(gun);
    // The gun, its drain fraction and its stowed time are entered together. HandleAmmoDrain uses
    // one index for guns and fractions, so a missing or misplaced entry would drain the wrong gun.
    m_guns.emplace_back(carried);
    m_perGunDrainData.push_back(0);
    m_gunStowedTime[carried] = 0;
    if (player) RememberFirstGuns(*player, isInit);
    // The first gun goes to hand whatever makeActive says. It is set directly, and the change by 0
    // then activates its object and tells the listeners, who see it as both previous and current
    // gun.
    if (m_guns.size() == 1) {
        m_currentGun = carried;
        ChangeGun(0, true);
    }
    if (makeActive) {
        // Noted before the change, for StepAfterRemoving. For the very first gun this is the gun
        // itself, which that method leaves out of account.
        m_heldBefore[carried] = m_currentGun;
        // The distance from the gun in hand to the end of the list. With four guns and the second
        // in hand it is 3 - 1 = 2, which leads to index 3. The change obeys GunLocked, so a locked
        // hand keeps its gun.
        ChangeGun(static_cast<int>(m_guns.size()) - 1 - IndexOf(m_currentGun), true);
        carried->HandleSpriteFlip(m_owner->SpriteFlipped());
    }
    RecalculateStats(m_owner);
    if (!isInit) s_addGun.Tell(player, carried->PickupObjectId, carried->ammo);
    return carried;
}

void GunInventory::RememberFirstGuns(const PlayerController& player, bool isInit) const {
    constexpr const char* kTutorialKey = "Wir_Tut_WP";
    constexpr int kPageOfGuns = 10;
    // The new gun is already in the list, so two entries mean that it is at least the second, and
    // m_guns.back() below is the gun just added.
    if (m_guns.size() < 2) return;
    // Written once, when the key is still missing, and saved at once. It doesn't depend on the
    // conditions for the tutorial page further down.
    if (!Preferences::Has(First_Have_Two_Guns_Key) && !GameManager::Instance()->IsFoyer() && player.IsPrimaryPlayer()) {
        Preferences::SetText(First_Have_Two_Guns_Key, "true");
        Preferences::Save();
    }
    const bool isOwn =
        std::ranges::find(player.startingGunIds, m_guns.back()->PickupObjectId) != player.startingGunIds.end();
    // Whoever goes on with a saved run reads it on its floor.
    const bool isResuming = Dungeon::ShouldAttemptToLoadFromMidgameSave || GameManager::Instance()->IsLoadingLevel();
    // The page is shown for a gun found in play and not for starting guns or guns being restored.
    // Where it can't be shown, the key stays unset, so a later gun can still open it.
    if (isInit || isOwn || isResuming || player.IsRemotePlayer() || Preferences::GetInt(kTutorialKey) != 0 ||
        !GameWindows::AreThere() || IsFightingWithPartner(player))
        return;
    GameWindows::Open(UIWindowId::Tutorial, {true, kPageOfGuns});
    Preferences::SetInt(kTutorialKey, 1);
    Preferences::Save();
}

Gun* GunInventory::CreateGunForAdd(Gun* gunPrototype) {
    GameObject* object = GameObject::Instantiate(gunPrototype->gameObject());
    // The copy must bear the prototype's name, because IsBeyondCount goes by the beginning of the
    // name.
    object->SetName(gunPrototype->Name());
    Gun* gun = object->GetComponent<Gun>();
    gun->SetEnabled(true);
    // A copy made from a copy keeps the first prefab's name, and a gun without one takes the name
    // of its object.
    gun->prefabName = gunPrototype->prefabName.empty() ? gunPrototype->Name() : gunPrototype->prefabName;
    for (IGunInheritable* part : object->GetComponents<IGunInheritable>()) part->InheritData(gunPrototype);
    gun->transform()->SetParent(m_owner->GunPivot(), false);
    const Transform* hand = gun->transform()->Find("PrimaryHand");
    // Shifts the gun so that its hand point lies on the owner's pivot: a hand at (0.5, 0.25) gives
    // the position (-0.5, -0.25). Without a hand point the gun's own origin lies there.
    gun->transform()->SetLocalPosition(hand ? -hand->LocalPosition() : Vector3());
    // The copy stays inactive until ChangeGun draws it, so a gun that is merely added doesn't
    // appear in the hand.
    object->SetActive(false);
    gun->HasBeenPickedUp = gunPrototype->HasBeenPickedUp;
    gun->Initialize(m_owner);
    // A gun that was carried before and dropped gives nothing again; otherwise dropping and
    // picking it up would bring armour each time.
    if (!gunPrototype->HasBeenPickedUp) GiveFirstPickup(*gunPrototype, gun);

    if (Is<AIActor>(m_owner.Get())) FireWithoutCharge(gun);
    return gun;
}

// Enemies' guns fire the highest level at once.
void GunInventory::FireWithoutCharge(Gun* gun) {
    constexpr float kLongCharge = 1000;
    if (!gun->DefaultModule() || gun->DefaultModule()->shootStyle != ProjectileModuleShootStyle::Charged) return;
    // The copy is made before anything is changed, since writing to the shared volley would take
    // the charge from every other gun of the kind.
    if (gun->rawVolley) {  // which all guns of the kind share
        gun->modifiedVolley = New<ProjectileVolleyData>();
        gun->modifiedVolley->InitializeFrom(gun->rawVolley);
        gun->ReinitializeModuleData(nullptr);
    }
    // Asked for again, because the default module should now come from the copied volley and not
    // from the shared one.
    ProjectileModule* module = gun->DefaultModule();
    const ProjectileModuleChargeProjectile* level = module->GetChargeProjectile(kLongCharge);
    // One projectile replaces the whole list, and a null stands there if no level answers to the
    // long charge.
    module->projectiles = {level ? level->Projectile : nullptr};
    module->shootStyle = ProjectileModuleShootStyle::SemiAutomatic;
}

// Armour, and ammunition in proportion to what the owner can carry.
void GunInventory::GiveFirstPickup(const Gun& prototype, Gun* gun) const {
    if (prototype.ArmorToGainOnPickup >= 1)
        m_owner->healthHaver()->SetArmor(m_owner->healthHaver()->Armor() +
                                         static_cast<float>(prototype.ArmorToGainOnPickup));
    if (gun->InfiniteAmmo() || gun->maxAmmo <= 0) return;
    // Keeps the share of ammunition when the owner's capacity differs from the gun's. With maxAmmo
    // 100, an adjusted maximum of 150 and 40 rounds, it becomes 1.5 * 40 = 60, so 20 are gained.
    // Fractions are rounded up, and a smaller capacity takes rounds away.
    int full = Mathf::CeilToInt(static_cast<float>(gun->AdjustedMaxAmmo()) / static_cast<float>(gun->maxAmmo) *
                                static_cast<float>(gun->ammo));
    if (full > gun->ammo) gun->GainAmmo(full - gun->ammo);
    if (full < gun->ammo) gun->LoseAmmo(gun->ammo - full);
}

// --- Fewer guns ---

static void PutAway(Gun* gun) {
    if (!gun->IsPreppedForThrow()) gun->CeaseAttack(false);
    gun->OnPrePlayerChange();
    gun->gameObject()->SetActive(false);
}

// The gun before it in the list; but whoever had it only for a while holds again what he held then.
int GunInventory::StepAfterRemoving(Gun* gun) const {
    // Returns a step for ChangeGun, counted from the gun that goes, so both guns must still be in
    // the list. A temporary gun at index 4 that replaced index 1 gives 1 - 4 = -3. If the earlier
    // gun has gone meanwhile, its index is -1 and the step is -1 again.
    const Ref<Gun>* before = gun->PreventSaveSerialization ? m_heldBefore.Find(gun) : nullptr;
    const int index = before && *before != gun ? IndexOf(*before) : -1;
    return index < 0 ? -1 : index - IndexOf(gun);
}

void GunInventory::RemoveGunFromInventory(Gun* gun) {
    Gun* owned = GetOwnedCopy(gun);
    if (!owned) return Log::Message("Removing unknown gun {0} from player inventory!", gun->gunName);
    // Found before the hand changes and used for the erasing at the end, since ChangeGun doesn't
    // reorder the list.
    int index = IndexOf(owned);
    if (!owned->IsPreppedForThrow()) owned->CeaseAttack(false);  // or its beam would stay
    // Released before the hand changes. Otherwise a lock held by the very gun that leaves would
    // stop the ChangeGun(0) below.
    GunLocked.LetGo(owned);
    if (DualWielding() && (owned == m_currentGun || owned == m_currentSecondaryGun)) {
        if (owned == m_currentGun) {
            // The second gun moves to the first hand, and two-handedness ends before ChangeGun
            // runs. Were it still on, ChangeGun would choose a new second gun from the list.
            m_currentGun = std::exchange(m_currentSecondaryGun, nullptr);
            if (m_currentGun) m_currentGun->WhenEnabled();
            m_dualWielding.ClearOverrides();
            ChangeGun(0);
        } else {
            PutAway(owned);
            m_currentSecondaryGun = nullptr;
            // The first hand keeps its gun, so it is passed as both previous and current; only the
            // second hand becomes empty.
            OnGunChanged(m_currentGun, m_currentGun, owned, CurrentSecondaryGun(), false);
        }
    } else if (owned == m_currentGun) {
        // The change comes before the erasing, because its step is counted from the place of the
        // gun that leaves. It overrides locks held by others, since the hand can't stay on a gun
        // that is no longer carried.
        if (m_guns.size() > 1)
            ChangeGun(StepAfterRemoving(owned), false, true);
        else
            m_currentGun = nullptr;
    }
    m_guns.erase(m_guns.begin() + index);
    m_perGunDrainData.erase(m_perGunDrainData.begin() + index);
    m_gunStowedTime.Remove(owned);
    m_heldBefore.Remove(owned);
    GunChangeForgiveness.LetGo(owned);
    RecalculateStats(m_owner);
}

void GunInventory::DestroyGun(Gun* g) {
    // Only the list is changed here. The object is g itself, so the caller must pass the carried
    // gun and not another of its kind.
    RemoveGunFromInventory(g);
    g->gameObject()->Destroy();
}

void GunInventory::DestroyCurrentGun() {
    if (Gun* gun = CurrentGun()) DestroyGun(gun);
}

// Each round removes the front entry, which is also the first of its kind that GetOwnedCopy finds,
// so the list shrinks until it is empty. Locks from other sources are then dropped as well.
void GunInventory::DestroyAllGuns() {
    while (!m_guns.empty()) DestroyGun(m_guns.front());
    GunLocked.ClearOverrides();
}

// --- Which one is in hand ---

Gun* GunInventory::GetTargetGunWithChange(int amt) const {
    if (m_guns.empty()) return nullptr;
    int count = static_cast<int>(m_guns.size());
    // The remainder keeps the sign of amt, so a step back may give a negative index, which is
    // raised by the count. With three guns and the first in hand, -1 gives index -1 and so 2, the
    // last gun.
    int index = (IndexOf(m_currentGun) + amt % count) % count;
    return m_guns[index < 0 ? index + count : index];
}

void GunInventory::ChangeGun(int amt, bool newGun, bool overrideGunLock) {
    // An unswitchable gun in hand stops the change even when overrideGunLock is set; that flag
    // gets past GunLocked alone.
    if (m_guns.empty() || (m_currentGun && m_currentGun->UnswitchableGun) || (GunLocked.Value() && !overrideGunLock))
        return;
    // Kept for the listeners, because both members may be overwritten before the event is sent.
    Ref<Gun> previous = m_currentGun, previousSecondary = m_currentSecondaryGun;
    if (previous && !ForceNoGun) PutAway(previous);
    if (previousSecondary && DualWielding() && !ForceNoGun) PutAway(previousSecondary);
    m_currentGun = GetTargetGunWithChange(amt);
    m_currentGun->gameObject()->SetActive(true);
    if (DualWielding()) {
        // The second hand needs a gun of its own. With A and B in hand out of A, B and C, a step
        // of 1 puts B in the first hand, so the second takes the next one, C. With a single gun it
        // stays empty.
        if (m_guns.size() == 1)
            m_currentSecondaryGun = nullptr;
        else if (!m_currentSecondaryGun || m_currentSecondaryGun == m_currentGun)
            m_currentSecondaryGun = GetTargetGunWithChange(1);
        if (m_currentSecondaryGun) m_currentSecondaryGun->gameObject()->SetActive(true);
    }
    OnGunChanged(previous, m_currentGun, previousSecondary, CurrentSecondaryGun(), newGun);
}

void GunInventory::SetDualWielding(bool value, const std::string& reason) {
    // Only the loss of the last reason puts the second gun away. Turning it on draws none by
    // itself; the next ChangeGun does that.
    bool wasOn = DualWielding();
    m_dualWielding.SetOverride(reason, value);
    if (wasOn && !DualWielding() && m_currentSecondaryGun) PutAway(m_currentSecondaryGun);
}

void GunInventory::SwapDualGuns() {
    if (!DualWielding() || !m_currentGun || !m_currentSecondaryGun) return;
    std::swap(m_currentGun, m_currentSecondaryGun);
    for (Gun* gun : {m_currentGun.Get(), m_currentSecondaryGun.Get()}) {
        gun->WhenEnabled();
        gun->HandleSpriteFlip(m_owner->SpriteFlipped());
    }
    // The members have been swapped by now, so the gun that was first is read from the second
    // member and the other way round.
    OnGunChanged(m_currentSecondaryGun, m_currentGun, m_currentGun, m_currentSecondaryGun, false);
}

// --- What time does to them ---

void GunInventory::FrameUpdate() {
    constexpr float kLongAgo = -1000;  // it isn't reloaded again until it has been drawn
    for (Gun* gun : m_guns) {
        float& stowed = m_gunStowedTime[gun];
        // While ForceNoGun is set, CurrentGun is null, so the gun that would be in hand gathers
        // stowed time as well.
        if (gun == CurrentGun()) {
            stowed = 0;
            continue;
        }
        stowed += OrvikTime::DeltaTime();
        // A gun with a reload time of 1.5 is filled after more than 3 seconds out of hand. Drawing
        // it in between starts the count again from 0.
        if (stowed <= 2 * gun->reloadTime) continue;
        gun->ForceImmediateReload();
        stowed = kLongAgo;
    }
}

void GunInventory::HandleAmmoDrain(float percentAmmoDrain) {
    for (size_t i = 0; i < m_guns.size(); ++i) {
        auto capacity = static_cast<float>(m_guns[i]->AdjustedMaxAmmo());
        if (m_guns[i]->InfiniteAmmo() || capacity <= 0 || m_guns[i]->ammo <= 0) continue;
        // Shares too small for a whole round are saved up. With a capacity of 10, a drain of 0.25
        // is worth 2.5 rounds: 2 are lost, and 0.05 stays for the next call.
        m_perGunDrainData[i] += percentAmmoDrain;
        int lost = Mathf::FloorToInt(m_perGunDrainData[i] * capacity);
        if (lost <= 0) continue;
        m_guns[i]->LoseAmmo(lost);
        m_perGunDrainData[i] -= static_cast<float>(lost) / capacity;
    }
}

// Forgets the saved fractions; rounds already lost don't come back.
void GunInventory::ClearAmmoDrain() { std::ranges::fill(m_perGunDrainData, 0.0f); }
