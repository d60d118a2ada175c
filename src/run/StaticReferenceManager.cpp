/*
 * Keeps the list of live projectiles, ends them in bulk, and resets static state at two depths.
 * Projectiles come and go through AddProjectile and RemoveProjectile, which also raise the events
 * that others listen to. ClearStaticPerLevelData and ForceClearAllStaticMemory both begin with
 * ClearFixtures; the second then empties the other lists and puts counters, flags and modifiers of
 * many classes back to their starting values. Neither kills a projectile: for that there are the
 * two Destroy methods, which go through DieInAir.
 */
#include "run/StaticReferenceManager.h"

#include "actors/AIActor.h"
#include "bosses/common/BossKillCam.h"
#include "bosses/enemies/PotFairyEngageDoer.h"
#include "bosses/enemies/SuperReaperController.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/shots/GlobalDispersalParticleManager.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikCameraUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "items/PickupObject.h"
#include "items/active/SecretHandshakeItem.h"
#include "items/active/SilencerInstance.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "items/passive/ExtraLifeItem.h"
#include "items/passive/TableFlipItem.h"
#include "items/shops/BaseShopController.h"
#include "physics/CollisionData.h"
#include "physics/LinearCastResult.h"
#include "physics/RaycastResult.h"
#include "player/PlayerController.h"
#include "run/BossManager.h"
#include "run/RunStatic.h"
#include "world/HeartDispenser.h"
#include "world/SynercacheManager.h"
#include "world/debris/DecalObject.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/pasts/TimeTubeCreditsController.h"
#include "world/secrets/SecretRoomDoorBeer.h"

RUN_STATIC(StaticReferenceManager::DChestsSpawnedInTotal);

// Doesn't look for duplicates: a projectile added twice is listed twice, and one RemoveProjectile
// takes off only the first entry. Listeners hear of it after it is listed, so they find it in
// AllProjectiles.
void StaticReferenceManager::AddProjectile(Projectile* projectile) {
    m_allProjectiles.push_back(projectile);
    ProjectileAdded(projectile);
}

void StaticReferenceManager::RemoveProjectile(Projectile* projectile) {
    auto found = std::ranges::find(m_allProjectiles, projectile, &Ref<Projectile>::Identity);
    // One that isn't listed changes nothing here, as after ForceClearAllStaticMemory, but
    // ProjectileRemoved is raised for it all the same.
    if (found != m_allProjectiles.end()) m_allProjectiles.erase(found);
    ProjectileRemoved(projectile);
}

// Those who die take themselves off the list, so that a copy is walked.
template <class Test>
static void DestroyProjectiles(const std::vector<Ref<Projectile>>& listed, Test isMeant) {
    std::vector<Ref<Projectile>> projectiles = listed;
    // Each entry is tested just before its turn, since it may be dead by then.
    for (const Ref<Projectile>& projectile : projectiles)
        if (projectile && isMeant(*projectile)) projectile->DieInAir(false, false, true, false);
}

void StaticReferenceManager::DestroyAllProjectiles() {
    DestroyProjectiles(m_allProjectiles, [](const Projectile&) { return true; });
}

// A player's own shots are spared first, even if they can hit players. Of the rest, those go that
// can hit a player or that an AIActor owns; a shot with neither stays.
void StaticReferenceManager::DestroyAllEnemyProjectiles() {
    DestroyProjectiles(m_allProjectiles, [](const Projectile& projectile) {
        if (Is<PlayerController>(projectile.Owner())) return false;
        return projectile.collidesWithPlayer || Is<AIActor>(projectile.Owner());
    });
}

// Calls clear() on each list from left to right. Dictionaries and pools spell it Clear(), so they
// can't be passed here.
template <class... Lists>
static void Clear(Lists&... lists) {
    (lists.clear(), ...);
}

void StaticReferenceManager::ClearFixtures() {
    Clear(AllForgeHammers, AllProjectileTraps, AllTriggeredTraps, AllShops, AllMajorBreakables, AllPortals, AllLocks,
          AllAdvancedShrineControllers, AllRatTrapdoors, AllShadowSystemDepthHavers);
}

// The lists of enemies, chests, debris and projectiles aren't emptied here, nor are the chest
// counters set back.
void StaticReferenceManager::ClearStaticPerLevelData() {
    ClearFixtures();
    GlobalDispersalParticleManager::Clear();
    HeartDispenser::ClearPerLevelData();
    SynercacheManager::ClearPerLevelData();
    DecalObject::ClearPerLevelData();
    ExtraLifeItem::ClearPerLevelData();
}

// Doesn't include all of ClearStaticPerLevelData: of the two, only that one clears
// GlobalDispersalParticleManager, SynercacheManager, DecalObject and ExtraLifeItem.
void StaticReferenceManager::ForceClearAllStaticMemory() {
    ClearFixtures();
    // The projectiles are dropped from the list without ProjectileRemoved, so listeners with
    // records of their own hear nothing.
    Clear(m_allProjectiles, AllCorpses, AllDebris, AllEnemies, AllNpcs, AllMinorBreakables, AllHealthHavers, AllGoops,
          AllBros, AllChests, AllGrasses, AllBulletScriptSources, AllClusteredTimeInvariantBehaviours);
    ActiveMineCarts.Clear();
    MushroomMap.Clear();
    WeaponChestsSpawnedOnFloor = ItemChestsSpawnedOnFloor = DChestsSpawnedOnFloor = DChestsSpawnedInTotal = 0;

    SecretRoomDoorBeer::AllSecretRoomDoors.clear();
    GlobalSparksDoer::CleanupOnSceneTransition();
    BaseShopController::ClearStaticMemory();
    SilencerInstance::s_MaxRadiusLimiter.reset();
    CollisionData::Pool.Clear();
    LinearCastResult::Pool.Clear();
    RaycastResult::Pool.Clear();
    TimeTubeCreditsController::ClearPerLevelData();
    HeartDispenser::ClearPerLevelData();

    PickupObject::RatBeatenAtPunchout = false;
    OrvikCameraUtility::OverrideAspect.reset();
    SuperReaperController::PreventShooting = false;
    PotFairyEngageDoer::InstantSpawn = false;
    BossKillCam::BossDeathCamRunning = false;
    RewardManager::AdditionalHeartTierMagnificence = 0;
    BossManager::HasOverriddenCoreBoss = false;
    RoomHandler::HasGivenRoomChestRewardThisRun = false;
    PassiveItem::ActiveFlagItems.Clear();
    Gun::ActiveReloadActivated = Gun::ActiveReloadActivatedPlayerTwo = false;
    SecretHandshakeItem::NumActive = 0;
    TableFlipItem::TableFlipTimeIsActive = false;
    TableFlipItem::AdditionalTableFlipSlowTime = 0;
    BossKillCam::ClearPerLevelData();
    BaseShopController::HasLockedShopProcedurally = false;
    Chest::HasDroppedRedudizaruzIvuNoteThisSession = false;
    Chest::DoneRedudizaruzIvuMimicThisSession = false;
    Chest::HasDroppedSerDezizaThisSession = false;
    PlayerController::s_isRodIzaLordRevive = false;
    // As factors, 1 leaves health and bullet speed as they are; 0 wouldn't be neutral.
    AIActor::SetHealthModifier(1);
    Projectile::SetBaseEnemyBulletSpeedMultiplier(1);
    Projectile::ResetGlobalProjectileDepth();
    BasicBeamController::ResetGlobalBeamHeight();
}
