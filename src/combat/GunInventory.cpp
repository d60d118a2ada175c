/*
 * Keeps the guns of one actor and answers what he carries and what he holds. The queries by id and
 * by class go through m_guns, while the guns in hand are kept apart in m_currentGun and
 * m_currentSecondaryGun. Two things change the answers without touching the guns themselves: a
 * class override makes a class count as absent for callers that respect it, and ForceNoGun makes
 * the hands look empty.
 */
#include "combat/GunInventory.h"

#include "actors/GameActor.h"
#include "combat/Gun.h"

CLASS(GunInventory, Object);

GunInventory::GunInventory(GameActor* owner) : m_owner(owner) {}

// Compares ids, not objects, so a second copy of the same gun also matches. Each entry is used
// without a null check, so m_guns must not hold an empty reference.
bool GunInventory::ContainsGun(int gunID) const {
    return std::ranges::any_of(m_guns, [&](const Ref<Gun>& gun) { return gun->PickupObjectId == gunID; });
}

// Gives a count and not just yes or no: with three guns of the class it returns 3, or 0 if the
// class is overridden and respectsOverrides is set. With respectsOverrides false, the guns are
// counted in spite of an override.
int GunInventory::ContainsGunOfClass(GunClass targetClass, bool respectsOverrides) const {
    bool isOverridden = std::ranges::find(m_gunClassOverrides, targetClass) != m_gunClassOverrides.end();
    if (respectsOverrides && isOverridden) return 0;
    return static_cast<int>(
        std::ranges::count_if(m_guns, [&](const Ref<Gun>& gun) { return gun->gunClass == targetClass; }));
}

// A class is entered at most once. Registrations are not counted, so after two calls for the same
// class a single DeregisterGunClassOverride ends the override for both callers.
void GunInventory::RegisterGunClassOverride(GunClass overridden) {
    if (std::ranges::find(m_gunClassOverrides, overridden) == m_gunClassOverrides.end())
        m_gunClassOverrides.push_back(overridden);
}

// Does nothing if the class was not registered.
void GunInventory::DeregisterGunClassOverride(GunClass overridden) { std::erase(m_gunClassOverrides, overridden); }

// ForceNoGun hides the gun but leaves m_currentGun as it is, so the same gun is there again once
// the flag is cleared. Callers must expect null.
Gun* GunInventory::CurrentGun() const { return ForceNoGun ? nullptr : m_currentGun.Get(); }
// Also null whenever the actor does not wield two guns, even if m_currentSecondaryGun still holds
// one.
Gun* GunInventory::CurrentSecondaryGun() const {
    return ForceNoGun || !DualWielding() ? nullptr : m_currentSecondaryGun.Get();
}

int GunInventory::GunCountModified() const { return NotBuiltYet(); }
void GunInventory::ChangeGun(int amt, bool newGun, bool overrideGunLock) { NotBuiltYet(); }
Gun* GunInventory::GetTargetGunWithChange(int amt) const { return NotBuiltYet(); }
void GunInventory::SetDualWielding(bool value, const std::string& reason) { NotBuiltYet(); }
void GunInventory::SwapDualGuns() { NotBuiltYet(); }
Gun* GunInventory::AddGunToInventory(Gun* gun, bool makeActive, bool isInit) { return NotBuiltYet(); }
Gun* GunInventory::CreateGunForAdd(Gun* gunPrototype) { return NotBuiltYet(); }
void GunInventory::RemoveGunFromInventory(Gun* gun) { NotBuiltYet(); }
void GunInventory::DestroyGun(Gun* g) { NotBuiltYet(); }
void GunInventory::DestroyCurrentGun() { NotBuiltYet(); }
void GunInventory::DestroyAllGuns() { NotBuiltYet(); }
void GunInventory::FrameUpdate() { NotBuiltYet(); }
void GunInventory::HandleAmmoDrain(float percentAmmoDrain) { NotBuiltYet(); }
void GunInventory::ClearAmmoDrain() { NotBuiltYet(); }
