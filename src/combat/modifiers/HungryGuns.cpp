// Guns that live on what happens to their holder and to his enemies.
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInterfaces.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "guikit/qvSprite.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/MonsterEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/ResourceCache.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

namespace {
// --- Its holder is hurt, and out comes a skull: he gets his health back if he catches it ---

class GunnerGunController : public Component {
public:
    float ChanceToSkull = 1;
    Ref<GameObject> SkullPrefab;
    float Lifespan = 4;
    int AmmoLossOnDamage = 0;
    float ChanceToTriggerSynergy = 0.25f;

    void WhenCreated() override { m_gun = GetComponent<Gun>(); }
    void EachFrame() override {
        auto* player = As<PlayerController>(m_gun->CurrentOwner());
        // The gun works only while it is the player's current one. Changing to another gun counts
        // as losing the player, which takes the handler off and the skull away.
        SetPlayer(player && player->CurrentGun() == m_gun ? player : nullptr);
    }
    void WhenDisabled() override { SetPlayer(nullptr); }
    void WhenDestroyed() override { SetPlayer(nullptr); }

private:
    // It is called each frame, so an unchanged player must return at once; otherwise the handler
    // would be added again and the skull would vanish. The old player's handler goes before
    // m_player is overwritten, since afterwards nobody would know whom to take it from.
    void SetPlayer(PlayerController* player) {
        if (m_player == player) return;
        if (m_player) m_player->OnReceivedDamage.Remove<&GunnerGunController::HandleReceivedDamage>(this);
        DismissSkull();
        m_player = player;
        if (m_player) m_player->OnReceivedDamage.Add<&GunnerGunController::HandleReceivedDamage>(this);
    }

    // Does nothing without a skull, so callers needn't ask. The puff comes first because it needs
    // the place of the object that is destroyed next.
    void DismissSkull() {
        if (!m_extantSkull) return;
        LootEngine::DoDefaultPurplePoof(Vector2(m_extantSkull->transform()->Position()) + Vector2(0.75f, 0.5f));
        m_extantSkull->Destroy();
        m_extantSkull = nullptr;
    }

    // Each hit on the holder either throws a skull or takes away the one that lies there. Being
    // hurt again before he has caught it therefore loses it, and a new one can come only with the
    // next hit.
    void HandleReceivedDamage(PlayerController* player) {
        bool isWhale = player->HasActiveBonusSynergy(CustomSynergyType::WHALE_OF_A_TIME);
        float chance = isWhale ? ChanceToTriggerSynergy : ChanceToSkull;
        // At least one round must be left even if the skull costs nothing. With a loss of 5, a gun
        // with 4 rounds throws none.
        bool isDue = chance > Random::Value() && !m_extantSkull && m_gun->ammo >= std::max(1, AmmoLossOnDamage);
        if (!isDue) return DismissSkull();
        m_gun->LoseAmmo(AmmoLossOnDamage);
        ThrowSkull(*player);
    }

    void ThrowSkull(const PlayerController& player) {
        constexpr float kForce = 20, kUpwards = 3, kGhostTime = 0.25f;
        m_extantSkull = SpawnManager::SpawnDebris(SkullPrefab, player.CenterPosition());
        if (!m_extantSkull) return;
        auto* debris = m_extantSkull->GetComponent<DebrisObject>();
        debris->FlagAsPickup();
        // Normalizing leaves only the direction to chance; the force along the ground is the same
        // each time.
        Vector2 force = Random::InsideUnitCircle().Normalized() * kForce;
        debris->Trigger({force.x, force.y, kUpwards}, 1, 0);
        auto* body = m_extantSkull->GetComponent<SpeculativeRigidbody>();
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
        // The skull appears in the middle of the player. Without this pause he would touch it, and
        // so catch it, before it has flown anywhere.
        body->RegisterTemporaryCollisionException(player.specRigidbody(), kGhostTime);
        body->OnEnterTrigger.Add<&GunnerGunController::HandleSkullTrigger>(this);
        // The routine runs on the skull's body, not on the gun, so it belongs to the object whose
        // time it measures.
        body->StartRoutine(HandleLifespan(this, m_extantSkull));
    }

    // Both are held as Ref because either may be gone when the wait is over. The comparison keeps
    // the timer of an earlier skull from dismissing a later one.
    static FreeRoutine HandleLifespan(Ref<GunnerGunController> gun, Ref<GameObject> skull) {
        float lifespan = gun->Lifespan;
        co_await GameSeconds(lifespan);
        if (gun && gun->m_extantSkull == skull) gun->DismissSkull();
    }

    // Here the first body is the one that touched the skull and the second is the skull's own.
    // Anyone but a player is ignored, and so is a player who has neither this gun in hand nor the
    // synergy.
    void HandleSkullTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* skull, CollisionData*) {
        auto* player = body->GetComponent<PlayerController>();
        if (!player ||
            (player->CurrentGun() != m_gun && !player->HasActiveBonusSynergy(CustomSynergyType::WHALE_OF_A_TIME)))
            return;
        // The handler goes first, so that one skull heals only once although its object stays
        // until the clip has ended.
        skull->OnEnterTrigger.Remove<&GunnerGunController::HandleSkullTrigger>(this);
        skull->spriteAnimator()->PlayAndDestroyObject("skullgun_skull_pickup_vfx");
        // Forgetting the skull keeps DismissSkull from destroying it in the middle of its clip,
        // and lets the next hit throw a new one.
        m_extantSkull = nullptr;
        HealthHaver* health = player->healthHaver();
        // The Robot gets a piece of armor in place of health.
        if (player->characterIdentity == PlayableCharacters::Robot)
            health->SetArmor(health->Armor() + 1);
        else
            health->ApplyHealing(0.5f);
        Audio::Post("Play_OBJ_heart_heal_01", gameObject());
        player->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Healing_Sparkles_001"), {});
    }

    Ref<Gun> m_gun;
    Ref<PlayerController> m_player;  // while the gun is in his hand
    Ref<GameObject> m_extantSkull;
};
CLASS(GunnerGunController, Component, ChanceToSkull, SkullPrefab, Lifespan, AmmoLossOnDamage, ChanceToTriggerSynergy);

// --- It keeps the soul of whom it has killed, and its reload button lets that loose ---

class LifeOrbGunModifier : public Component, public IGunInheritable {
public:
    float damageFraction = 1;  // of what its owner took
    Ref<GameObject> OverheadVFX;
    Ref<GameObject> OnKilledEnemyVFX;
    Ref<GameObject> OnBurstGunVFX;
    Ref<GameObject> OnBurstDamageVFX;

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        // It must be read here, before ShowSoul puts the full clip in its place; ClearSoul goes
        // back to it.
        m_emptyIdle = m_gun->idleAnimation;
        m_gun->OnReloadPressed.Add<&LifeOrbGunModifier::HandleReloadPressed>(this);
    }
    void EachFrame() override {
        SetOwner(As<PlayerController>(m_gun->CurrentOwner()));
        // The flag is cleared only once there is an owner, so a loaded soul waits for its holder
        // and is then shown once.
        if (m_lastOwner && std::exchange(m_isSoulUnseen, false)) ShowSoul(m_lastOwner);
    }
    // Putting the gun away loses the soul. The idle clip is set back but not played, since the gun
    // is just being disabled.
    void WhenDisabled() override { ClearSoul(true); }
    void WhenDestroyed() override { SetOwner(nullptr); }

    // It lets go of the soul when it leaves his hand.
    void InheritData(Gun*) override {}
    // One value is written here and one is read back below. Both sides must agree on number and
    // order, because dataIndex is shared and the next reader goes on from where this one stops.
    void MidGameSerialize(std::vector<Value>& data, int) override {
        data.emplace_back(static_cast<double>(m_storedSoulDamage));
    }
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override {
        m_storedSoulDamage = static_cast<float>(data[dataIndex++].AsFloat());
        // There may be no owner yet to carry the effect, so showing it is left to EachFrame.
        m_isSoulUnseen = m_storedSoulDamage > 0;
    }

private:
    void SetOwner(PlayerController* player) {
        if (m_lastOwner == player) return;
        if (m_lastOwner) m_lastOwner->OnDealtDamageContext.Remove<&LifeOrbGunModifier::HandlePlayerDealtDamage>(this);
        m_lastOwner = player;
        if (m_lastOwner) m_lastOwner->OnDealtDamageContext.Add<&LifeOrbGunModifier::HandlePlayerDealtDamage>(this);
    }

    // Adds up what the current target has taken from this gun without another in between, and
    // makes a soul of the sum when it dies. Say A takes 10, then B takes 5 and 7 and dies: the
    // soul is worth 12, and A starts from zero if it is hit again.
    void HandlePlayerDealtDamage(PlayerController* source, float damage, bool fatal, HealthHaver* target) {
        // The handler hears all the damage of its owner, so that of his other guns must be left
        // out. Damage of the burst is left out too, or a kill by it would replace the soul while
        // the burst still reads it.
        if (source->CurrentGun() != m_gun || m_isDealingBurstDamage) return;
        if (m_lastTargetDamaged != target) m_totalDamageDealtToLastTarget = 0;
        m_lastTargetDamaged = target;
        m_totalDamageDealtToLastTarget += damage;
        if (!fatal) return;
        // A new kill replaces the stored soul and doesn't add to it.
        m_storedSoulDamage = std::exchange(m_totalDamageDealtToLastTarget, 0.0f);
        m_lastTargetDamaged = nullptr;
        ShowSoul(source);
        AIActor* enemy = target ? target->aiActor() : nullptr;
        if (OnKilledEnemyVFX && enemy) enemy->PlayEffectOnActor(OnKilledEnemyVFX, {0, 0.5f, 0}, false);
    }

    void ShowSoul(PlayerController* holder) {
        // A second kill keeps the effect that is already there. Without OverheadVFX the gun's idle
        // clip doesn't change either, though the soul is stored all the same.
        if (!OverheadVFX || m_overheadVFXInstance) return;
        m_overheadVFXInstance = holder->PlayEffectOnActor(OverheadVFX, {0, 1, 0});
        Transform* place = m_overheadVFXInstance->transform();
        place->SetLocalPosition(OrvikUtility::QuantizeVector(place->LocalPosition()));
        m_gun->idleAnimation = "life_orb_full_idle";
        m_gun->PlayIdleAnimation();
    }

    // Spends the whole soul at once on the enemies around the holder. Without a soul the button
    // does nothing here.
    void HandleReloadPressed(PlayerController* owner, Gun*, bool) {
        constexpr float kRadius = 100;
        if (m_storedSoulDamage <= 0) return;
        if (OnBurstGunVFX) SpawnManager::SpawnVFX(OnBurstGunVFX, owner->CurrentGun()->barrelOffset->Position());
        // It must stay set while the enemies are damaged, because that damage comes back to
        // HandlePlayerDealtDamage.
        m_isDealingBurstDamage = true;
        if (owner->CurrentRoom())
            owner->CurrentRoom()->ApplyActionToNearbyEnemies(owner->CenterPosition(), kRadius,
                                                             [this](AIActor* enemy, float) { ProcessEnemy(enemy); });
        m_isDealingBurstDamage = false;
        ClearSoul(false);
    }

    void ProcessEnemy(AIActor* enemy) const {
        if (!enemy->IsNormalEnemy || !enemy->healthHaver() || enemy->IsGone) return;
        const GameActor* owner = m_gun->CurrentOwner();
        // Each enemy takes the full amount, not a share: a soul of 12 with a fraction of 1 deals
        // 12 to every one of them. The gun may have no owner, and then a plain name stands as the
        // source.
        enemy->healthHaver()->ApplyDamage(m_storedSoulDamage * damageFraction, {},
                                          owner ? DamageSource(owner) : "projectile");
        if (OnBurstDamageVFX) enemy->PlayEffectOnActor(OnBurstDamageVFX, {});
    }

    void ClearSoul(bool disabling) {
        m_storedSoulDamage = 0;
        m_gun->idleAnimation = m_emptyIdle;
        if (!disabling) m_gun->PlayIdleAnimation();
        if (m_overheadVFXInstance) SpawnManager::Despawn(m_overheadVFXInstance);
        m_overheadVFXInstance = nullptr;
    }

    Ref<GameObject> m_overheadVFXInstance;
    Ref<Gun> m_gun;
    std::string m_emptyIdle;  // its clip without a soul
    Ref<PlayerController> m_lastOwner;
    Ref<HealthHaver> m_lastTargetDamaged;
    float m_totalDamageDealtToLastTarget = 0;
    float m_storedSoulDamage = 0;
    bool m_isSoulUnseen = false;  // it came with a saved run
    bool m_isDealingBurstDamage = false;
};
CLASS(LifeOrbGunModifier, Component, damageFraction, OverheadVFX, OnKilledEnemyVFX, OnBurstGunVFX, OnBurstDamageVFX);

// --- Three kills earn it a special punch ---

class PunchoutGunController : public Component {
public:
    std::string UIStarSpriteName;
    Ref<Projectile> BaseProjectile;
    Ref<Projectile> OverrideProjectile;  // the punch; the module must fire it
    std::string OverrideFireAnimation;
    std::string OverrideChargeAnimation;

    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        // The gun's own clips are kept before any star can change them; HandleProjectileFired puts
        // them back.
        CachedFireAnimation = m_gun->shootAnimation;
        CachedChargeAnimation = m_gun->chargeAnimation;
        m_gun->OnPreFireProjectileModifier.Add<&PunchoutGunController::HandlePrefireModifier>(this);
        m_gun->PostProcessProjectile.Add<&PunchoutGunController::HandleProjectileFired>(this);
        m_gun->OnDropped.Add<&PunchoutGunController::RemoveAllStars>(this);
    }
    void EachFrame() override { SetPlayer(As<PlayerController>(m_gun->CurrentOwner())); }
    // Putting the gun away costs all the stars, but the handler on the player stays until the gun
    // has another owner or is destroyed.
    void WhenDisabled() override { RemoveAllStars(); }
    void WhenDestroyed() override { SetPlayer(nullptr); }

private:
    static constexpr int kStars = 3;

    void SetPlayer(PlayerController* player) {
        if (m_cachedPlayer == player) return;
        // The stars go while m_cachedPlayer is still the old holder, so that it is his display
        // that is told of zero.
        RemoveAllStars();
        if (m_cachedPlayer) m_cachedPlayer->OnReceivedDamage.Remove<&PunchoutGunController::HandleWasDamaged>(this);
        m_cachedPlayer = player;
        if (m_cachedPlayer) m_cachedPlayer->OnReceivedDamage.Add<&PunchoutGunController::HandleWasDamaged>(this);
    }
    void HandleWasDamaged(PlayerController*) {
        // While the gun is disabled it has no stars to lose, as WhenDisabled has taken them.
        if (IsEnabled()) RemoveAllStars();
    }

    // All changes of the count go through here, so that the display follows. Without a holder only
    // the count changes.
    void SetStars(int count) {
        m_stars = count;
        if (m_cachedPlayer) PlayerSignals::OnGunStars(m_cachedPlayer, UIStarSpriteName, m_stars);
    }
    void RemoveAllStars() { SetStars(0); }

    // Decides what really leaves the gun. Unless the module fires the punch and all three stars
    // are there, BaseProjectile goes out instead, even if the module asked for the punch. A punch
    // takes all the stars.
    Projectile* HandlePrefireModifier(Gun* sourceGun, Projectile* sourceProjectile, ProjectileModule*) {
        if (sourceProjectile != OverrideProjectile || m_stars < kStars || !m_cachedPlayer) return BaseProjectile;
        RemoveAllStars();
        // The flag is meant to hold the gun's own clips back while the punch's clip plays;
        // HandleProjectileFired lifts it once the shot is out.
        sourceGun->OverrideAnimations = true;
        sourceGun->spriteAnimator()->Play(OverrideFireAnimation);
        return sourceProjectile;
    }

    void HandleProjectileFired(Projectile* spawnedProjectile) {
        spawnedProjectile->OnHitEnemy.Add<&PunchoutGunController::HandleEnemyHit>(this);
        m_gun->OverrideAnimations = false;
        // With all stars the charge clip of the punch must stay. Otherwise the gun's own clips
        // come back with the first shot after the stars are gone, whether they went into a punch
        // or were lost to a hit.
        if (m_stars >= kStars || m_gun->chargeAnimation == CachedChargeAnimation) return;
        m_gun->shootAnimation = CachedFireAnimation;
        m_gun->chargeAnimation = CachedChargeAnimation;
    }

    // Only kills count, and only up to three, so a kill beyond that neither raises the count nor
    // signals the display. The third one also changes the charge clip, which shows that the punch
    // is ready.
    void HandleEnemyHit(Projectile*, SpeculativeRigidbody*, bool fatal) {
        if (!fatal || m_stars >= kStars) return;
        SetStars(m_stars + 1);
        if (m_stars == kStars) m_gun->chargeAnimation = OverrideChargeAnimation;
    }

    std::string CachedFireAnimation, CachedChargeAnimation;  // the gun's own
    Ref<Gun> m_gun;
    int m_stars = 0;
    Ref<PlayerController> m_cachedPlayer;
};
CLASS(PunchoutGunController, Component, UIStarSpriteName, BaseProjectile, OverrideProjectile, OverrideFireAnimation,
      OverrideChargeAnimation);

// --- Whose bullet is dodged gives up fighting ---

// A boss without its mind could never be beaten, and who is dying goes on with that. The mind only sleeps, since the
// enemy's other parts ask for it.
void MakeEnemyNPC(AIActor* enemy) {
    // This check stands before any change, so a boss or a dying enemy stays wholly as it was.
    if (enemy->healthHaver() && (enemy->healthHaver()->IsBoss() || enemy->healthHaver()->IsDead())) return;
    enemy->SetCanTargetPlayers(false);  // nor does he hurt or burn whoever touches him
    if (enemy->aiAnimator()) enemy->aiAnimator()->PlayUntilCancelled("idle");
    if (enemy->specRigidbody()) enemy->specRigidbody()->Velocity = {};
    if (enemy->aiShooter()) enemy->aiShooter()->SetEnabled(false);
    if (enemy->behaviorSpeculator()) enemy->behaviorSpeculator()->InterruptAndDisable();
    enemy->SetEnabled(false);
    // He must leave both lists: the global one and that of his room, which would otherwise go on
    // counting him among those who fight.
    std::erase(StaticReferenceManager::AllEnemies, enemy);
    if (enemy->parentRoom) enemy->parentRoom->DeregisterEnemy(enemy, false);
}
// It names the same function that HandleDodgedProjectile calls directly, so that a told peer does
// to the enemy what the telling one has done.
const MonsterEvent<> s_givesUp("GivesUp", &MakeEnemyNPC);

class UndertaleGunController : public Component {
public:
    void WhenCreated() override { m_gun = GetComponent<Gun>(); }
    // Any owner will do here; unlike GunnerGunController, it doesn't ask whether the gun is his
    // current one.
    void EachFrame() override { SetPlayer(As<PlayerController>(m_gun->CurrentOwner())); }
    void WhenDestroyed() override { SetPlayer(nullptr); }

private:
    void SetPlayer(PlayerController* player) {
        if (m_player == player) return;
        if (m_player) m_player->OnDodgedProjectile.Remove<&UndertaleGunController::HandleDodgedProjectile>(this);
        m_player = player;
        if (m_player) m_player->OnDodgedProjectile.Add<&UndertaleGunController::HandleDodgedProjectile>(this);
    }
    // His own peer tells what he has dodged.
    void HandleDodgedProjectile(Projectile* dodgedProjectile) {
        // Only an enemy can give up, so bullets with another owner or none are ignored.
        auto* enemy = As<AIActor>(dodgedProjectile->Owner());
        if (!enemy || m_player->IsRemotePlayer()) return;
        s_givesUp.Tell(enemy);
        MakeEnemyNPC(enemy);
    }

    Ref<Gun> m_gun;
    Ref<PlayerController> m_player;
};
CLASS(UndertaleGunController, Component);
}  // namespace
