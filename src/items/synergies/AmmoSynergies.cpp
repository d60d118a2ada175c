// Synergies that change a gun's ammunition, reload or recharge.
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "player/PlayerController.h"

namespace {
// Ammunition grows back, also while the gun is put away; that comes when it is drawn again.
class AmmoRegenSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    float AmmoPerSecond = 0.1f;
    bool PreventGainWhileFiring = true;

    void EachFrame() override {
        // While the gun fires or the synergy is off, the counter just stands still; what was
        // gathered isn't lost.
        if (!m_gun->OwnerHasSynergy(RequiredSynergy) || (PreventGainWhileFiring && m_gun->IsFiring())) return;
        m_ammoCounter += OrvikTime::DeltaTime() * AmmoPerSecond;
        if (m_ammoCounter <= 1) return;
        // Whole rounds are paid out and the fraction stays owed: 2.3 gives 2 rounds and leaves
        // 0.3. At 0.1 per second, a round comes about every ten seconds.
        int gain = Mathf::FloorToInt(m_ammoCounter);
        m_ammoCounter -= static_cast<float>(gain);
        m_gun->GainAmmo(gain);
    }
    void WhenEnabled() override {
        // Time put away is added in one go, and the next frame pays it out: 30 seconds at 0.1 make
        // 3 rounds. Setting the time back to 0 keeps it from being counted twice.
        if (m_gameTimeOnDisable > 0)
            m_ammoCounter += (Time::GameTime() - std::exchange(m_gameTimeOnDisable, 0.0f)) * AmmoPerSecond;
    }
    void WhenDisabled() override {
        // The synergy is looked at only in this moment and decides for the whole time away; 0
        // means that nothing grows.
        m_gameTimeOnDisable = m_gun->OwnerHasSynergy(RequiredSynergy) ? Time::GameTime() : 0;
    }

private:
    float m_ammoCounter = 0;  // owed
    float m_gameTimeOnDisable = 0;
};
CLASS(AmmoRegenSynergyProcessor, SynergyProcessor, RequiredSynergy, AmmoPerSecond, PreventGainWhileFiring);

// Gives endless ammunition, and if wanted reloads that take no time, for as long as the synergy is
// active.
class InfiniteAmmoSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    bool PreventsReload = true;

    void EachFrame() override {
        bool isDue = m_gun->OwnerHasSynergy(RequiredSynergy);
        // Acts only when the synergy comes or goes. Otherwise the zeroed reload time would be
        // cached in the next frame and the real one lost.
        if (isDue == m_processed) return;
        m_processed = isDue;
        if (isDue) m_gun->GainAmmo(m_gun->AdjustedMaxAmmo());
        m_gun->LocalInfiniteAmmo = isDue;
        if (!PreventsReload) return;
        if (isDue) m_cachedReloadTime = m_gun->reloadTime;
        // m_processed starts as false, so the first change is always to the active state and the
        // cached time is set before it is put back.
        m_gun->reloadTime = isDue ? 0 : m_cachedReloadTime;
    }

private:
    bool m_processed = false;
    float m_cachedReloadTime = -1;
};
CLASS(InfiniteAmmoSynergyProcessor, SynergyProcessor, RequiredSynergy, PreventsReload);

// Damage recharges the gun by more, or less.
class GunRechargeSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType SynergyToCheck{};
    float CDR_Multiplier = 1;

    void WhenCreated() override {
        SynergyProcessor::WhenCreated();
        if (m_gun)
            m_gun->ModifyActiveCooldownDamage.Add<&GunRechargeSynergyProcessor::HandleActiveCooldownModification>(this);
    }

private:
    float HandleActiveCooldownModification(float damage) {
        // The synergy is asked at each call, so the handler can stay linked for good. With a
        // multiplier of 2, 50 damage counts as 100; without the synergy it stays 50.
        return m_gun->OwnerHasSynergy(SynergyToCheck) ? damage * CDR_Multiplier : damage;
    }
};
CLASS(GunRechargeSynergyProcessor, SynergyProcessor, SynergyToCheck, CDR_Multiplier);

// For bullets that the gun reflects.
class GunExtraSettingSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType SynergyToCheck{};
    bool ChangesReflectedBulletDamage = false;
    float ReflectedBulletDamageModifier = 1;
    bool ChangesReflectedBulletScale = false;
    float ReflectedBulletScaleModifier = 1;

    void WhenCreated() override {
        SynergyProcessor::WhenCreated();
        // The two flags are read only here, at creation; setting one later links nothing. The
        // modifiers themselves are read at each call.
        if (ChangesReflectedBulletDamage)
            m_gun->OnReflectedBulletDamageModifier
                .Add<&GunExtraSettingSynergyProcessor::GetReflectedBulletDamageModifier>(this);
        if (ChangesReflectedBulletScale)
            m_gun->OnReflectedBulletScaleModifier
                .Add<&GunExtraSettingSynergyProcessor::GetReflectedBulletScaleModifier>(this);
    }

private:
    float GetReflectedBulletDamageModifier(float damage) {
        return m_gun->OwnerHasSynergy(SynergyToCheck) ? damage * ReflectedBulletDamageModifier : damage;
    }
    float GetReflectedBulletScaleModifier(float scale) {
        return m_gun->OwnerHasSynergy(SynergyToCheck) ? scale * ReflectedBulletScaleModifier : scale;
    }
};
CLASS(GunExtraSettingSynergyProcessor, SynergyProcessor, SynergyToCheck, ChangesReflectedBulletDamage,
      ReflectedBulletDamageModifier, ChangesReflectedBulletScale, ReflectedBulletScaleModifier);
}  // namespace
