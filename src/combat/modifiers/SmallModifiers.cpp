// Components that give one gun, projectile or companion a rule of its own.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInterfaces.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"

// Gives single guns, projectiles and companions a rule of their own through small components that
// share no state with one another. They work on the gun or projectile they sit on, or on a player
// they reach from there. Some look at the state of things every frame, such as armour, ammunition
// or a cooldown. Others add handlers to events of firing, hitting, health or destruction and act
// when these are raised. Those that listen to a player, who can outlive them, take their handlers
// off again when they are destroyed.
ENUM(ShootPlayerProjectilesArbitraryShootStyle, RANDOM = 0);

namespace {
// --- Guns ---

// Has another form while its holder wears armour. Each of the two names the other one at least.
class ArmoredGunModifier : public Component, public IGunInheritable {
public:
    // A negative id means that this form doesn't name the other one; WhenCreated then asks the
    // form that it does name.
    int ArmoredId = -1;
    int UnarmoredId = -1;
    std::string ArmorUpAnimation;
    std::string ArmorLostAnimation;

    // Completes the pair of ids before it settles the form, since the test at the end compares
    // with UnarmoredId. If only UnarmoredId is set, that gun is looked up and its ArmoredId
    // copied, and the same the other way round.
    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        if (const ArmoredGunModifier* other = OtherForm(UnarmoredId); other && ArmoredId < 0)
            ArmoredId = other->ArmoredId;
        if (const ArmoredGunModifier* other = OtherForm(ArmoredId); other && UnarmoredId < 0)
            UnarmoredId = other->UnarmoredId;
        // A form inherited from a dropped gun stands. Otherwise the gun's own id tells: with
        // UnarmoredId 5, gun 5 starts as unarmoured and a gun with another id as armoured.
        if (!m_armored) m_armored = m_gun->PickupObjectId != UnarmoredId;
    }
    // Changes form only when the holder's state differs from the remembered one, so the
    // transformation and its animation run once for each change and not every frame. A gun without
    // an owner only borrows the look that would suit the player, and stays the gun it is.
    void EachFrame() override {
        const GameActor* owner = m_gun->CurrentOwner();
        if (!owner) return ShowFormFor(GameManager::Instance()->BestActivePlayer());
        if (!owner->healthHaver()) return;
        bool isArmored = owner->healthHaver()->currentArmor > 0 || m_gun->OwnerHasSynergy(CustomSynergyType::NANOARMOR);
        if (isArmored == m_armored) return;
        // Remembered before the transformation, so that a form that can't be found isn't sought
        // again in each frame. The animation plays in that case too.
        m_armored = isArmored;
        if (Gun* form = FormOf(isArmored)) m_gun->TransformToTargetGun(form);
        m_gun->spriteAnimator()->Play(isArmored ? ArmorUpAnimation : ArmorLostAnimation);
    }
    // A copy has the form in which it was dropped, and hears of it before it is created.
    void InheritData(Gun* sourceGun) override {
        // A source that nobody ever picked up passes nothing on. The form then stays unset, and
        // WhenCreated derives it from the id.
        const auto* source = sourceGun->HasBeenPickedUp ? sourceGun->GetComponent<ArmoredGunModifier>() : nullptr;
        if (source) m_armored = source->m_armored;
    }
    void MidGameSerialize(std::vector<Value>&, int) override {}
    void MidGameDeserialize(const std::vector<Value>&, int&) override {}

private:
    static const ArmoredGunModifier* OtherForm(int id) {
        const PickupObject* pickup = id >= 0 ? PickupObjectDatabase::GetById(id) : nullptr;
        return pickup ? pickup->GetComponent<ArmoredGunModifier>() : nullptr;
    }
    // Gives null where the id doesn't belong to a gun; both callers test for it.
    Gun* FormOf(bool isArmored) const {
        return As<Gun>(PickupObjectDatabase::GetById(isArmored ? ArmoredId : UnarmoredId));
    }
    // Swaps just the sprite, taken from the other form's prefab. Neither the id nor m_armored
    // changes, so the true transformation waits until somebody holds the gun.
    void ShowFormFor(const PlayerController* player) const {
        const Gun* form = player ? FormOf(player->healthHaver()->currentArmor > 0) : nullptr;
        if (form) m_gun->sprite()->SetSprite(form->sprite()->Collection(), form->sprite()->spriteId());
    }

    Ref<Gun> m_gun;
    // Empty until it is inherited or WhenCreated has derived it, which keeps "not known yet" apart
    // from "unarmoured".
    std::optional<bool> m_armored;
};
CLASS(ArmoredGunModifier, Component, ArmoredId, UnarmoredId, ArmorUpAnimation, ArmorLostAnimation);

// Its clip holds more, the worse its holder fares.
class OnDamagedGunImprovementModifier : public Component {
public:
    int AdditionalClipCapacity = 0;

    // Follows the gun from holder to holder: a new owner starts the listening to his health and a
    // drop ends it.
    void WhenCreated() override {
        m_gun = GetComponent<Gun>();
        m_gun->OnInitializedWithOwner.Add<&OnDamagedGunImprovementModifier::OnGunInitialized>(this);
        m_gun->OnDropped.Add<&OnDamagedGunImprovementModifier::Unfollow>(this);
        // The gun may have its owner already, and then the event for him has gone by.
        if (m_gun->CurrentOwner()) OnGunInitialized(m_gun->CurrentOwner());
    }
    void WhenDestroyed() override { Unfollow(); }

private:
    // Lets go of the former holder first, so that a second call for the same player doesn't leave
    // two handlers on his health. With an owner who isn't a player, m_playerOwner stays null and
    // nothing is followed.
    void OnGunInitialized(GameActor* actor) {
        Unfollow();
        m_playerOwner = As<PlayerController>(actor);
        if (m_playerOwner)
            m_playerOwner->healthHaver()->OnHealthChanged.Add<&OnDamagedGunImprovementModifier::OnHealthChanged>(this);
    }
    // Can be called at any time and more than once, since it does nothing without a followed
    // player. Destruction needs it as well, or the player's health would go on calling a component
    // that is gone.
    void Unfollow() {
        if (m_playerOwner)
            m_playerOwner->healthHaver()->OnHealthChanged.Remove<&OnDamagedGunImprovementModifier::OnHealthChanged>(
                this);
        m_playerOwner = nullptr;
    }
    // Two extra rounds for each whole point of health lost, rounded down: with 1.5 left of 3 the
    // bonus is 3. The value replaces the former bonus instead of adding to it, so healing takes
    // rounds away again. The stats are recalculated after it is set, so that they see the new
    // value.
    void OnHealthChanged(float resultValue, float maxValue) {
        m_gun->AdditionalClipCapacity = Mathf::FloorToInt((maxValue - resultValue) * 2);
        m_playerOwner->stats->RecalculateStats(m_playerOwner);
    }

    Ref<Gun> m_gun;
    Ref<PlayerController> m_playerOwner;
};
CLASS(OnDamagedGunImprovementModifier, Component, AdditionalClipCapacity);

// Two dice decide how large and strong each shot is.
class BurningHandModifier : public Component {
public:
    float MinDamageMultiplier = 1;
    float MaxDamageMultiplier = 10;
    float MinScale = 0.5f;
    float MaxScale = 2.5f;
    // The roll that gives the greatest multipliers. Two dice reach only 12, so it takes the
    // Robot's extra point to get there.
    float MaxRoll = 13;

    void WhenCreated() override {
        GetComponent<Gun>()->PostProcessProjectile.Add<&BurningHandModifier::PostProcessProjectile>(this);
    }

private:
    // The upper bound of Range is excluded, so each die gives 1 to 6 and both together 2 to 12.
    // The Robot adds one, for 13 at best, and the Bullet takes one off, for 1 at worst. Loaded
    // dice raise anything lower to 12 but leave a 13 alone.
    int Roll() const {
        constexpr int kLoaded = 12;
        int roll = Random::Range(1, 7) + Random::Range(1, 7), count = 0;
        if (const auto* player = As<PlayerController>(GetComponent<Gun>()->CurrentOwner())) {
            if (player->characterIdentity == PlayableCharacters::Robot) ++roll;
            if (player->characterIdentity == PlayableCharacters::Bullet) --roll;
        }
        bool isLoaded = PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::LOADED_DICE, count);
        return std::max(roll, isLoaded ? kLoaded : 1);
    }
    // One roll sets both size and damage, so a large shot is a strong one too. A 7 gives 7 / 13,
    // about 0.54, which makes the scale about 1.58 and the damage about 5.8 times as great. Both
    // are multiplied in, which keeps what other modifiers have done to the shot.
    void PostProcessProjectile(Projectile* projectile) {
        float luck = static_cast<float>(Roll()) / MaxRoll;
        projectile->AdditionalScaleMultiplier *= Mathf::Lerp(MinScale, MaxScale, luck);
        projectile->baseData.damage *= Mathf::Lerp(MinDamageMultiplier, MaxDamageMultiplier, luck);
    }
};
CLASS(BurningHandModifier, Component, MinDamageMultiplier, MaxDamageMultiplier, MinScale, MaxScale, MaxRoll);

// With the last shot the gun turns into something else.
class SpawnItemOnGunDepletion : public Component {
public:
    bool IsSynergyContingent = false;
    CustomSynergyType SynergyToCheck{};
    bool UsesSpecificItem = false;  // else it is a chest
    int SpecificItemId = 0;

    // Watches the ammunition rather than the shot. An empty gun that waits for its synergy
    // therefore stays as it is, and turns as soon as the synergy becomes active.
    void EachFrame() override {
        auto* gun = GetComponent<Gun>();
        auto* player = As<PlayerController>(gun->CurrentOwner());
        if (gun->ammo > 0 || !player || (IsSynergyContingent && !player->HasActiveBonusSynergy(SynergyToCheck))) return;
        if (UsesSpecificItem)
            LootEngine::TryGivePrefabToPlayer(PickupObjectDatabase::GetById(SpecificItemId)->gameObject(), player);
        else if (player->CurrentRoom() && !player->IsRemotePlayer())  // a partner's chest stands where he plays
            SpawnChest(*player->CurrentRoom());
        // Comes last, because this component belongs to the gun. It also ends the matter: with the
        // gun still in the inventory, the next frame would find it empty and give another reward.
        player->inventory->DestroyGun(gun);
    }

private:
    // The place is sought near the centre of the player's surroundings in his room. The chest is
    // unlocked at once, so it costs no key; if none could be spawned, nothing more happens.
    static void SpawnChest(const RoomHandler& room) {
        IntVector2 place = room.GetBestRewardLocation({3, 3}, RoomHandler::RewardLocationStyle::PlayerCenter, true);
        if (Chest* chest = GameManager::Instance()->RewardManager()->SpawnTotallyRandomChest(place))
            chest->ForceUnlock();
    }
};
CLASS(SpawnItemOnGunDepletion, Component, IsSynergyContingent, SynergyToCheck, UsesSpecificItem, SpecificItemId);

// --- Companions and other objects ---

// Rewards hits of its owner in a row with ammunition. What one pull of the trigger fires counts once.
class TripleTapEffect : public OrvikBehaviour {
public:
    int RequiredSequentialShots = 3;
    int AmmoToGain = 1;

    // Works through the player whom the companion belongs to. Without one no handler is added, and
    // the effect stays idle.
    void WhenStarted() override {
        m_player = aiActor() ? aiActor()->CompanionOwner : nullptr;
        if (m_player) m_player->PostProcessProjectile.Add<&TripleTapEffect::HandleProjectileFired>(this);
    }
    void WhenDestroyed() override {
        if (m_player) m_player->PostProcessProjectile.Remove<&TripleTapEffect::HandleProjectileFired>(this);
        OrvikBehaviour::WhenDestroyed();
    }

private:
    // Projectiles with the same time slice belong to one pull of the trigger, and the map counts
    // how many of them there are. Those marked -1 have no slice to be grouped by and neither help
    // nor break the row.
    void HandleProjectileFired(Projectile* projectile, float) {
        if (projectile->PlayerProjectileSourceGameTimeslice == -1) return;
        ++m_slicesFired[projectile->PlayerProjectileSourceGameTimeslice];
        projectile->OnDestruction.Add<&TripleTapEffect::HandleProjectileDestruction>(this);
    }
    // The first projectile to hit settles its whole shot: the entry goes, and the others find
    // nothing when they end. A shot is a miss only when its last projectile has ended without a
    // hit. Of five pellets, a hit by the third counts one and the last two are ignored; five
    // misses bring the count to 0 and break the row.
    void HandleProjectileDestruction(Projectile* projectile) {
        auto shot = m_slicesFired.find(projectile->PlayerProjectileSourceGameTimeslice);
        if (shot == m_slicesFired.end() || !m_player) return;
        if (projectile->HasImpactedEnemy) {
            m_slicesFired.erase(shot);
            CountHit(*projectile);
        } else if (--shot->second <= 0) {
            m_shotCounter = 0;
        }
    }
    // Normally each shot that hits adds one. With the bowling synergy each enemy hit adds one, but
    // no more than completes the row: from 1, four enemies would make 5, which is cut to 3, so
    // there is one reward and nothing left over.
    void CountHit(const Projectile& projectile) {
        bool isBowling = m_player->HasActiveBonusSynergy(CustomSynergyType::GET_IT_ITS_BOWLING);
        m_shotCounter = isBowling ? std::min(RequiredSequentialShots, m_shotCounter + projectile.NumberHealthHaversHit)
                                  : m_shotCounter + 1;
        if (m_shotCounter < RequiredSequentialShots) return;
        // The row is spent even if the gun can't take ammunition.
        m_shotCounter -= RequiredSequentialShots;
        // The reward goes to the gun that fired the shot, which may not be the one now in hand.
        Gun* gun = projectile.PossibleSourceGun;
        if (gun && !gun->InfiniteAmmo() && gun->CanGainAmmo) gun->GainAmmo(AmmoToGain);
    }

    Ref<PlayerController> m_player;
    int m_shotCounter = 0;
    std::map<float, int> m_slicesFired;  // the projectiles of each shot that still fly
};
CLASS(TripleTapEffect, OrvikBehaviour, RequiredSequentialShots, AmmoToGain);

// Fires a player's volley anywhere.
class ShootPlayerProjectiles : public OrvikBehaviour {
public:
    using ArbitraryShootStyle = ShootPlayerProjectilesArbitraryShootStyle;

    Ref<ProjectileVolleyData> Volley;
    Ref<Transform> ShootPoint;
    float ShootCooldown = 1;
    ArbitraryShootStyle style = ArbitraryShootStyle::RANDOM;
    bool RequiresAnimation = false;  // ends with it

    // A random first wait keeps several of these that start together from firing in step.
    void WhenStarted() override { m_cooldown = Random::Range(0.0f, ShootCooldown); }
    // Fires in a random direction each time the cooldown has run out, at most once a frame. The
    // best active player is handed along with the volley, since this object has no player of its
    // own.
    void EachFrame() override {
        if (RequiresAnimation && !spriteAnimator()->IsPlaying(spriteAnimator()->currentClip))
            return GameObject::Destroy(this);
        m_cooldown -= OrvikTime::DeltaTime();
        if (m_cooldown > 0) return;
        VolleyUtility::FireVolley(Volley, ShootPoint->Position(), Random::InsideUnitCircle().Normalized(),
                                  GameManager::Instance()->BestActivePlayer());
        // Added, not set, so that the time overrun counts towards the next shot: from -0.02 with a
        // cooldown of 1, the next wait is 0.98.
        m_cooldown += ShootCooldown;
    }

private:
    float m_cooldown = 0;
};
CLASS(ShootPlayerProjectiles, OrvikBehaviour, Volley, ShootPoint, ShootCooldown, style, RequiresAnimation);

// --- Projectiles ---

// Heals the other player where he is hurt, for ammunition.
class TeapotHealingModifier : public OrvikBehaviour {
public:
    int AmmoCost = 24;

    // Lets the shot meet players as well as enemies. The flags have to be set before the mask is
    // updated from them.
    void WhenCreated() override {
        projectile()->allowSelfShooting = projectile()->collidesWithEnemies = projectile()->collidesWithPlayer = true;
        projectile()->UpdateCollisionMask();
        specRigidbody()->OnPreRigidbodyCollision.Add<&TeapotHealingModifier::HandlePreCollision>(this);
    }

private:
    // Anything but a player returns at once and collides as usual. With a player the collision is
    // skipped whether or not he is healed, so the shot never strikes him and flies on through its
    // owner, a ghost or somebody in full health.
    void HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                            PixelCollider*) {
        auto* player = otherRigidbody->GetComponent<PlayerController>();
        if (!player) return;
        const bool isHurt = !player->IsGhost && player->healthHaver()->GetCurrentHealthPercentage() < 1;
        if (player != projectile()->Owner() && isHurt && projectile()->PossibleSourceGun) Heal(player);
        PhysicsEngine::SkipCollision = true;
    }
    // Relies on the caller having found a source gun. As the collision itself is skipped, the
    // projectile has to be ended here, or it would fly on and could heal again.
    void Heal(PlayerController* player) {
        player->healthHaver()->ApplyHealing(0.5f);
        Audio::Post("Play_OBJ_heart_heal_01", gameObject());
        player->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Healing_Sparkles_001"), {});
        projectile()->PossibleSourceGun->LoseAmmo(AmmoCost);
        projectile()->DieInAir();
    }
};
CLASS(TeapotHealingModifier, OrvikBehaviour, AmmoCost);

// Gives ammunition back to the gun that fired the projectile when it hits an enemy. Each hit
// reported is tried on its own, so a shot that hits several enemies may pay several times.
class RestoreAmmoToGunModifier : public OrvikBehaviour {
public:
    float ChanceToWork = 1;
    int AmmoToGain = 1;
    bool RequiresSynergy = false;
    CustomSynergyType RequiredSynergy{};
    std::string RegainAmmoAnimation;  // of the gun

    void WhenStarted() override { projectile()->OnHitEnemy.Add<&RestoreAmmoToGunModifier::HandleHitEnemy>(this); }

private:
    // The gun can be gone by the time of the hit, so it is tested first. The chance is rolled only
    // after the synergy has passed, and a chance of 0 never succeeds.
    void HandleHitEnemy(Projectile*, SpeculativeRigidbody*, bool) {
        Gun* gun = projectile()->PossibleSourceGun;
        if (!gun || (RequiresSynergy && !gun->OwnerHasSynergy(RequiredSynergy)) || Random::Value() >= ChanceToWork)
            return;
        gun->GainAmmo(AmmoToGain);
        if (!RegainAmmoAnimation.empty())
            gun->spriteAnimator()->PlayForDuration(RegainAmmoAnimation, -1, gun->idleAnimation);
    }
};
CLASS(RestoreAmmoToGunModifier, OrvikBehaviour, ChanceToWork, AmmoToGain, RequiresSynergy, RequiredSynergy,
      RegainAmmoAnimation);

// A shot that misses is fired again, or comes back into the gun while there is nobody to fire at.
class InfiniteBulletsModifier : public OrvikBehaviour {
public:
    void WhenStarted() override { projectile()->OnDestruction.Add<&InfiniteBulletsModifier::HandleDestruction>(this); }

private:
    // A shot that hit an enemy is spent, as is one whose gun is gone or inactive. Otherwise a
    // player out of combat gets the round back, which keeps shots from circling for ever in a
    // quiet room. In combat, or when the holder isn't a player, the gun fires the projectile again
    // without a further test.
    void HandleDestruction(Projectile* source) {
        Gun* gun = source->PossibleSourceGun;
        if (source->HasImpactedEnemy || !gun || !gun->gameObject()->IsActive()) return;
        const auto* player = As<PlayerController>(gun->CurrentOwner());
        if (player && !player->IsInCombat())
            gun->GainAmmo(1);
        else
            gun->ForceFireProjectile(source);
    }
};
CLASS(InfiniteBulletsModifier, OrvikBehaviour);
}  // namespace
