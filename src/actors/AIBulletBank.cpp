/*
 * Spawns projectiles by bullet name and gives them owner, data, collisions, sound, flash, shell
 * and height ramp. CreateProjectileFromBank does this in a fixed order; bullet patterns reach it
 * through BulletSpawnedHandler, which ties the new object to the script's bullet, and RemoveBullet
 * and DestroyBullet end such a bullet. Flags on each entry limit the effects within a frame until
 * EachFrameLate clears them. Bullets in flight still call a bank that is destroyed, so methods
 * they reach check for that before using its actor, transform or sounds.
 */
#include "actors/AIBulletBank.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/FrameLoop.h"
#include "guikit/qvStringExtensions.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "text/StringTableManager.h"
#include "view/OrvikUtility_View.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/debris/ShellCasing.h"

CLASS(AIBulletBank, OrvikBehaviour, Bullets, useDefaultBulletIfMissing, transforms, rampBullets, rampStartHeight,
      rampTime, OverrideGun);
AIBulletBank* OrvikBehaviour::bulletBank() const { return Sibling(&OrvikCache::bulletBank); }
OUTLIVED_BY_REFERENCES(AIBulletBank);

// Null when it is gone: its bullets go on without it.
static AIActor* Shooter(const AIBulletBank& bank) { return bank.IsDestroyed() ? nullptr : bank.aiActor(); }

void AIBulletBank::WhenCreated() {
    CollidesWithEnemies = aiShooter() && aiShooter()->CanShootOtherEnemies();
    SpecificRigidbodyException = specRigidbody();
    for (const Entry& entry : Bullets) {
        // The spawned bullets are collected first and despawned together. With a preloadCount of 3
        // this puts three objects out at once; despawning each before the next spawn could hand
        // the same one back three times.
        std::vector<GameObject*> preloaded;
        for (int i = 0; i < entry.preloadCount && entry.BulletObject; ++i)
            preloaded.push_back(SpawnManager::SpawnProjectile(entry.BulletObject, {}, {}, false));
        for (GameObject* bullet : preloaded) SpawnManager::Despawn(bullet);
    }
}

void AIBulletBank::WhenStarted() {
    if (Shooter(*this)) ActorName = Shooter(*this)->GetActorName();
    if (ActorName.empty() && encounterTrackable()) ActorName = encounterTrackable()->GetModifiedDisplayName();
}

void AIBulletBank::EachFrame() {
    // Recorded while the body is alive, because PlayerPosition answers with this place once it is
    // dead.
    if (FixedPlayerRigidbody && FixedPlayerRigidbody->healthHaver() && FixedPlayerRigidbody->healthHaver()->IsAlive())
        FixedPlayerRigidbodyLastPosition = FixedPlayerRigidbody->GetUnitCenter(ColliderType::HitBox);
}

void AIBulletBank::EachFrameLate() {
    // The limits therefore count from one late update to the next, for all entries alike.
    for (Entry& entry : Bullets)
        entry.m_playedAudioThisFrame = entry.m_playedEffectsThisFrame = entry.m_playedShellsThisFrame = false;
}

// Its bullets fly on, and still ask it for the player and for more bullets.
void AIBulletBank::WhenDestroyed() {
    // Shooter() gives null once the bank is gone, so the actor's current target is kept as the
    // fixed one now. Without a target the fixed body stays as it was, and PlayerPosition may fall
    // back to the nearest player.
    SpeculativeRigidbody* target =
        Shooter(*this) && PhysicsEngine::HasInstance() ? Shooter(*this)->TargetRigidbody() : nullptr;
    if (target) {
        FixedPlayerRigidbody = target;
        FixedPlayerRigidbodyLastPosition = target->GetUnitCenter(ColliderType::HitBox);
    }
    OrvikBehaviour::WhenDestroyed();
}

// --- What it holds ---

// Of two with one name, the later one.
AIBulletBankEntry* AIBulletBank::GetBullet(const std::string& bulletName) {
    const std::string& name = bulletName.empty() ? "default" : bulletName;
    auto find = [this](std::string_view wanted) -> Entry* {
        // Equal length together with Contains amounts to equality regardless of case: "Default"
        // matches "default", while "default2" does not. Running from the end makes the later of
        // two equal names win.
        for (size_t i = Bullets.size(); i-- > 0;)
            if (Bullets[i].Name.size() == wanted.size() && Contains(Bullets[i].Name, wanted, true)) return &Bullets[i];
        return nullptr;
    };
    if (Entry* entry = find(name)) return entry;
    // A missing name falls back to the entry "default" and, failing that, to the first entry. With
    // the setting off or no entries at all, the error is logged and callers get null.
    if (useDefaultBulletIfMissing && !Bullets.empty()) {
        Entry* entry = find("default");
        return entry ? entry : &Bullets.front();
    }
    Log::Error("Missing bank entry for bullet: {0}!", name);
    return nullptr;
}

Transform* AIBulletBank::GetTransform(const std::string& transformName) const {
    // Takes the first point of that name, unlike TransformOffset and GetTransformRotation, which
    // take the last. The case of the name matters here.
    for (Transform* point : transforms)
        if (point && point->gameObject()->Name() == transformName) return point;
    return nullptr;
}

// Of two with one name, the later one.
static const Transform* LastNamed(const std::vector<Ref<Transform>>& transforms, const std::string& transformName) {
    auto last = std::ranges::find_if(transforms.rbegin(), transforms.rend(), [&](const Ref<Transform>& point) {
        return point && point->gameObject()->Name() == transformName;
    });
    return last == transforms.rend() ? nullptr : last->Get();
}

Vector2 AIBulletBank::TransformOffset(Vector2 parentPosition, const std::string& transform) const {
    const Transform* point = LastNamed(transforms, transform);
    // A named point gives its own world position, not a distance from the parent; parentPosition
    // serves just when no point has the name.
    return point ? Vector2(point->Position()) : parentPosition;
}

float AIBulletBank::GetTransformRotation(const std::string& transform) const {
    const Transform* point = LastNamed(transforms, transform);
    return point ? point->EulerAngles().z : 0;
}

EngineAnimation* AIBulletBank::GetVantornAnimation() const { return engineAnimation(); }

// --- Bullets ---

GameObject* AIBulletBank::CreateProjectileFromBank(Vector2 position, float direction, const std::string& bulletName,
                                                   const std::string& spawnTransform, bool suppressVfx,
                                                   bool firstBulletOfAttack, bool forceBlackBullet) {
    Entry* entry = GetBullet(bulletName);
    GameObject* prefab = entry ? TemplateOf(*entry) : nullptr;
    if (!prefab) return nullptr;
    // Reads the Projectile of the template unchecked, so a BulletObject has to carry that
    // component.
    bool ignoresPools = prefab->GetComponent<Projectile>()->BulletScriptSettings.preventPooling;
    GameObject* bullet =
        SpawnManager::SpawnProjectile(prefab, position, Quaternion::Euler(0, 0, direction), ignoresPools);
    if (!bullet) return nullptr;
    auto* projectile = bullet->GetComponent<Projectile>();
    if (forceBlackBullet) projectile->SetForceBlackBullet(true);
    SetOwnerOf(projectile);
    // A projectile that bypasses the pool gets its OnSpawned call here, after the owner is set.
    if (ignoresPools) projectile->OnSpawned();

    bool isBoss = healthHaver() && healthHaver()->IsBoss();
    if ((entry->suppressHitEffectsIfOffscreen || isBoss) && projectile->hitEffects)
        projectile->hitEffects->suppressHitEffectsIfOffscreen = true;
    PlaySound(*entry, firstBulletOfAttack);
    if (!suppressVfx) ShowMuzzleFlash(*entry, position, direction, spawnTransform);
    // The flag is set even for entries without the limit, but it holds back a shell just when
    // ShellsLimitOncePerFrame is on.
    bool mayThrowShell = !entry->ShellsLimitOncePerFrame || !entry->m_playedShellsThisFrame;
    if (PlayShells && entry->SpawnShells && mayThrowShell) {
        SpawnShellCasingAtPosition(*entry);
        entry->m_playedShellsThisFrame = true;
    }

    // The entry's data and the resulting speed have to be in place before SendInDirection launches
    // the projectile below.
    SetNumbersOf(projectile, *entry);
    // Shots of bosses leave walls undamaged at each debris setting, those of others at settings
    // other than HIGH.
    if (isBoss || GameManager::Options()->m_debrisQuantity != GameOptions::GenericHighMedLowOption::HIGH)
        projectile->damagesWalls = false;
    if (isBoss) projectile->SuppressHitEffects = true;
    // Any one of the three is enough: the actor's targeting, the bank's flag or the entry's flag.
    // The mask is updated right after, so that it takes in the new value.
    projectile->collidesWithEnemies =
        (Shooter(*this) && Shooter(*this)->CanTargetEnemies()) || CollidesWithEnemies || entry->forceCanHitEnemies;
    projectile->UpdateCollisionMask();
    if (SpecificRigidbodyException)
        projectile->specRigidbody()->RegisterSpecificCollisionException(SpecificRigidbodyException);
    projectile->SendInDirection(OrvikMathCollege::DegreesToVector(direction), false);
    RampBullet(projectile, *entry);
    // Raised last, so listeners get a projectile that is already configured and on its way, and
    // what they change is not overwritten here.
    OnProjectileCreated(projectile);
    return bullet;
}

Vector2 AIBulletBank::ClearOfWalls(Vector2 muzzle) const {
    constexpr float kBelow = 0.3f;
    const Dungeon* floor = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    const PixelCollider* feet = !IsDestroyed() && specRigidbody() ? specRigidbody()->GroundPixelCollider() : nullptr;
    if (!feet || !floor || !floor->data) return muzzle;
    const int column = Mathf::FloorToInt(muzzle.x), lowest = Mathf::FloorToInt(feet->UnitBottom());
    // Walks down cell by cell from the muzzle, no further than the row of the feet. With the
    // muzzle at y 10.6, walls in rows 10 and 9 and the feet at 7.2, it stops at row 8 and returns
    // y = 8 + 1 - 0.3 = 8.7, just below the wall's lower edge. If the walls reach down to the
    // feet's row, the muzzle stays where it was.
    int row = Mathf::FloorToInt(muzzle.y);
    if (!floor->data->isWall(column, row)) return muzzle;
    while (row > lowest && floor->data->isWall(column, row)) --row;
    return floor->data->isWall(column, row) ? muzzle : Vector2(muzzle.x, float(row + 1) - kBelow);
}

GameObject* AIBulletBank::TemplateOf(const Entry& entry) const {
    // The entry's own object wins over the current projectile of the gun's single module. When
    // neither exists the result is null and nothing is fired.
    if (entry.BulletObject) return entry.BulletObject;
    const Gun* gun = aiShooter() ? aiShooter()->CurrentGun() : nullptr;
    const Projectile* shot = gun && gun->singleModule ? gun->singleModule->GetCurrentProjectile() : nullptr;
    return shot ? shot->gameObject() : nullptr;
}

void AIBulletBank::SetOwnerOf(Projectile* projectile) const {
    // Only an actor can be set as a real owner; an object without one leaves just a name, its
    // encounter name or the general one for traps.
    if (gameActor())
        projectile->SetOwnerSafe(gameActor(), ActorName);
    else if (encounterTrackable())
        projectile->OwnerName = encounterTrackable()->GetModifiedDisplayName();
    else
        projectile->OwnerName = StringTableManager::GetEnemiesString("#TRAP");
}

void AIBulletBank::SetNumbersOf(Projectile* projectile, const Entry& entry) const {
    // SetAll comes first, since it would otherwise overwrite the multiplied speed. An entry speed
    // of 10 with a phantom multiplier of 1.2 ends as 12, which UpdateSpeed then applies.
    if (entry.OverrideProjectile) projectile->baseData.SetAll(entry.ProjectileData);
    if (Shooter(*this) && Shooter(*this)->IsBlackPhantom())
        projectile->baseData.speed *= Shooter(*this)->BlackPhantomProperties.BulletSpeedMultiplier;
    projectile->UpdateSpeed();
}

void AIBulletBank::RampBullet(Projectile* projectile, const Entry& entry) const {
    if (entry.rampBullets) {
        constexpr float kNorth = 90;
        // With a minimum of 45, an actor facing 90 is 0 degrees from north and its bullet stays
        // flat, while one facing 0 is 90 away and its bullet ramps. A positive minimum without an
        // animator means no ramp. An entry that ramps by itself but fails this test does not fall
        // back to the settings of the bank or the shooter.
        bool isTurnedAway =
            entry.conditionalMinDegFromNorth <= 0 ||
            (aiAnimator() && OrvikMathCollege::AbsAngleBetween(kNorth, aiAnimator()->FacingDirection()) >
                                 entry.conditionalMinDegFromNorth);
        if (isTurnedAway) projectile->Ramp(entry.rampStartHeight, entry.rampTime);
    } else if (rampBullets) {
        projectile->Ramp(rampStartHeight, rampTime);
    } else if (aiShooter() && aiShooter()->rampBullets) {
        projectile->Ramp(aiShooter()->rampStartHeight, aiShooter()->rampTime);
    }
}

void AIBulletBank::PlaySound(Entry& entry, bool firstBulletOfAttack) {
    if (!PlayAudio || !entry.PlayAudio) return;
    // Further shots in the same frame grow the sound already begun instead of starting another.
    // The object has to be the one PostTonwellEvent began it on: the sound child if there is a
    // switch, else the bank's own. This stands before the limit per attack, so later bullets of an
    // attack still add to the sound in its first frame.
    if (entry.AudioLimitOncePerFrame && entry.m_playedAudioThisFrame) {
        if (!IsDestroyed()) HeldSound::Grow(entry.AudioSwitch.empty() ? gameObject() : SoundChild());
        return;
    }
    if (entry.AudioLimitOncePerAttack && !firstBulletOfAttack) return;
    PostTonwellEvent(entry.AudioEvent, entry.AudioSwitch);
    entry.m_playedAudioThisFrame = true;
}

void AIBulletBank::PostTonwellEvent(const std::string& eventName, const std::string& switchName) {
    if (IsDestroyed()) {  // what its bullets still fire is heard from nowhere
        Audio::Post(eventName, nullptr);
        return;
    }
    // The switch is set on a child object and before the sound begins, so that it shapes this
    // sound and leaves those posted on the bank's own object alone.
    if (!switchName.empty()) Audio::SetSwitch("WPN_Guns", switchName, SoundChild());
    HeldSound::Begin(this, eventName, switchName.empty() ? gameObject() : SoundChild());
}

GameObject* AIBulletBank::SoundChild() {
    // Made at first need and shared by all entries with a switch, whose sounds therefore set the
    // same switch group on one object.
    if (!m_cachedSoundChild) m_cachedSoundChild = GameObject::Create("sound child", transform());
    return m_cachedSoundChild;
}

void AIBulletBank::ShowMuzzleFlash(Entry& entry, Vector2 position, float direction, const std::string& spawnTransform) {
    if (!PlayVfx || (entry.MuzzleLimitOncePerFrame && entry.m_playedEffectsThisFrame)) return;
    if (entry.MuzzleFlashEffects.type != VFXPoolType::None) {
        // The point's own rotation replaces the shot's direction only if the entry asks for it and
        // a point was named. A name that is not found turns the flash to 0.
        bool isTurned = entry.MuzzleInheritsTransformDirection && !spawnTransform.empty();
        entry.MuzzleFlashEffects.SpawnAtPosition(position, isTurned ? GetTransformRotation(spawnTransform) : direction);
    } else {
        Gun* gun = aiShooter() && aiShooter()->IsEnabled() ? aiShooter()->CurrentGun() : nullptr;
        if (OverrideGun) gun = OverrideGun;
        // Leaves the flag down, so a later shot in this frame may still show a flash.
        if (!gun) return;
        gun->HandleShootAnimation(nullptr);
        gun->HandleShootEffects(nullptr);
    }
    entry.m_playedEffectsThisFrame = true;
}

void AIBulletBank::SpawnShellCasingAtPosition(Entry& bankEntry) {
    if (!bankEntry.ShellPrefab || !bankEntry.ShellTransform) return;
    Vector3 origin = bankEntry.ShellTransform->Position();
    float angle = bankEntry.ShellTransform->EulerAngles().z;
    GameObject* shell = SpawnManager::SpawnDebris(bankEntry.ShellPrefab, origin,
                                                  Quaternion::Euler(0, 0, bankEntry.DontRotateShell ? 0 : angle));
    if (!shell) return;
    if (auto* casing = shell->GetComponent<ShellCasing>()) casing->Trigger();
    auto* debris = shell->GetComponent<DebrisObject>();
    if (!debris) return;
    // With the default force of 1.75 and variance of 0.75 the speed lies between 1 and 2.5.
    // DontRotateShell affects the picture alone; the shell still flies along the transform's
    // angle.
    float speed = bankEntry.ShellForce + Random::Range(-bankEntry.ShellForceVariance, bankEntry.ShellForceVariance);
    Vector2 velocity = OrvikMathCollege::DegreesToVector(angle, speed);
    // The body's lower edge, moved by the entry's offset, is the ground the shell falls to. With
    // the shell at y 5, ground at 3.5 and a random value of 0.5, the height is 1.5 + 0.25 = 1.75.
    // If the bank stands at y 4, the boost is 5 - 4 + 0.2 - 1.75 = -0.55. This needs a rigidbody.
    float ground = specRigidbody()->UnitBottom() + bankEntry.ShellGroundOffset;
    float height = debris->transform()->Position().y - ground + 0.5f * Random::Value();
    debris->additionalHeightBoost = origin.y - transform()->Position().y + 0.2f - height;
    debris->Trigger({velocity.x, 0, velocity.y}, height);
}

// --- Patterns ---

PlayerController* AIBulletBank::NearestPlayer() const {
    // A destroyed bank has no place of its own to measure from, so the middle of the screen stands
    // in.
    Vector3 place = IsDestroyed() ? OrvikUtility::ScreenCenterWorldPoint() : transform()->Position();
    return GameManager::Instance()->GetActivePlayerClosestToPoint(place);
}

Vector2 AIBulletBank::PlayerPosition() const {
    // A fixed position outranks a fixed body, which outranks the actor's target or the nearest
    // player.
    if (FixedPlayerPosition) return *FixedPlayerPosition;
    if (FixedPlayerRigidbody) {
        const HealthHaver* health = FixedPlayerRigidbody->healthHaver();
        return health && health->IsDead() ? FixedPlayerRigidbodyLastPosition
                                          : FixedPlayerRigidbody->GetUnitCenter(ColliderType::HitBox);
    }
    const SpeculativeRigidbody* target = nullptr;
    // An actor without a target does not look for the nearest player; that is for banks with no
    // actor, or destroyed ones.
    if (const AIActor* actor = Shooter(*this))
        target = actor->TargetRigidbody();
    else if (const PlayerController* player = NearestPlayer())
        target = player->specRigidbody();
    // Remembered even though the method is const, for the moments when the actor loses its target.
    if (target) m_cachedPlayerPosition = target->GetUnitCenter(ColliderType::HitBox);
    // The remembered place counts just while the shooting actor exists. A trap that finds no
    // player gets the middle of the screen instead.
    bool isKnown = target || (Shooter(*this) && m_cachedPlayerPosition);
    return isKnown ? *m_cachedPlayerPosition : Vector2(OrvikUtility::ScreenCenterWorldPoint());
}

Vector2 AIBulletBank::PlayerVelocity() const {
    if (FixedPlayerRigidbody) {
        const HealthHaver* health = FixedPlayerRigidbody->healthHaver();
        // A dead fixed target counts as standing still, which matches the frozen place
        // PlayerPosition gives for it.
        if (health && health->IsDead()) return {};
        const auto* player = As<PlayerController>(FixedPlayerRigidbody->gameActor());
        return player ? player->AverageVelocity : FixedPlayerRigidbody->Velocity;
    }
    const SpeculativeRigidbody* target = Shooter(*this) ? Shooter(*this)->TargetRigidbody() : nullptr;
    const auto* player =
        Shooter(*this) ? As<PlayerController>(target ? target->gameActor() : nullptr) : NearestPlayer();
    // Players give their averaged velocity unless that is suppressed; another kind of target gives
    // its body's velocity, and no target gives zero.
    if (player) return SuppressPlayerVelocityAveraging ? player->specRigidbody()->Velocity : player->AverageVelocity;
    return target ? target->Velocity : Vector2();
}

void AIBulletBank::BulletSpawnedHandler(Bullet* bullet) {
    GameObject* object =
        CreateProjectileFromBank(bullet->Position, bullet->Direction, bullet->BankName, bullet->SpawnTransform,
                                 bullet->SuppressVfx, bullet->FirstBulletOfAttack, bullet->ForceBlackBullet);
    if (!object) return;
    auto* projectile = object->GetComponent<Projectile>();
    bullet->Projectile = projectile;
    // Such a projectile keeps the velocity it was launched with and gets no script mover.
    if (projectile->BulletScriptSettings.overrideMotion) return;
    // CreateProjectileFromBank has already sent it off; the velocity is taken back because the
    // script moves it from here on.
    projectile->specRigidbody()->Velocity = {};
    // An object that comes back from the pool may still carry a mover, which is used again instead
    // of adding a second.
    auto* mover = object->GetComponent<BulletScriptBehavior>();
    if (!mover) mover = object->AddComponent<BulletScriptBehavior>();
    projectile->orvikBulletScript = mover;
    projectile->IsBulletScript = true;
    OnBulletSpawned(bullet, projectile);
    // Listeners have run by now, so what they set on the bullet is there before it initializes.
    // The parent is set before both Initialize calls.
    bullet->Parent = object;
    bullet->Initialize();
    mover->Initialize(bullet);
}

void AIBulletBank::RemoveBullet(Bullet* bullet) {
    if (bullet->DontDestroyGameObject) return;
    // Without a spawn manager the projectile cannot be put away the usual way, and the plain
    // object is destroyed.
    if (bullet->Projectile && SpawnManager::HasInstance())
        bullet->Projectile->DieInAir(false, true, true, false);
    else if (bullet->Parent)
        bullet->Parent->Destroy();
}

void AIBulletBank::DestroyBullet(Bullet* deadBullet, bool suppressInAirEffects) {
    Ref<GameObject> object = deadBullet->Parent;
    if (!object) return;
    if (!deadBullet->DontDestroyGameObject) {
        if (!deadBullet->Projectile || !SpawnManager::HasInstance()) return object->Destroy();
        deadBullet->Projectile->DieInAir(suppressInAirEffects);
    }
    // The object may live on, in the pool or flying by itself under DontDestroyGameObject, so its
    // mover must let go of the dead bullet.
    if (auto* mover = object->GetComponent<BulletScriptBehavior>()) mover->bullet = nullptr;
}
