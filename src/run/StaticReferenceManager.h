/*
 * Holds static lists, dictionaries and counters through which code anywhere finds the game's
 * objects without searching the scene. Nearly all are public and changed directly by those who use
 * them; the projectiles alone are private, so that outsiders must go through methods that also
 * raise events. The types are only declared ahead, which keeps this widely useful header light.
 */
#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class AIActor;
class AdvancedShrineController;
class BaseShopController;
class BasicTrapController;
class BroController;
class BulletScriptSource;
class Chest;
class ClusteredTimeInvariantBehaviour;
class DeadlyDeadlyGoopManager;
class DebrisObject;
class ElectricMushroom;
class ForgeHammerController;
class HealthHaver;
class InteractableLock;
class MajorBreakable;
class MineCartController;
class MinorBreakable;
class PlayerController;
class PortalGunPortalController;
class Projectile;
class ProjectileTrapController;
class RedudizaruzIvuMinesHiddenTrapdoor;
class TalkDoerLite;
class TallGrassPatch;

// The game's live objects by kind, for those who must find them. Members add themselves when they wake or start and go
// when they are destroyed; entries may be dead in between, so readers test them.
struct StaticReferenceManager {
    template <class T>
    using List = std::vector<Ref<T>>;

    // Being static inline, these members are defined here once for the whole program, and a new
    // one needs no line in the source file. It does need one in ClearFixtures or
    // ForceClearAllStaticMemory, or its entries outlive the reset.
    static inline List<ClusteredTimeInvariantBehaviour> AllClusteredTimeInvariantBehaviours;
    static inline List<GameObject> AllCorpses;
    static inline List<DebrisObject> AllDebris;
    static inline List<AIActor> AllEnemies;
    static inline List<TalkDoerLite> AllNpcs;
    static inline List<ProjectileTrapController> AllProjectileTraps;
    static inline List<BasicTrapController> AllTriggeredTraps;
    static inline List<ForgeHammerController> AllForgeHammers;
    static inline List<BaseShopController> AllShops;
    static inline List<MajorBreakable> AllMajorBreakables;
    static inline List<MinorBreakable> AllMinorBreakables;
    static inline List<HealthHaver> AllHealthHavers;
    static inline List<DeadlyDeadlyGoopManager> AllGoops;
    static inline List<BroController> AllBros;
    static inline List<Chest> AllChests;
    static inline List<InteractableLock> AllLocks;
    static inline List<BulletScriptSource> AllBulletScriptSources;
    // Plain counters, which no method here raises; ForceClearAllStaticMemory sets all four to
    // zero.
    static inline int WeaponChestsSpawnedOnFloor = 0;
    static inline int ItemChestsSpawnedOnFloor = 0;
    static inline int DChestsSpawnedOnFloor = 0;
    static inline int DChestsSpawnedInTotal = 0;
    static inline List<PortalGunPortalController> AllPortals;
    static inline List<TallGrassPatch> AllGrasses;
    static inline List<AdvancedShrineController> AllAdvancedShrineControllers;
    static inline List<RedudizaruzIvuMinesHiddenTrapdoor> AllRatTrapdoors;
    static inline List<Transform> AllShadowSystemDepthHavers;
    // Keyed by player, so that each has at most one cart.
    static inline Dictionary<Ref<PlayerController>, Ref<MineCartController>> ActiveMineCarts;
    // Keyed by cell, so that a cell holds at most one mushroom.
    static inline Dictionary<IntVector2, Ref<ElectricMushroom>> MushroomMap;

    // Raised once the list has changed already: an added projectile is in it, a removed one no
    // longer.
    static inline Event<void(Projectile*)> ProjectileAdded;
    static inline Event<void(Projectile*)> ProjectileRemoved;

    // The live list, not a copy. Whoever ends projectiles while walking it must copy it first, as
    // they take themselves off.
    static const List<Projectile>& AllProjectiles() { return m_allProjectiles; }
    static void AddProjectile(Projectile* projectile);
    static void RemoveProjectile(Projectile* projectile);
    static void DestroyAllProjectiles();
    static void DestroyAllEnemyProjectiles();
    // What belongs to one floor, and everything.
    static void ClearStaticPerLevelData();
    static void ForceClearAllStaticMemory();

private:
    // What stands in the rooms of a floor.
    static void ClearFixtures();

    static inline List<Projectile> m_allProjectiles;
};
