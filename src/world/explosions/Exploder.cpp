/*
 * Carries out explosions. Explode makes a temporary object whose routine, HandleExplosion, waits
 * for the delay and for its turn in the ExplosionManager, then drives a Blast through goop,
 * effect, actors and breakables and finally destroys the object. Blast holds the values that those
 * steps share. Clearing bullets takes longer than the object lives, so it runs as a routine of the
 * dungeon. ExplosionIsExtant and the length of the queue together answer IsExplosionOccurring.
 */
#include "world/explosions/Exploder.h"

#include "actors/AIActor.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/StickyFrictionManager.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/ExplosionDebrisLauncher.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/explosions/BlastReach.h"
#include "world/explosions/ExplosionManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/traps/BasicTrapController.h"

CLASS(Exploder, Component);

// Null without a game, a floor or its settings, so callers have to check.
static const SharedDungeonSettings* FloorSettings() {
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    return dungeon ? dungeon->sharedSettingsPrefab.Get() : nullptr;
}

// --- One explosion ---

namespace {
// The values of one explosion, kept apart from the data, which several may share. damageRadius
// stays 0 until HandleExplosion fills it in, so none of the steps may run before that.
struct Blast {
    Vector3 position;
    Ref<ExplosionData> data;
    Vector2 sourceNormal;
    CoreDamageTypes damageTypes;
    bool ignoreDamageCaps;
    bool isFreezing;
    Ref<const Object> attacker;
    float damageRadius = 0;

    void LayGoop() const;
    void Show() const;
    void HitActors() const;
    void HitMajorBreakables() const;
    void ShakeScreen() const;

private:
    bool Concerns(const HealthHaver& holder) const;
    bool Hit(HealthHaver* holder, SpeculativeRigidbody* body) const;
    bool Spares(const PlayerController& player, const SpeculativeRigidbody& body, float distance) const;
    void Damage(HealthHaver* holder, const PlayerController* player, BlastReach reach) const;
    void Push(HealthHaver* holder, BlastReach reach) const;
};
}  // namespace

void Blast::LayGoop() const {
    constexpr float kSeconds = 0.5f;
    // Takes a pointer to a member, so the goop is looked up only after the settings are known to
    // exist. A floor without that kind of goop simply gets none.
    auto lay = [this](CoreDamageTypes type, const Ref<GoopDefinition> SharedDungeonSettings::* goop) {
        const SharedDungeonSettings* settings = FloorSettings();
        if (HasFlag(damageTypes, type) && settings && settings->*goop)
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(settings->*goop)
                ->TimedAddGoopCircle(position, damageRadius, kSeconds);
    };
    lay(CoreDamageTypes::Ice, &SharedDungeonSettings::DefaultFreezeGoop);
    if (HasFlag(damageTypes, CoreDamageTypes::Ice)) DeadlyDeadlyGoopManager::FreezeGoopsCircle(position, damageRadius);
    lay(CoreDamageTypes::Fire, &SharedDungeonSettings::DefaultFireGoop);
    lay(CoreDamageTypes::Poison, &SharedDungeonSettings::DefaultPoisonGoop);
    // Lighting comes after the goops have been ordered. It is left out for every freezing
    // explosion, also for one that became so through its Ice damage type.
    if (!isFreezing) DeadlyDeadlyGoopManager::IgniteGoopsCircle(position, damageRadius);
}

// One hears how far it reaches: a small bomb, a barrel, or more.
static void SoundBlast(float radius, GameObject* source) {
    constexpr float kSmall = 1.7f, kLarge = 2.9f;
    // From 1.7 to 2.9, both included, no switch is set and the source keeps the one it has.
    if (radius < kSmall) Audio::SetSwitch("WPN_Blast", "Small", source);
    if (radius > kLarge) Audio::SetSwitch("WPN_Blast", "Large", source);
    Audio::Post("Play_WPN_grenade_blast_01", source);
}

void Blast::Show() const {
    constexpr float kSoundSeconds = 5;
    GameObject* effect = data->effect ? SpawnManager::SpawnVFX(data->effect, position) : nullptr;
    // Without an effect there is no sound either, as the rest hangs on its position.
    if (!effect) return;
    if (data->rotateEffectToNormal) effect->transform()->SetEulerAngles({0, 0, ToAngle(sourceNormal)});
    if (auto* sprite = effect->GetComponent<spkBaseSprite>()) {
        // A little chance in the height keeps effects at the same spot from sharing one depth. The
        // depth has to be worked out again afterwards.
        sprite->HeightOffGround += Random::Range(-0.1f, 0.2f);
        sprite->UpdateZDepth();
    }
    // The sound gets an object of its own, so it can play on for its 5 seconds whatever becomes of
    // the effect.
    GameObject* sound = GameObject::Create("SoundSource");
    sound->transform()->SetPosition(ToVector3ZisY(effect->transform()->Position()));
    if (data->playDefaultSFX) SoundBlast(damageRadius, sound);
    sound->Destroy(kSoundSeconds);
    // A zero normal means that no direction is known, and the launchers then choose their own way.
    for (ExplosionDebrisLauncher* launcher : effect->GetComponentsInChildren<ExplosionDebrisLauncher>())
        sourceNormal == Vector2() ? launcher->Launch() : launcher->Launch(sourceNormal);
    if (Transform* scorch = effect->transform()->Find("scorch"))
        SetLayerRecursively(scorch->gameObject(), Layers::BG_Critical);
}

// --- Actors ---

void Blast::HitActors() const {
    // Freezing is handled in Hit too, so data with neither damage nor force freezes nobody.
    if (!data->doDamage && !data->doForce) return;
    // Some die of it, and others may come.
    for (size_t i = 0; i < StaticReferenceManager::AllHealthHavers.size(); ++i) {
        Ref<HealthHaver> holder = StaticReferenceManager::AllHealthHavers[i];
        if (!holder || !Concerns(*holder)) continue;
        // The first body that is reached ends the loop, so an actor with several bodies is hurt
        // once and not once for each. The holder is asked again every time, since a hit can remove
        // him.
        for (int body = 0; holder && body < holder->NumBodyRigidbodies(); ++body)
            if (Hit(holder, holder->GetBodyRigidbody(body))) break;
    }
}

bool Blast::Concerns(const HealthHaver& holder) const {
    // Enemies who have not been engaged are left alone. Companions are spared only by explosions
    // that do players no damage.
    if (const AIActor* enemy = holder.aiActor())
        if (!enemy->HasBeenEngaged() || (enemy->CompanionOwner && data->damageToPlayer == 0)) return false;
    auto isIt = [&holder](const auto& ignored) { return ignored && ignored == holder.specRigidbody(); };
    if (std::ranges::any_of(data->ignoreList, isIt)) return false;
    // The rooms must be the same, so a blast near a wall does not hurt those behind it in the next
    // room.
    return GetAbsoluteRoom(position) == GetAbsoluteRoom(holder.transform()->Position());
}

// Whether the actor has had its share.
bool Blast::Hit(HealthHaver* holder, SpeculativeRigidbody* body) const {
    if (!body) return false;
    BlastReach reach = BlastReach::Of(*holder, body, position);
    // Null for everyone who is not a player; below, that also selects which damage value is used.
    auto* player = As<PlayerController>(body->gameActor());
    if (player && Spares(*player, *body, reach.distance)) return false;
    bool isHurt = data->doDamage && reach.distance < damageRadius;
    if (isHurt) Damage(holder, player, reach);

    bool isFrozen = isFreezing && reach.distance < data->freezeRadius;
    // The damage above may have killed him or removed his object, so both are asked before the
    // effect is put on.
    if (isFrozen && IsAlive(holder) && holder->gameActor() && !holder->IsDead() &&
        (!holder->aiActor() || !holder->aiActor()->IsGone))
        holder->gameActor()->ApplyEffect(data->freezeEffect);

    bool isPushed = data->doForce && reach.distance < data->pushRadius;
    if (isPushed && IsAlive(holder)) Push(holder, reach);
    // True once he was within one of the radii, even if Damage then let him off. His other bodies
    // are not tried after that.
    return isHurt || isFrozen || isPushed;
}

bool Blast::Spares(const PlayerController& player, const SpeculativeRigidbody& body, float distance) const {
    // Worked out first, so that the wall is tested only when at least one of the three effects
    // would reach him.
    bool isNear = (data->doDamage && distance < damageRadius) || (isFreezing && distance < data->freezeRadius) ||
                  (data->doForce && distance < data->pushRadius);
    return (isNear && Exploder::IsPlayerBlockedByWall(&player, position)) || !body.CollideWithOthers ||
           (player.IsRizovOriving() && player.BrindlecrestIsBlink());
}

void Blast::Damage(HealthHaver* holder, const PlayerController* player, BlastReach reach) const {
    // This saves him from the damage alone: Hit goes on to freeze and push him.
    if (player && (player->IsEthereal.Value() || IsSavedByHelmet(player, reach.distance, damageRadius))) return;
    holder->ApplyDamage(player ? data->damageToPlayer : data->damage, reach.direction, ExplosionName(),
                        CoreDamageTypes::None, DamageCategory::Normal, false, nullptr, ignoreDamageCaps);
    // Asked after the damage, because the statistic counts deaths and not hits.
    if (!player && data->IsChandelierExplosion && (!IsAlive(holder) || holder->IsDead()))
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED_WITH_CHANDELIERS, 1);
}

void Blast::Push(HealthHaver* holder, BlastReach reach) const {
    if (!holder->knockbackDoer()) return;
    bool isSpared = data->preventPlayerForce && holder->GetComponent<PlayerController>();
    // The push fades evenly towards the edge: with a radius of 4 and a distance of 1 it is 0.75,
    // so a force of 100 gives 75. Hit calls this only for distances below pushRadius, which keeps
    // the share above 0. A spared player still gets a knockback, with strength 0.
    float strength = isSpared ? 0 : 1 - reach.distance / data->pushRadius;
    holder->knockbackDoer()->ApplyKnockback(reach.direction.Normalized(), strength * data->force);
}

// --- Things ---

void Blast::HitMajorBreakables() const {
    constexpr float kOutright = 1e10f;
    if (!data->doDamage && !data->breakSecretWalls) return;
    // The size is read anew on each turn and the thing is held by a Ref, because damage can change
    // the list while it is being walked.
    for (size_t i = 0; i < StaticReferenceManager::AllMajorBreakables.size(); ++i) {
        Ref<MajorBreakable> thing = StaticReferenceManager::AllMajorBreakables[i];
        if (!thing || !thing->IsEnabled() || thing->IgnoreExplosions || thing->IsSafeFrom(attacker.Get())) continue;
        Vector2 way = thing->CenterPoint() - Vector2(position);
        // Things are measured by pushRadius and not by damageRadius. Comparing squares saves the
        // root: with a radius of 3, a way of (2, 2) gives 8 < 9 and is reached.
        if (way.SqrMagnitude() >= data->pushRadius * data->pushRadius) continue;
        // Leaves out the ordinary damage as well as the outright hits below.
        if (thing->IsSecretDoor && data->forcePreventSecretWallDamage) continue;
        if (data->doDamage) thing->ApplyDamage(data->damage, way, false, true);
        // Up to three hits, for a secret door that does not give way to the first. It may be gone
        // after any of them, so it is asked again before the next.
        for (int hit = 0; hit < 3 && data->breakSecretWalls && thing && thing->IsSecretDoor; ++hit)
            thing->ApplyDamage(kOutright, {}, false, true, true);
    }
}

void Blast::ShakeScreen() const {
    CameraController* camera = GameManager::HasInstance() ? GameManager::Instance()->MainCameraController() : nullptr;
    // The friction is skipped along with the shake when there is no camera.
    if (!camera) return;
    if (data->doScreenShake) camera->DoScreenShake(data->ss, position);
    if (data->doStickyFriction) StickyFrictionManager::Instance()->RegisterExplosionStickyFriction();
}

// --- Bullets ---

FreeRoutine Exploder::HandleBulletDeletionFrames(Vector2 center, float sqrRadius, float duration) {
    constexpr float kUseless = 0.66f, kCost = 0.8f;
    if (Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr) {
        float& multiplier = dungeon->ExplosionBulletDeletionMultiplier;
        // Explosions in quick succession clear less and less. A multiplier of 1 keeps the whole
        // radius, 0.83 leaves half of its square, and 0.66 or below leaves nothing.
        sqrRadius *= Mathf::InverseLerp(kUseless, 1, multiplier);
        // Comes after the scaling, so an explosion pays for the next one and not for itself: from
        // 1 it drops to 0.2, and the following one clears nothing until the value is back above
        // 0.66. While it is recovering, nothing more is taken off.
        if (!dungeon->IsExplosionBulletDeletionRecovering) multiplier = Mathf::Clamp01(multiplier - kCost);
        if (sqrRadius <= 0) co_return;
    }
    // Starts with the current frame already counted, and the loop runs at least once. At 60 frames
    // a second, 0.035 seconds make two passes: 0.017 and 0.033 are below it, 0.05 is not.
    float elapsed = OrvikTime::DeltaTime();
    do {
        // A copy, because bullets that die change the original list. It is taken anew in every
        // frame, so bullets that fly in later are caught too. Those owned by a player are spared.
        std::vector<Ref<Projectile>> bullets = StaticReferenceManager::AllProjectiles();
        for (size_t i = bullets.size(); i-- > 0;)
            if (Projectile* bullet = bullets[i]; bullet && !Is<PlayerController>(bullet->Owner()) &&
                                                 bullet->CanBeKilledByExplosions() &&
                                                 SqrDistance(bullet->transform()->Position(), center) < sqrRadius)
                bullet->DieInAir();
        // This list is the live one, so it is walked from the end, where a removal does not shift
        // the entries still to come.
        for (size_t i = StaticReferenceManager::AllTriggeredTraps.size(); i-- > 0;)
            if (BasicTrapController* trap = StaticReferenceManager::AllTriggeredTraps[i];
                trap && trap->triggerOnBlank && SqrDistance(trap->CenterPoint(), center) < sqrRadius)
                trap->Trigger();
        co_await NextFrame();
        elapsed += OrvikTime::DeltaTime();
    } while (elapsed < duration);
}

// In a boss room bullets vanish only for a moment, elsewhere for 0.2 seconds. Without a player or
// a room the longer time holds.
static float BulletDeletionSeconds() {
    PlayerController* player = GameManager::HasInstance() ? GameManager::Instance()->BestActivePlayer() : nullptr;
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    return room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS ? 0.035f : 0.2f;
}

// --- Its course ---

void Exploder::Explode(Vector3 position, ExplosionData* data, Vector2 sourceNormal,
                       std::function<void()> onExplosionBegin, bool ignoreQueues, CoreDamageTypes damageTypes,
                       bool ignoreDamageCaps) {
    auto* exploder = GameObject::Create("temp_explosion_processor")->AddComponent<Exploder>();
    // Must come before the data is exchanged below, since the attacker belongs to the caller's
    // data and not to the default.
    exploder->m_attacker = std::exchange(data->attacker, nullptr);  // others may share the data
    // From here on the caller's own numbers no longer count: radius, damage and effects come from
    // the floor's default, if it has one.
    if (const SharedDungeonSettings* settings = data->useDefaultExplosion ? FloorSettings() : nullptr)
        if (settings->DefaultExplosionData) data = settings->DefaultExplosionData;
    exploder->DoExplode(position, data, sourceNormal, std::move(onExplosionBegin), ignoreQueues, damageTypes,
                        ignoreDamageCaps);
}

void Exploder::DoDefaultExplosion(Vector3 position, Vector2 sourceNormal, std::function<void()> onExplosionBegin,
                                  bool ignoreQueues, CoreDamageTypes damageTypes, bool ignoreDamageCaps) {
    const SharedDungeonSettings* settings = FloorSettings();
    // Without a default nothing explodes, and onExplosionBegin is never called.
    if (settings && settings->DefaultExplosionData)
        Explode(position, settings->DefaultExplosionData, sourceNormal, std::move(onExplosionBegin), ignoreQueues,
                damageTypes, ignoreDamageCaps);
}

void Exploder::DoExplode(Vector3 position, ExplosionData* data, Vector2 sourceNormal,
                         std::function<void()> onExplosionBegin, bool ignoreQueues, CoreDamageTypes damageTypes,
                         bool ignoreDamageCaps) {
    StartRoutine(HandleExplosion(position, data, sourceNormal, std::move(onExplosionBegin), ignoreQueues, damageTypes,
                                 ignoreDamageCaps));
}

bool Exploder::IsExplosionOccurring() { return ExplosionIsExtant || ExplosionManager::Instance()->QueueCount() > 0; }

FreeRoutine Exploder::HandleCurrentExplosionNotification(float duration) {
    // Raised again throughout the time, so that the flag outlasts the explosion itself for those
    // who ask.
    co_await During(duration, [&] { ExplosionIsExtant = true; });
    ExplosionIsExtant = false;
}

Routine Exploder::HandleExplosion(Vector3 position, Ref<ExplosionData> data, Vector2 sourceNormal,
                                  std::function<void()> onExplosionBegin, bool ignoreQueues,
                                  CoreDamageTypes damageTypes, bool ignoreDamageCaps) {
    constexpr float kNoticedSeconds = 0.5f;
    // This delay comes before the place in the queue is taken, while explosionDelay further down
    // lies between the effect and the hits.
    if (data->usesComprehensiveDelay) co_await Seconds(data->comprehensiveDelay);
    OnExplosionTriggered();
    // Cleared before the Blast is built, so neither elemental goop nor freezing through Ice can
    // follow. Data that is freezing by itself stays so.
    if (!GameManager::HasInstance() ||
        GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::END_TIMES)
        damageTypes = CoreDamageTypes::None;
    Blast blast{position, data, sourceNormal, damageTypes, ignoreDamageCaps, data->isFreezeExplosion, m_attacker};
    if (!blast.isFreezing && HasFlag(damageTypes, CoreDamageTypes::Ice)) {
        blast.isFreezing = true;
        data->freezeRadius = data->damageRadius;
        if (const SharedDungeonSettings* settings = FloorSettings())
            data->freezeEffect = settings->DefaultFreezeExplosionEffect;
    }
    if (!ignoreQueues) {
        // Held by a Ref, as the manager may go while this waits. The loop then ends, and the
        // explosion takes place without its turn.
        Ref<ExplosionManager> manager = ExplosionManager::Instance();
        manager->Queue(this);
        while (manager && !manager->IsExploderReady(this)) co_await NextFrame();
        if (manager) {
            manager->Dequeue();
            // The last one in the queue starts the notice, and on the manager, because this object
            // is destroyed before the time is up. Explosions that ignore the queue give none.
            if (manager->QueueCount() == 0) manager->StartRoutine(HandleCurrentExplosionNotification(kNoticedSeconds));
        }
    }
    // Called when its turn has come, which can be many frames after Explode returned.
    if (onExplosionBegin) onExplosionBegin();
    // Set ahead of everything below: goop, sound, damage and the clearing of bullets all measure
    // by it.
    blast.damageRadius = data->GetDefinedDamageRadius();
    blast.LayGoop();
    blast.Show();
    // The effect is already visible during this wait, and nobody is hurt until it ends.
    co_await Seconds(data->explosionDelay);

    blast.HitActors();
    // Small things break whatever doDamage and doForce say.
    DoRadialMinorBreakableBreak(position, data->pushRadius);
    // Run by the dungeon, since a routine of this object would end with it below. The radius is
    // passed squared: 3 becomes 9.
    if (data->doDestroyProjectiles)
        if (Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr)
            dungeon->StartRoutine(
                HandleBulletDeletionFrames(position, blast.damageRadius * blast.damageRadius, BulletDeletionSeconds()));
    blast.HitMajorBreakables();
    if (data->doForce) DoRadialPush(position, data->debrisForce, data->pushRadius);
    blast.ShakeScreen();
    // Every trapdoor is told, without a look at the distance here.
    for (RedudizaruzIvuMinesHiddenTrapdoor* trapdoor : StaticReferenceManager::AllRatTrapdoors)
        if (trapdoor) trapdoor->OnNearbyExplosion(position);
    // Has to stay last, because this routine runs on the very object it destroys.
    gameObject()->Destroy();
}
