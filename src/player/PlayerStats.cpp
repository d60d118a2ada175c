/*
 * Works out a player's stats from their base values and everything he carries, and rebuilds the
 * volleys of his guns to match. A recalculation settles the synergies, gathers changes in a
 * StatChanges, applies them in one go to a fresh copy of BaseStatValues, then passes the results
 * on to health, inventory limits and guns. Starting from the base keeps repeated runs from piling
 * up. In local co-op one player's recalculation also sets off the partner's. The static totals at
 * the end read the finished StatValues of both players.
 */
#include "player/PlayerStats.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Mathf.h"
#include "items/BasicStatPickup.h"
#include "items/PassiveItem.h"
#include "items/StatHolder.h"
#include "items/active/ActiveBasicStatItem.h"
#include "items/active/ActiveGunVolleyModificationItem.h"
#include "items/active/PlayerItem.h"
#include "items/passive/FireVolleyOnRollItem.h"
#include "items/passive/GunVolleyModificationItem.h"
#include "items/passive/MetronomeItem.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/GodMode.h"
#include "player/PlayerController.h"
#include "run/Achievement.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"

// Changes stats while its holder is alone.
class CoopPassiveItem : public PassiveItem {
public:
    std::vector<Ref<StatModifier>> modifiers;
};
CLASS(CoopPassiveItem, PassiveItem, modifiers);

CLASS(PlayerStats, Component, NumBlanksPerFloor, NumBlanksPerFloorCoop, rollDamage, UsesFireSourceEffect,
      OnFireSourceEffect, BaseStatValues);

using StatType = PlayerStatsStatType;
using Modifiers = std::vector<Ref<StatModifier>>;

// Takes over the settings and base values only. StatValues keeps its former contents until
// RecalculateStats runs.
void PlayerStats::CopyFrom(const PlayerStats* source) {
    NumBlanksPerFloor = source->NumBlanksPerFloor;
    NumBlanksPerFloorCoop = source->NumBlanksPerFloorCoop;
    rollDamage = source->rollDamage;
    UsesFireSourceEffect = source->UsesFireSourceEffect;
    OnFireSourceEffect = source->OnFireSourceEffect;
    BaseStatValues = source->BaseStatValues;
}

void PlayerStats::SetBaseStatValue(StatType stat, float value, PlayerController* owner) {
    BaseStatValues[static_cast<int>(stat)] = value;
    RecalculateStats(owner, true);
}

// How far the current value stands from its base: base 5 and value 7.5 give 1.5. It is 1 before
// the first recalculation, and for a base of 0, which could not be divided by.
float PlayerStats::GetStatModifier(StatType stat) const {
    size_t index = static_cast<size_t>(stat);
    return index < StatValues.size() && BaseStatValues[index] != 0 ? StatValues[index] / BaseStatValues[index] : 1;
}

// --- Recalculation ---

namespace {
// All changes of one recalculation.
class StatChanges {
public:
    // Sums start at 0 and factors at 1, so a stat that nothing changes comes out at its base
    // value.
    explicit StatChanges(size_t statCount) : m_sums(statCount, 0.0f), m_products(statCount, 1.0f) {}

    float healthGain = 0;  // what new things give beyond the maximum

    void Multiply(StatType stat, float factor) { m_products[static_cast<int>(stat)] *= factor; }
    void Apply(const StatModifier& modifier) {
        if (modifier.modifyType == StatModifier::ModifyMethod::ADDITIVE)
            m_sums[static_cast<int>(modifier.statToBoost)] += modifier.amount;
        else if (modifier.modifyType == StatModifier::ModifyMethod::MULTIPLICATIVE)
            Multiply(modifier.statToBoost, modifier.amount);
    }
    // isNew marks a holder not yet counted in an earlier recalculation. Only then do health
    // modifiers add to healthGain, and negative amounts add nothing to it.
    void Apply(const Modifiers& modifiers, bool isNew = false) {
        for (const StatModifier* modifier : modifiers) {
            Apply(*modifier);
            if (isNew && modifier->statToBoost == StatType::Health) healthGain += std::max(0.0f, modifier->amount);
        }
    }
    void ChangeValues(std::vector<float>& values) const {
        // Factors go first and sums are added unscaled, so the order in which items were applied
        // does not matter. Base 4 with a factor of 1.5 and a sum of 2 gives 8, not 9.
        for (size_t i = 0; i < values.size(); ++i) values[i] = values[i] * m_products[i] + m_sums[i];
    }

private:
    std::vector<float> m_sums, m_products;
};

void ApplyLooseModifiers(PlayerController& owner, StatChanges& changes) {
    for (StatModifier* modifier : owner.ownerlessStatModifiers) {
        changes.Apply({modifier}, !modifier->hasBeenOwnerlessProcessed);
        // Set after the first pass, so that the modifier keeps changing the stat but yields its
        // health gain only once.
        modifier->hasBeenOwnerlessProcessed = true;
    }
}

// Holds outside local co-op, when the partner is dead, or with the synergy. In local co-op a
// partner who cannot be found does not count as dead.
bool IsAloneWith(const PlayerController& owner) {
    const PlayerController* partner = GameManager::Instance()->GetOtherPlayer(&owner);
    return !GameManager::IsLocalCoop() || (partner && partner->healthHaver()->IsDead()) ||
           owner.HasActiveBonusSynergy(CustomSynergyType::THE_TRUE_HERO);
}

void ApplyPassiveItems(PlayerController& owner, StatChanges& changes) {
    for (PassiveItem* item : owner.passiveItems) {
        bool isNew = !item->HasBeenStatProcessed;
        changes.Apply(item->passiveStatModifiers, isNew);
        if (const auto* pickup = As<BasicStatPickup>(item)) changes.Apply(pickup->modifiers, isNew);
        const auto* coopItem = As<CoopPassiveItem>(item);
        // Applied without isNew: these come and go with the partner's death and must not bring
        // healthGain each time.
        if (coopItem && IsAloneWith(owner)) changes.Apply(coopItem->modifiers);
        if (const auto* metronome = As<MetronomeItem>(item))
            changes.Multiply(StatType::Damage, metronome->GetCurrentMultiplier());
        item->HasBeenStatProcessed = true;
    }
}

// A gun's currentGunStatModifiers count only while it is held, its passiveStatModifiers as long as
// it is carried, so the held gun gives both. Neither adds to healthGain.
void ApplyGuns(const PlayerController& owner, StatChanges& changes) {
    if (!owner.inventory) return;
    if (const Gun* gun = owner.CurrentGun()) changes.Apply(gun->currentGunStatModifiers);
    for (const Gun* gun : owner.inventory->AllGuns()) changes.Apply(gun->passiveStatModifiers);
}

void ApplyActiveItems(PlayerController& owner, StatChanges& changes) {
    for (PlayerItem* item : owner.activeItems) {
        bool isNew = !item->HasBeenStatProcessed;
        changes.Apply(item->passiveStatModifiers, isNew);
        const auto* holder = item->GetComponent<StatHolder>();
        if (holder && (!holder->RequiresPlayerItemActive || item->IsCurrentlyActive()))
            changes.Apply(holder->modifiers, isNew);
        // Set even if the holder's modifiers were skipped above, so a holder that becomes active
        // later changes the stats without adding to healthGain.
        item->HasBeenStatProcessed = true;
    }
    // Of these items only the selected one counts, and only while it is active.
    const auto* current = As<ActiveBasicStatItem>(owner.CurrentItem());
    if (current && current->IsActive()) changes.Apply(current->modifiers);
}

// What a growing curse brings.
void ShowCurse(PlayerController& owner, int totalCurse) {
    constexpr int kMaxCurse = 10;  // then the reaper comes
    owner.PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Curse"), {});
    // Below 10 a rise brings just the effect; from 10 on the achievement and perhaps the reaper
    // follow.
    if (totalCurse < kMaxCurse) return;
    GameManager* manager = GameManager::Instance();
    if (manager->platformInterface) manager->platformInterface->AchievementUnlock(Achievement::HAVE_MAX_CURSE);
    const DataCenterComponent* center = DataCenterComponent::Instance();
    bool isSingleStory = !center || center->NetGameMode() == NetGameModeEnum::SingleStory;
    Dungeon* dungeon = manager->Dungeon();
    // One reaper is enough: the dungeon's flag is asked first because a further rise leads here
    // again.
    if (isSingleStory && dungeon && !dungeon->CurseReaperActive) dungeon->SpawnCurseReaper();
}
}  // namespace

void PlayerStats::RecalculateStats(PlayerController* owner, bool force, bool recursive) {
    RecalculateStatsInternal(owner);
    GameManager* manager = GameManager::Instance();
    // The partner is recalculated with recursive set, which stops him from calling back without
    // end. He needs it because synergies look at both players and some items ask whether he is
    // alone.
    if (recursive || !GameManager::IsLocalCoop()) return;
    PlayerController* other = manager->GetOtherPlayer(owner);
    if (other && other->stats) other->stats->RecalculateStats(other, force, true);
}

void PlayerStats::RecalculateStatsInternal(PlayerController* owner) {
    owner->DeferredStatRecalculationRequired = false;
    // Comes before the changes are gathered, since ActiveExtraSynergies is read below.
    RecalculateSynergies(owner);
    // Taken while StatValues still holds the former result, for the comparison at the end.
    int formerCurse = GetTotalCurse();

    StatValues = BaseStatValues;
    StatChanges changes(StatValues.size());
    if (GodMode::GOD_MODE_AddAtk) changes.Multiply(StatType::Damage, 1000000);
    // Refilled by the loop below; otherwise bonus synergies would stay on after their entry had
    // ended.
    ActiveCustomSynergies.clear();
    GameManager* manager = GameManager::Instance();
    for (int index : owner->ActiveExtraSynergies) {
        const AdvancedSynergyEntry& synergy = *manager->SynergyManager->synergies[index];
        // A listed synergy still has to be active for the two players as they are now, or it gives
        // neither modifiers nor bonuses.
        if (!synergy.SynergyIsActive(manager->PrimaryPlayer(), manager->SecondaryPlayer())) continue;
        changes.Apply(synergy.statModifiers);
        ActiveCustomSynergies.insert(ActiveCustomSynergies.end(), synergy.bonusSynergies.begin(),
                                     synergy.bonusSynergies.end());
    }
    ApplyLooseModifiers(*owner, changes);
    ApplyPassiveItems(*owner, changes);
    ApplyGuns(*owner, changes);
    ApplyActiveItems(*owner, changes);
    // Everything must have been gathered by now: a change applied later would be lost with this
    // object.
    changes.ChangeValues(StatValues);

    float& health = StatValues[static_cast<int>(StatType::Health)];
    // A maximum that falls to -2 is raised to 1, or to 0 where the owner may have none.
    // ForceZeroHealthState overrides both.
    health = owner->ForceZeroHealthState ? 0 : std::max(health, owner->AllowZeroHealthState ? 0.0f : 1.0f);
    // Without a change of the maximum nothing is set, and healthGain then lapses.
    if (owner->healthHaver()->GetMaxHealth() != health)
        owner->healthHaver()->SetHealthMaximum(health, changes.healthGain);

    owner->UpdateInventoryMaxGuns();
    owner->UpdateInventoryMaxItems();
    RebuildGunVolleys(owner);
    int curse = GetTotalCurse();
    // Compares the whole-number totals of both players, so a rise from 2.4 to 2.9 shows nothing.
    // Setting up player data does not count as a rise either.
    if (curse > formerCurse && !MidGameSaveData::IsInitializingPlayerData) ShowCurse(*owner, curse);
}

void PlayerStats::RecalculateSynergies(PlayerController* owner) {
    // The list as it stood is kept because the rebuild may change ActiveExtraSynergies; the loop
    // tells new entries by comparing the two.
    PreviouslyActiveSynergies = owner->ActiveExtraSynergies;
    AdvancedSynergyDatabase* database = GameManager::Instance()->SynergyManager;
    if (!database) return;
    database->RebuildSynergies(owner, PreviouslyActiveSynergies);
    // Only the first new one is announced.
    for (int index : owner->ActiveExtraSynergies) {
        AdvancedSynergyEntry* synergy = database->synergies[index];
        bool isOld = std::ranges::find(PreviouslyActiveSynergies, index) != PreviouslyActiveSynergies.end();
        if (isOld || synergy->SuppressVFX ||
            synergy->ActivationStatus == AdvancedSynergyEntry::SynergyActivation::INACTIVE)
            continue;
        GameStatsManager::Instance()->HandleEncounteredSynergy(index);
        owner->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Synergy"), {0, 0.5f, 0});
        Notices* notices = Notices::Instance();
        if (!synergy->NameKey.empty() && notices) notices->AttemptSynergyAttachment(synergy);
        // The others that are new at this time stay unannounced, as the next recalculation finds
        // them in the former list.
        break;
    }
    PreviouslyActiveSynergies = owner->ActiveExtraSynergies;
}

// --- Volleys ---

static Ref<ProjectileVolleyData> CopyVolley(const ProjectileVolleyData* source) {
    auto volley = New<ProjectileVolleyData>();
    volley->InitializeFrom(source);
    return volley;
}

static Ref<ProjectileVolleyData> CopyRawVolley(const Gun& gun) {
    if (gun.rawVolley) return CopyVolley(gun.rawVolley);
    // A gun with just a single module gets a volley of one, so that later steps can treat both
    // kinds of gun alike. The module is cloned for the same reason as above.
    auto volley = New<ProjectileVolleyData>();
    volley->projectiles = {ProjectileModule::CreateClone(gun.singleModule)};
    volley->BeamRotationDegreesPerSecond = std::numeric_limits<float>::max();
    return volley;
}

void PlayerStats::RebuildGunVolleys(PlayerController* owner) {
    auto modified = [&](const ProjectileVolleyData* source) {
        Ref<ProjectileVolleyData> volley = CopyVolley(source);
        ModVolley(owner, volley);
        return volley;
    };
    static const std::vector<Ref<Gun>> kNone;
    // An owner without an inventory has no guns to go through, but his roll items below are still
    // served.
    for (Gun* gun : owner->inventory ? owner->inventory->AllGuns() : kNone) {
        // The former volley is held by this reference until ReinitializeModuleData has used it at
        // the end of the loop.
        Ref<ProjectileVolleyData> former = std::exchange(gun->modifiedVolley, nullptr);
        gun->modifiedFinalVolley = nullptr;
        Ref<ProjectileVolleyData> volley = CopyRawVolley(*gun);
        ModVolley(owner, volley);
        for (ProjectileModule* module : volley->projectiles)
            if (module->numberOfShotsInClip > 0)
                module->numberOfShotsInClip = std::max(1, module->numberOfShotsInClip + gun->AdditionalClipCapacity);
        gun->PostProcessVolley(volley);
        gun->modifiedVolley = volley;
        if (gun->DefaultModule()->HasFinalVolleyOverride())
            gun->modifiedFinalVolley = modified(gun->DefaultModule()->finalVolley);
        if (gun->rawOptionalReloadVolley) gun->modifiedOptionalReloadVolley = modified(gun->rawOptionalReloadVolley);
        // Modules without a runtimeGuid get their runtime data before the gun is handed its former
        // volley.
        for (ProjectileModule* module : volley->projectiles)
            if (module->runtimeGuid.empty()) module->ResetRuntimeData();
        gun->ReinitializeModuleData(former);
    }
    // Built from the untouched Volley each time, so modifiers do not stack from one recalculation
    // to the next.
    for (PassiveItem* item : owner->passiveItems)
        if (auto* roller = As<FireVolleyOnRollItem>(item)) roller->SetModVolley(modified(roller->Volley));
}

// Passive items change the volley one after another in the order they are carried, each seeing the
// work of those before it. The selected active item follows if it is active, and
// AdditionalVolleyModifiers comes last.
void PlayerStats::ModVolley(PlayerController* owner, ProjectileVolleyData* volley) {
    for (PassiveItem* item : owner->passiveItems)
        if (auto* modification = As<GunVolleyModificationItem>(item)) modification->ModifyVolley(volley);
    auto* current = As<ActiveGunVolleyModificationItem>(owner->CurrentItem());
    if (current && current->IsActive()) current->ModifyVolley(volley);
    AdditionalVolleyModifiers(volley);
}

// --- Totals of both players ---

static int WholeStat(const PlayerController* player, StatType stat) {
    // A player who is missing or not yet calculated counts as 0, so the totals can be asked for at
    // any time in a run.
    if (!player || !player->stats || player->stats->StatValues.empty()) return 0;
    // Rounded down for each player before adding: 1.5 and 1.5 make a total of 2, not 3.
    return Mathf::FloorToInt(player->stats->GetStatValue(stat));
}
static PlayerController* PrimaryPlayer() { return GameManager::Instance()->PrimaryPlayer(); }
static PlayerController* SecondaryPlayer() { return GameManager::Instance()->SecondaryPlayer(); }

int PlayerStats::GetMainPlayerCurse() { return WholeStat(PrimaryPlayer(), StatType::Curse); }
int PlayerStats::GetSecondPlayerCurse() { return WholeStat(SecondaryPlayer(), StatType::Curse); }
int PlayerStats::GetMainPlayerCoolness() { return WholeStat(PrimaryPlayer(), StatType::Coolness); }
int PlayerStats::GetSecondaryPlayerCoolness() { return WholeStat(SecondaryPlayer(), StatType::Coolness); }
int PlayerStats::GetTotalCoolness() { return GetMainPlayerCoolness() + GetSecondaryPlayerCoolness(); }

// Not a mere query: each call also reports the total to the statistics as a possible new maximum,
// and a recalculation calls it twice.
int PlayerStats::GetTotalCurse() {
    int total = GetMainPlayerCurse() + GetSecondPlayerCurse();
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->UpdateMaximum(TrackedMaximums::HIGHEST_CURSE_LEVEL, static_cast<float>(total));
    return total;
}

// Multiplies the values of the living players, so 1.5 and 2 give 3. Players without calculated
// stats are passed over, and with nobody left it is 1.
float PlayerStats::GetTotalEnemyProjectileSpeedMultiplier() {
    float product = 1;
    for (PlayerController* player : PlayerController::alivePlayerControllers)
        if (player->stats && !player->stats->StatValues.empty())
            product *= player->stats->GetStatValue(StatType::EnemyProjectileSpeedMultiplier);
    return product;
}
