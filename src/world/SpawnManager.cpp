/*
 * Turns templates into scene objects, taken from a pool or instantiated, and starts bullet
 * patterns on spawners of their own. The spawn helpers differ in parent, pooling and whether they
 * need s_instance, and their requests end in the positioned Spawn, which logs a missing template
 * and gives null. Those that check s_instance give null until it is set, as WhenCreated does. A
 * decal with a position must first win a place among the registered clutter, which the same
 * manager counts and limits.
 */
#include "world/SpawnManager.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/BulletSourceKiller.h"
#include "bulletscript/BulletScriptSource.h"
#include "engine/scene/Pool.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/OrvikResources.h"
#include "world/debris/DecalObject.h"

CLASS(SpawnManager, Component, Debris, Decals, ParticleSystems, Projectiles, VFX, MaxObjects, MaxDecalPerArea,
      MaxDecalAreaWidth, UsesPerRoomObjectLimit, MaxObjectsPerRoom);

GameObject* SpawnManager::Spawn(GameObject* original, Transform* parent, bool ignoresPools) {
    return Spawn(original, {}, {}, parent, ignoresPools);
}
// Needs no manager. Callers must be ready for null, which is the answer to a template that is not
// alive.
GameObject* SpawnManager::Spawn(GameObject* original, Vector3 position, Quaternion rotation, Transform* parent,
                                bool ignoresPools) {
    if (!IsAlive(original)) {
        Log::Error("There is no template to spawn an object from.");
        return nullptr;
    }
    return ignoresPools ? GameObject::Instantiate(original, position, rotation, parent)
                        : Pool::Of(original)->Take(position, rotation, parent);
}

GameObject* SpawnManager::SpawnVFX(GameObject* original, bool ignoresPools) {
    return SpawnVFX(original, {}, {}, ignoresPools);
}
GameObject* SpawnManager::SpawnVFX(GameObject* original, Vector3 position, Quaternion rotation, bool ignoresPools) {
    // The manager is needed here because its VFX transform becomes the parent.
    return s_instance ? Spawn(original, position, rotation, s_instance->VFX, ignoresPools) : nullptr;
}
// The sprite must not be null, and the effect must carry a spkBaseSprite, since both are used
// unchecked. The effect is spawned without a position and then moved by its anchor, so that its
// middle, not its origin, lands on the centre of the sprite plus the offset.
GameObject* SpawnManager::PlayEffectOnSprite(spkBaseSprite* sprite, GameObject* effect, Vector3 offset, bool attached) {
    GameObject* spawned = effect ? SpawnVFX(effect) : nullptr;
    if (!spawned) return nullptr;
    auto* shown = spawned->GetComponent<spkBaseSprite>();
    shown->PlaceAtPositionByAnchor(Vector3(sprite->WorldCenter()) + offset, spkBaseSprite::Anchor::MiddleCenter);
    // An effect that is not attached stays under the VFX transform, where SpawnVFX put it.
    if (attached) {
        spawned->transform()->SetParent(sprite->gameObject()->transform());
        shown->HeightOffGround = 0.2f;
        sprite->AttachRenderer(shown);
    }
    return spawned;
}
// Gets no parent, yet still gives null without a manager.
GameObject* SpawnManager::SpawnProjectile(GameObject* original, Vector3 position, Quaternion rotation,
                                          bool ignoresPools) {
    return s_instance ? Spawn(original, position, rotation, nullptr, ignoresPools) : nullptr;
}
// Goes straight to Spawn, so unlike the overload above it works without a manager, and it does not
// use a pool.
GameObject* SpawnManager::SpawnProjectile(const std::string& resourcePath, Vector3 position, Quaternion rotation) {
    return Spawn(OrvikResources::Load(resourcePath), position, rotation, nullptr, true);
}
GameObject* SpawnManager::SpawnDebris(GameObject* original, Vector3 position, Quaternion rotation) {
    return s_instance ? Spawn(original, position, rotation, nullptr, true) : nullptr;
}
GameObject* SpawnManager::SpawnParticleSystem(GameObject* original, Vector3 position, Quaternion rotation) {
    return s_instance ? Spawn(original, position, rotation, s_instance->ParticleSystems, true) : nullptr;
}

// Does not look at the decals nearby, as it has no position to compare. A decal without a
// DecalObject gets one of Minor priority, while the overload with a position gives Ephemeral.
GameObject* SpawnManager::SpawnDecal(GameObject* original) {
    if (!s_instance) return nullptr;
    GameObject* decal = Spawn(original, s_instance->Decals);
    if (decal && !decal->GetComponent<DecalObject>())
        decal->AddComponent<DecalObject>()->Priority = EphemeralObject::EphemeralPriority::Minor;
    return decal;
}

GameObject* SpawnManager::SpawnDecal(GameObject* original, Vector3 position, Quaternion rotation, bool ignoresPools) {
    using Priority = EphemeralObject::EphemeralPriority;
    if (!s_instance) return nullptr;
    // The priority is read from the template because the place is decided before there is a decal.
    const DecalObject* authored = original ? original->GetComponent<DecalObject>() : nullptr;
    // This has to come before the spawn, so that the new decal is not counted among its own
    // neighbours. Some of those may already have been removed when null is returned.
    if (s_instance->ClearRoomForDecal(position, authored ? authored->Priority : Priority::Ephemeral)) return nullptr;

    GameObject* decal = Spawn(original, position, rotation, s_instance->Decals, ignoresPools);
    if (!decal) return nullptr;
    // Only a decal without a DecalObject gets this priority; an authored one keeps its own.
    if (!decal->GetComponent<DecalObject>()) decal->AddComponent<DecalObject>()->Priority = Priority::Ephemeral;
    if (spkBaseSprite* sprite = decal->GetComponent<spkBaseSprite>()) {
        sprite->SetIsPerpendicular(true);
        sprite->UpdateZDepth();
    }
    return decal;
}

bool SpawnManager::Despawn(GameObject* instance) { return Pool::GiveBackOrDestroy(instance); }
// True only while the pool has the instance marked as taken; IsPooled asks merely whether some
// pool holds it.
bool SpawnManager::IsSpawned(const GameObject* instance) {
    const Pool* pool = Pool::Holding(instance);
    return pool && pool->IsTaken(instance);
}
bool SpawnManager::IsPooled(const GameObject* instance) { return Pool::Holding(instance) != nullptr; }

void SpawnManager::SpawnBulletScript(GameActor* owner, const BulletScriptSelector& bulletScript,
                                     std::optional<Vector2> pos, std::optional<Vector2> direction,
                                     bool collidesWithEnemies, const std::string& ownerName) {
    // Without an owner or a bullet bank nothing is started, and no error is logged.
    AIBulletBank* bank = owner ? owner->bulletBank() : nullptr;
    if (!bank) return;
    SpeculativeRigidbody* body = owner->specRigidbody();
    // The body gives the default position and is also passed on as the rigidbody that the bullets
    // make an exception for.
    SpawnBulletScript(owner, pos ? *pos : body->GetUnitCenter(ColliderType::HitBox), bank, bulletScript,
                      ownerName.empty() ? bank->ActorName : ownerName, body, direction, collidesWithEnemies);
}

// The source bank must not be null. Its settings are copied to a bank on a new object, so the
// pattern does not run on the bank of the owner.
void SpawnManager::SpawnBulletScript(
    GameActor* owner, Vector2 pos, AIBulletBank* sourceBulletBank, const BulletScriptSelector& bulletScript,
    const std::string& ownerName, SpeculativeRigidbody* sourceRigidbody, std::optional<Vector2> direction,
    bool collidesWithEnemies,
    const Event<void(Orvik::BulletScript::Bullet* bullet, Projectile* projectile)>& onBulletCreated) {
    GameObject* spawner = GameObject::Create("Temp BulletScript Spawner");
    spawner->transform()->SetPosition(pos);

    auto* bank = spawner->AddComponent<AIBulletBank>();
    bank->Bullets = sourceBulletBank->Bullets;
    bank->useDefaultBulletIfMissing = sourceBulletBank->useDefaultBulletIfMissing;
    bank->transforms = sourceBulletBank->transforms;
    bank->PlayVfx = bank->PlayAudio = false;
    bank->CollidesWithEnemies = collidesWithEnemies;
    bank->SetGameActor(owner);
    // The owner is set as a game actor in any case, and as an AI actor only if it is one.
    if (auto* enemy = As<AIActor>(owner)) bank->SetAiActor(enemy);
    bank->ActorName = ownerName;
    bank->OnBulletSpawned = onBulletCreated;
    bank->SpecificRigidbodyException = sourceRigidbody;
    // Only the heading of the direction counts, not its length. From (10, 4) with direction (0, 3)
    // the target is (10, 9), five units up.
    if (direction) bank->FixedPlayerPosition = pos + direction->Normalized() * 5;

    auto* source = spawner->AddComponent<BulletScriptSource>();
    source->BulletManager = bank;
    source->BulletScript = bulletScript;
    // The bank and the script must be set before this call, as it starts from them.
    source->Initialize();
    spawner->AddComponent<BulletSourceKiller>()->OrvikSource = source;
}

// The newest manager becomes the instance. The options then replace the default of MaxObjects.
void SpawnManager::WhenCreated() {
    s_instance = this;
    OnDebrisQuantityChanged();
}
