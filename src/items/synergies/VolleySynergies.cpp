// Synergies that change what guns fire.
#include "combat/guns/GameUIAmmoTypeAmmoType.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/active/DuctTapeItem.h"
#include "items/passive/GunVolleyModificationItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "world/games/ViveviVezuriProjectileController.h"

namespace {
// What one synergy does to the volley. The first module is the gun's main one.
struct VolleyModificationSynergyData {
    // The player must have this synergy active for the rest of the entry to count. It is asked
    // anew at each volley rebuild and each shot.
    CustomSynergyType RequiredSynergy{};

    bool AddsChargeProjectile = false;
    Ref<ProjectileModuleChargeProjectile> ChargeProjectileToAdd;
    bool AddsModules = false;
    std::vector<Ref<ProjectileModule>> ModulesToAdd;
    bool AddsDuplicatesOfBaseModule = false;
    // Handed to GunVolleyModificationItem together with the angle below.
    int DuplicatesOfBaseModule = 0;
    float BaseModuleDuplicateAngle = 10;

    // Some of the shots are others.
    bool ReplacesSourceProjectile = false;
    // Compared with a fresh random value for each shot: at 0.25 about one shot in four is
    // replaced.
    float ReplacementChance = 1;
    // Limits replacement to modules marked ignoredForReloadPurposes. It has no effect on shots
    // that come through the player's event, which brings no module.
    bool OnlyReplacesAdditionalProjectiles = false;
    Ref<Projectile> ReplacementProjectile;
    bool UsesMultipleReplacementProjectiles = false;
    bool MultipleReplacementsSequential = false;  // else by chance
    std::vector<Ref<Projectile>> MultipleReplacementProjectiles;
    bool ReplacementSkipsChargedShots = false;

    // The last shots of a clip.
    bool SetsNumberFinalProjectiles = false;
    // Given to every module that has a final projectile, whether its own or the one added below.
    int NumberFinalProjectiles = 1;
    // The new projectile goes to a single module, the first that has no final projectile yet.
    bool AddsNewFinalProjectile = false;
    Ref<Projectile> NewFinalProjectile;
    std::string NewFinalProjectileAmmoType;

    bool SetsBurstCount = false;
    // Turns only the main module into a burst, and is read only when SetsBurstCount is set.
    bool MakesDefaultModuleBurst = false;
    // The multiplier is applied before the shift: a burst of 3 with multiplier 2 and shift -1
    // becomes 5.
    float BurstMultiplier = 1;
    int BurstShift = 0;
    bool AddsPossibleProjectileToPrimaryModule = false;
    Ref<Projectile> AdditionalModuleProjectile;

    // Where the next sequential replacement is taken from. It lives in the entry, so it carries on
    // from shot to shot.
    int multipleSequentialReplacementIndex = 0;

    Projectile* ChooseReplacement();
};
RECORD(VolleyModificationSynergyData, RequiredSynergy, AddsChargeProjectile, ChargeProjectileToAdd, AddsModules,
       ModulesToAdd, AddsDuplicatesOfBaseModule, DuplicatesOfBaseModule, BaseModuleDuplicateAngle,
       ReplacesSourceProjectile, ReplacementChance, OnlyReplacesAdditionalProjectiles, ReplacementProjectile,
       UsesMultipleReplacementProjectiles, MultipleReplacementsSequential, MultipleReplacementProjectiles,
       ReplacementSkipsChargedShots, SetsNumberFinalProjectiles, NumberFinalProjectiles, AddsNewFinalProjectile,
       NewFinalProjectile, NewFinalProjectileAmmoType, SetsBurstCount, MakesDefaultModuleBurst, BurstMultiplier,
       BurstShift, AddsPossibleProjectileToPrimaryModule, AdditionalModuleProjectile);

// Gives the single replacement, a random one of the list, or the next in turn. The list must not
// be empty when several are used, since both ways index into it.
Projectile* VolleyModificationSynergyData::ChooseReplacement() {
    if (!UsesMultipleReplacementProjectiles) return ReplacementProjectile;
    int count = static_cast<int>(MultipleReplacementProjectiles.size());
    if (!MultipleReplacementsSequential) return MultipleReplacementProjectiles[Random::Range(0, count)];
    // Wraps at the end: with three projectiles and the index at 2, the next is (2 + 1) % 3 = 0,
    // while this call still returns number 2.
    int next = (multipleSequentialReplacementIndex + 1) % count;
    return MultipleReplacementProjectiles[std::exchange(multipleSequentialReplacementIndex, next)];
}

// Changes the volley whenever it is made anew, and single shots as they are fired: those of its gun, or of all guns of
// the player who has its item.
class VolleyModificationSynergyProcessor : public SynergyProcessor {
public:
    // The order counts: volley changes build on those of earlier entries, and for single shots a
    // later replacement overrides an earlier one.
    std::vector<VolleyModificationSynergyData> synergies;

    void WhenCreated() override;

private:
    using Entry = VolleyModificationSynergyData;

    void LinkPassiveItem(PlayerController* player);
    void DelinkPassiveItem(PlayerController* player);
    void HandleVolleyRebuild(ProjectileVolleyData* volley);
    void ApplySynergy(ProjectileVolleyData* volley, const Entry& synergy, PlayerController* owner) const;
    void SetFinalProjectiles(const ProjectileVolleyData& volley, const Entry& synergy) const;
    static void SetBursts(const ProjectileVolleyData& volley, const Entry& synergy, const PlayerController* owner);
    // True if some entry can replace shots, whether or not its synergy is active now.
    bool ReplacesProjectiles() const;
    Projectile* HandlePreFireProjectileReplacement(Gun* sourceGun, Projectile* sourceProjectile,
                                                   ProjectileModule* sourceModule);
    Projectile* HandlePreFireProjectileReplacementPlayer(Gun* sourceGun, Projectile* sourceProjectile) {
        return HandlePreFireProjectileReplacement(sourceGun, sourceProjectile, nullptr);
    }
};
CLASS(VolleyModificationSynergyProcessor, SynergyProcessor, synergies);

// The base method must run first, because it finds the gun or item that the branches test. A gun
// is hooked up at once, but an item only gets hooks for being picked up and disabled, since before
// that there is no player to attach to.
void VolleyModificationSynergyProcessor::WhenCreated() {
    SynergyProcessor::WhenCreated();
    if (m_gun) {
        m_gun->PostProcessVolley.Add<&VolleyModificationSynergyProcessor::HandleVolleyRebuild>(this);
        // Asked once, here, so an entry that starts replacing projectiles later wouldn't be heard.
        // Guns without such entries are spared a call for each shot.
        if (ReplacesProjectiles())
            m_gun->OnPreFireProjectileModifier
                .Add<&VolleyModificationSynergyProcessor::HandlePreFireProjectileReplacement>(this);
    } else if (m_item) {
        m_item->OnPickedUp.Add<&VolleyModificationSynergyProcessor::LinkPassiveItem>(this);
        m_item->OnDisabled.Add<&VolleyModificationSynergyProcessor::DelinkPassiveItem>(this);
    }
}

bool VolleyModificationSynergyProcessor::ReplacesProjectiles() const {
    return std::ranges::any_of(synergies, &Entry::ReplacesSourceProjectile);
}

// Removes its handlers before adding them, so that being picked up twice in a row doesn't change
// the volley twice. The player must not be null here, though DelinkPassiveItem accepts that.
void VolleyModificationSynergyProcessor::LinkPassiveItem(PlayerController* player) {
    DelinkPassiveItem(player);
    player->stats->AdditionalVolleyModifiers.Add<&VolleyModificationSynergyProcessor::HandleVolleyRebuild>(this);
    if (ReplacesProjectiles())
        player->OnPreFireProjectileModifier
            .Add<&VolleyModificationSynergyProcessor::HandlePreFireProjectileReplacementPlayer>(this);
}

void VolleyModificationSynergyProcessor::DelinkPassiveItem(PlayerController* player) {
    // Without a player or stats there is nothing to detach from.
    if (!player || !player->stats) return;
    player->stats->AdditionalVolleyModifiers.Remove<&VolleyModificationSynergyProcessor::HandleVolleyRebuild>(this);
    // Removed without asking ReplacesProjectiles, so this also runs when the handler was never
    // added, as on the first pick-up.
    player->OnPreFireProjectileModifier
        .Remove<&VolleyModificationSynergyProcessor::HandlePreFireProjectileReplacementPlayer>(this);
}

// --- The volley ---

void VolleyModificationSynergyProcessor::HandleVolleyRebuild(ProjectileVolleyData* volley) {
    // ApplySynergy reads the first module without a check, so empty volleys must stop here.
    PlayerController* owner = Owner();
    if (!owner || volley->projectiles.empty()) return;
    // Several active synergies add up, in list order, and a later one also works on the modules
    // that earlier ones added.
    for (const Entry& synergy : synergies)
        if (owner->HasActiveBonusSynergy(synergy.RequiredSynergy)) ApplySynergy(volley, synergy, owner);
}

// The guns of the shooting gallery fire nothing else.
bool IsOfShootingGallery(const ProjectileModule& module) {
    // Judged by the module's first projectile alone; a module without projectiles doesn't count.
    const Projectile* first = module.projectiles.empty() ? nullptr : module.projectiles[0].Get();
    return first && first->GetComponent<ViveviVezuriProjectileController>();
}

void VolleyModificationSynergyProcessor::ApplySynergy(ProjectileVolleyData* volley, const Entry& synergy,
                                                      PlayerController* owner) const {
    // A Ref of its own rather than a reference into the vector, because adding modules below can
    // move the vector's elements and would leave such a reference dangling.
    Ref<ProjectileModule> first = volley->projectiles[0];
    if (synergy.AddsChargeProjectile) first->chargeProjectiles.push_back(synergy.ChargeProjectileToAdd);
    // Modules are added before the final projectiles and bursts are set, because those steps go
    // through the whole volley and so reach the new modules as well.
    if (synergy.AddsModules && !IsOfShootingGallery(*first)) {
        for (const Ref<ProjectileModule>& module : synergy.ModulesToAdd) {
            // Marks the module as one that doesn't come from the gun itself.
            module->isExternalAddedModule = true;
            volley->projectiles.push_back(module);
        }
    }
    if (synergy.AddsDuplicatesOfBaseModule)
        GunVolleyModificationItem::AddDuplicateOfBaseModule(volley, owner, synergy.DuplicatesOfBaseModule,
                                                            synergy.BaseModuleDuplicateAngle, 0);
    if (synergy.SetsNumberFinalProjectiles) SetFinalProjectiles(*volley, synergy);
    if (synergy.SetsBurstCount) SetBursts(*volley, synergy, owner);
    if (synergy.AddsPossibleProjectileToPrimaryModule) first->projectiles.push_back(synergy.AdditionalModuleProjectile);
}

void VolleyModificationSynergyProcessor::SetFinalProjectiles(const ProjectileVolleyData& volley,
                                                             const Entry& synergy) const {
    // Stays true until one module has taken the new projectile. If the first of three modules has
    // a final projectile already, the second takes the new one, the third stays without, and the
    // first two both get NumberFinalProjectiles.
    bool addsFinal = synergy.AddsNewFinalProjectile;
    for (ProjectileModule* module : volley.projectiles) {
        // The order of the two tests matters: a module with its own final projectile must not use
        // up the one addition.
        if (!module->usesOptionalFinalProjectile && std::exchange(addsFinal, false)) {
            module->usesOptionalFinalProjectile = true;
            module->finalProjectile = synergy.NewFinalProjectile;
            module->finalAmmoType = GameUIAmmoTypeAmmoType::CUSTOM;
            module->finalCustomAmmoType = synergy.NewFinalProjectileAmmoType;
            // Beside an item there is no gun of its own to change, so sound and animation stay as
            // they are.
            if (m_gun) {
                m_gun->OverrideFinaleAudio = true;
                // Only fills a gap: a gun with its own final animation keeps it.
                if (m_gun->finalShootAnimation.empty()) m_gun->finalShootAnimation = m_gun->shootAnimation;
            }
        }
        if (module->usesOptionalFinalProjectile) module->numberOfFinalProjectiles = synergy.NumberFinalProjectiles;
    }
}

void VolleyModificationSynergyProcessor::SetBursts(const ProjectileVolleyData& volley, const Entry& synergy,
                                                   const PlayerController* owner) {
    using ShootStyle = ProjectileModule::ShootStyle;
    // Done before the loop, so that the main module's burst count is worked out there too.
    if (synergy.MakesDefaultModuleBurst) volley.projectiles[0]->shootStyle = ShootStyle::Burst;
    for (ProjectileModule* module : volley.projectiles) {
        if (module->shootStyle != ShootStyle::Burst) continue;
        int count = Mathf::RoundToInt(synergy.BurstMultiplier * static_cast<float>(module->burstShotCount));
        int clip = module->GetModNumberOfShotsInClip(owner);
        // At least one shot, even if a negative shift would take the count to zero or below.
        module->burstShotCount = std::max(1, count + synergy.BurstShift);
        // A burst can't outlast the clip: a count of 5 with a clip of 4 becomes 4. A clip size of
        // zero or less sets no limit.
        if (clip > 0) module->burstShotCount = std::min(module->burstShotCount, clip);
    }
}

// --- Single shots ---

bool IsCharged(const Projectile* projectile, const ProjectileModule& module) {
    // A level with a charge time of zero is the uncharged shot, and doesn't count.
    return module.shootStyle == ProjectileModule::ShootStyle::Charged &&
           std::ranges::any_of(module.chargeProjectiles, [projectile](const auto& level) {
               return level->Projectile == projectile && level->ChargeTime > 0;
           });
}

// True if the shot must stay as it is for this synergy. Any one of three grounds is enough: the
// module isn't an additional one though only those are replaced, the gun is charging, or the shot
// came from a charged level that the entry skips. ANTIMATTER_BODY alone is exempt from the second
// ground.
bool Spares(const VolleyModificationSynergyData& synergy, const Gun& gun, const Projectile* projectile,
            const ProjectileModule& module) {
    return (synergy.OnlyReplacesAdditionalProjectiles && !module.ignoredForReloadPurposes) ||
           (gun.IsCharging() && synergy.RequiredSynergy != CustomSynergyType::ANTIMATTER_BODY) ||
           (synergy.ReplacementSkipsChargedShots && IsCharged(projectile, module));
}

// The last one that replaces it wins. Items aren't told the module, and spare no shot.
Projectile* VolleyModificationSynergyProcessor::HandlePreFireProjectileReplacement(Gun* sourceGun,
                                                                                   Projectile* sourceProjectile,
                                                                                   ProjectileModule* sourceModule) {
    // Taken from the firing gun, because the same code serves a gun's own event and the player's
    // event for all guns.
    const PlayerController* owner = As<PlayerController>(sourceGun->CurrentOwner());
    Projectile* result = sourceProjectile;
    // Not const, since choosing a replacement can move the entry's index on. The random roll comes
    // last, so it is made only for entries that could replace this shot, and the index moves only
    // when it succeeds. Each entry judges the original projectile, not an earlier entry's
    // replacement.
    for (Entry& synergy : synergies)
        if (synergy.ReplacesSourceProjectile && owner && owner->HasActiveBonusSynergy(synergy.RequiredSynergy) &&
            !(sourceModule && Spares(synergy, *sourceGun, sourceProjectile, *sourceModule)) &&
            Random::Value() < synergy.ReplacementChance)
            result = synergy.ChooseReplacement();
    return result;
}

// --- Another volley ---

class VolleyReplacementSynergyProcessor : public SynergyProcessor {
public:
    // While the gun's owner has this synergy, the volley below takes the place of the gun's own.
    // Beside a passive item the component does nothing.
    CustomSynergyType RequiredSynergy{};
    Ref<ProjectileVolleyData> SynergyVolley;

    void WhenCreated() override {
        SynergyProcessor::WhenCreated();
        if (!m_gun) return;
        // Remembered before the first swap, since rawVolley is overwritten later and this is what
        // the gun goes back to.
        m_cachedSourceVolley = m_gun->rawVolley;
        m_cachedSingleModule = m_gun->singleModule;
    }
    // Acts only when the synergy starts or ends. A gun that loses its player counts as having lost
    // the synergy, and gets its own volley back.
    void EachFrame() override {
        PlayerController* owner = Owner();
        bool hasSynergy = owner && owner->HasActiveBonusSynergy(RequiredSynergy);
        if (!m_gun || hasSynergy == m_transformed) return;
        m_transformed = hasSynergy;
        m_gun->rawVolley = hasSynergy ? WithTapedModules(SynergyVolley) : AuthoredVolley();
        // Comes after the swap, so that the stats are worked out with the new volley. A gun
        // without a player has no stats to renew.
        if (owner) owner->stats->RecalculateStats(owner);
    }

private:
    // Modules taped on from other guns belong to the volley in use, so they must be carried over
    // at each swap or they would be lost. Without a current volley there are none to carry.
    Ref<ProjectileVolleyData> WithTapedModules(ProjectileVolleyData* volley) const {
        if (!m_gun->rawVolley) return volley;
        return DuctTapeItem::TransferDuctTapeModules(m_gun->rawVolley, volley, m_gun);
    }
    // Builds what the gun fires without the synergy. With a volley in use, a fresh one is filled
    // from the remembered volley or single module and becomes the target for taped modules, in
    // place of the remembered one.
    Ref<ProjectileVolleyData> AuthoredVolley() const {
        if (!m_gun->rawVolley) return m_cachedSourceVolley;
        auto volley = New<ProjectileVolleyData>();
        if (m_cachedSourceVolley)
            volley->InitializeFrom(m_cachedSourceVolley);
        else
            volley->projectiles = {m_cachedSingleModule};
        return WithTapedModules(volley);
    }

    Ref<ProjectileVolleyData> m_cachedSourceVolley;
    Ref<ProjectileModule> m_cachedSingleModule;  // of a gun without a volley
    // Starts false, because the gun begins with its own volley.
    bool m_transformed = false;
};
CLASS(VolleyReplacementSynergyProcessor, SynergyProcessor, RequiredSynergy, SynergyVolley);
}  // namespace
