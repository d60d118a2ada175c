/*
 * Spawns a list of effect objects at one place and remembers them, so that they can be destroyed,
 * hidden or raised later. The public functions of VFXSource pack their arguments into a Placement,
 * together with a callback that sets up the sprite. VFXComplex::Spawn goes through its list with
 * it, and SpawnOne creates, turns, launches and parents a single object. The later operations all
 * go through ForEach, which visits the objects that were kept.
 */
#include "world/effects/VFXComplex.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "render/DepthLookupManager.h"
#include "render/spkSprite.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/ParticleKiller.h"
#include "world/effects/PersistentVFXManagerBehaviour.h"
#include "world/effects/SpriteAnimatorKiller.h"

RECORD(VFXObject, effect, orphaned, attached, persistsOnDeath, usesZHeight, zHeight, alignment, destructible);
RECORD(VFXComplex, effects);

// Where a call wants its objects, and what it does with the sprite of each.
struct VFXSource::Placement {
    Vector3 position;
    float zRotation;
    Transform* parent;
    std::optional<Vector2> sourceNormal, sourceVelocity;
    bool keepReferences;
    // Refers to the caller's function, so a Placement must not outlive the call it was made for.
    // If the function is empty, SpawnManager::SpawnVFX is used.
    const SpawnMethod& spawnMethod;
    bool ignoresPools;
    // Called with the first sprite found in the new object, before the object is turned, launched
    // or given to a parent.
    std::function<void(const VFXObject& object, spkSprite* sprite)> adjust;
};

using Placement = VFXSource::Placement;

static void SetHeight(spkBaseSprite* sprite, float height) {
    sprite->HeightOffGround = height;
    sprite->UpdateZDepth();
}

// --- Where they are asked for ---

void VFXSource::SpawnAtPosition(float xPosition, float yPositionAtGround, float heightOffGround, float zRotation,
                                Transform* parent, std::optional<Vector2> sourceNormal,
                                std::optional<Vector2> sourceVelocity, bool keepReferences,
                                const SpawnMethod& spawnMethod, bool ignoresPools) {
    // Height raises y and lowers z by the same amount: ground at 10 and a height of 2 give y 12
    // and z 8. The sprite's own height below is twice the value, which equals the distance between
    // the two, 4.
    Vector3 position(xPosition, yPositionAtGround + heightOffGround, yPositionAtGround - heightOffGround);
    Spawn({position, zRotation, parent, sourceNormal, sourceVelocity, keepReferences, spawnMethod, ignoresPools,
           [=](const VFXObject&, spkSprite* sprite) { SetHeight(sprite, 2 * heightOffGround); }});
}

void VFXSource::SpawnAtPosition(Vector3 position, float zRotation, Transform* parent,
                                std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                                std::optional<float> heightOffGround, bool keepReferences,
                                const SpawnMethod& spawnMethod, spkBaseSprite* spriteParent, bool ignoresPools) {
    auto adjust = [=](const VFXObject& object, spkSprite* sprite) {
        // An attached sprite sits just above its parent sprite, and the flip and the heights
        // further down do not apply to it.
        if (spriteParent) {
            spriteParent->AttachRenderer(sprite);
            return SetHeight(sprite, 0.05f);
        }
        if (!sprite->Collection()) return;
        DepthLookupManager::ProcessRenderer(sprite->renderer());
        // Keeps a picture that is turned to the other side from standing on its head: 120 and -120
        // flip it, 90 does not. This is the angle the caller gave, not one that an aligned object
        // takes from its normal or velocity.
        if (std::abs(zRotation) > 90) sprite->SetFlipY(true);
        SetHeight(sprite, heightOffGround.value_or(object.usesZHeight ? object.zHeight : 0.9f));
    };
    Spawn(
        {position, zRotation, parent, sourceNormal, sourceVelocity, keepReferences, spawnMethod, ignoresPools, adjust});
}

void VFXSource::SpawnAtTilemapPosition(Vector3 position, float yPositionAtGround, float zRotation, Vector2 sourceNormal,
                                       Vector2 sourceVelocity, bool keepReferences, const SpawnMethod& spawnMethod,
                                       bool ignoresPools) {
    // The height is what lies between the position and the ground: y 12 over ground at 10 gives 2,
    // from which the called function gets back to y 12. The z of the position is not used.
    SpawnAtPosition(position.x, yPositionAtGround, position.y - yPositionAtGround, zRotation, nullptr, sourceNormal,
                    sourceVelocity, keepReferences, spawnMethod, ignoresPools);
}

void VFXSource::SpawnAtLocalPosition(Vector3 localPosition, float zRotation, Transform* parent,
                                     std::optional<Vector2> sourceNormal, std::optional<Vector2> sourceVelocity,
                                     bool keepReferences, const SpawnMethod& spawnMethod, bool ignoresPools) {
    auto adjust = [](const VFXObject& object, spkSprite* sprite) {
        // An orphaned sprite that is not perpendicular lies at height 0, unless the object brings
        // a height of its own.
        bool isOnFloor = object.orphaned && !sprite->IsPerpendicular();
        SetHeight(sprite, object.usesZHeight ? object.zHeight : isOnFloor ? 0 : 0.9f);
    };
    // The parent is required here. Its rotation and scale do not affect the offset, which is
    // simply added to its position.
    Spawn({parent->Position() + localPosition, zRotation, parent, sourceNormal, sourceVelocity, keepReferences,
           spawnMethod, ignoresPools, adjust});
}

// --- Spawning ---

static void LaunchDebris(GameObject* effect, std::optional<Vector2> normal, std::optional<Vector2> velocity) {
    constexpr float kHeight = 1.5f, kSpread = 20;
    DebrisObject* debris = effect->GetComponent<DebrisObject>();
    // Without both a normal and a velocity there is no direction to bounce in, and the debris is
    // not triggered.
    if (!debris || !normal || !velocity) return;
    if (spkBaseSprite* sprite = debris->sprite()) {
        sprite->SetIsPerpendicular(false);
        sprite->SetUsesOverrideMaterial(true);
        // Moves the debris by its full width to the side the normal points to: a normal with x -1
        // and a width of 0.5 shift it by -0.5.
        float side = static_cast<float>(OrvikMathCollege::ActualSign(normal->x)) * sprite->GetBounds().Size().x;
        debris->transform()->SetPosition(debris->transform()->Position() + Vector3(side, 0, 0));
    }
    effect->transform()->SetLocalRotation(Quaternion::Euler(0, 0, ToAngle(*velocity)));
    // Normalized, so the speed of the source has no influence on the throw. The random turn of up
    // to 20 to either side scatters pieces that come from the same hit.
    Vector2 reflected = OrvikMathCollege::ReflectVectorAcrossNormal(*velocity, *normal).Normalized();
    Vector2 direction = Rotate(reflected, Random::Range(-kSpread, kSpread));  // what stood still just drops
    debris->Trigger({direction.x, direction.y, 0.1f}, kHeight);
}

static PersistentVFXManagerBehaviour* FindManager(Transform* parent) {
    auto* manager = parent->gameObject()->GetComponentInChildren<PersistentVFXManagerBehaviour>();
    return manager ? manager : parent->gameObject()->GetComponentInParent<PersistentVFXManagerBehaviour>();
}

static void GiveToParent(const VFXObject& object, GameObject* effect, spkSprite* sprite, Transform* parent) {
    // An orphaned object stays outside the parent's hierarchy and takes over nothing but its
    // scale.
    if (object.orphaned) return effect->transform()->SetLocalScale(parent->LocalScale());
    effect->transform()->SetParent(parent);
    effect->transform()->SetLocalScale(Vector3::One());
    PersistentVFXManagerBehaviour* manager = FindManager(parent);
    // An object with a SpriteAnimatorKiller ends by itself and is not handed to the manager.
    if (manager && !effect->GetComponent<SpriteAnimatorKiller>())
        object.destructible ? manager->AttachDestructibleVFX(effect) : manager->AttachPersistentVFX(effect);
    if (!object.attached || !sprite) return;
    auto* owner = parent->GetComponent<spkSprite>();
    // This search can find the very sprite that has just been put below the parent, hence the test
    // that it is not attached to itself.
    if (!owner && parent->Parent()) owner = parent->Parent()->gameObject()->GetComponentInChildren<spkSprite>();
    if (owner && owner != sprite) owner->AttachRenderer(sprite);
}

static GameObject* SpawnOne(const VFXObject& object, const Placement& placement, float rotation) {
    Vector3 position = OrvikUtility::QuantizeVector(placement.position);
    GameObject* effect = placement.spawnMethod
                             ? placement.spawnMethod(object.effect, position, {}, placement.ignoresPools)
                             : SpawnManager::SpawnVFX(object.effect, position, {}, placement.ignoresPools);
    // Nothing may have been spawned; the caller then goes on with the next object.
    if (!IsAlive(effect)) return nullptr;
    spkSprite* sprite = effect->GetComponentInChildren<spkSprite>();
    if (sprite) {
        placement.adjust(object, sprite);
        // Runs after adjust, so an object's own zHeight wins over any height the placement has
        // chosen, even one that the caller passed in.
        if (object.usesZHeight) SetHeight(sprite, object.zHeight);
    }
    Transform* place = effect->transform();
    if (effect->GetComponent<ParticleSystem>()) {
        const ParticleKiller* killer = effect->GetComponent<ParticleKiller>();
        // Particle systems do not take the rotation of the placement. They are turned about x, by
        // -90 unless their ParticleKiller overrides it.
        place->SetLocalRotation(Quaternion::Euler(killer && killer->overrideXRotation ? killer->xRotation : -90, 0, 0));
        Vector3 world = place->Position();
        place->SetPosition({world.x, world.y, world.y});
    } else {
        place->SetLocalRotation(Quaternion::Euler(0, 0, rotation));
    }
    // Has to follow the rotation above, because launched debris replaces it with the angle of its
    // velocity.
    LaunchDebris(effect, placement.sourceNormal, placement.sourceVelocity);
    if (placement.parent) GiveToParent(object, effect, sprite, placement.parent);
    return effect;
}

void VFXComplex::Spawn(const Placement& placement) {
    // Keeps the list from growing with references to objects that no longer exist. Inactive ones
    // stay until RemoveDespawnedVfx.
    std::erase_if(m_spawnedObjects, [](const Ref<GameObject>& object) { return !object; });
    // An aligned object turns those that follow it too.
    float rotation = placement.zRotation;
    for (const VFXObject& object : effects) {
        if (!object.effect) continue;
        // An object aligned to its velocity looks back along the path: a velocity at 30 degrees
        // gives 210. If the normal or velocity it needs is absent, the rotation stays as it was.
        if (object.alignment == VFXAlignment::NormalAligned && placement.sourceNormal)
            rotation = ToAngle(*placement.sourceNormal);
        else if (object.alignment == VFXAlignment::VelocityAligned && placement.sourceVelocity)
            rotation = ToAngle(*placement.sourceVelocity) + 180;
        GameObject* effect = SpawnOne(object, placement, rotation);
        // Objects that persist on death are left out, so DestroyAll does not reach them.
        if (effect && placement.keepReferences && !object.persistsOnDeath) m_spawnedObjects.emplace_back(effect);
    }
}

// --- What was kept ---

void VFXComplex::RemoveDespawnedVfx() {
    // A pooled object can outlast its despawning, so an inactive one counts as gone too.
    std::erase_if(m_spawnedObjects, [](const Ref<GameObject>& object) { return !object || !object->IsActive(); });
}

void VFXComplex::ForEach(const std::function<void(GameObject*)>& action) {
    // Goes through a copy, so the loop survives an action that leads to a change of
    // m_spawnedObjects. Objects that have vanished in the meantime are skipped.
    for (const Ref<GameObject>& object : std::vector(m_spawnedObjects))
        if (object) action(object);
}

void VFXSource::DestroyAll() {
    ForEach([](GameObject* object) {
        // Taken out of its parent first, so that the despawned object does not remain in that
        // hierarchy and share its fate.
        if (SpawnManager::HasInstance()) object->transform()->SetParent(SpawnManager::Instance()->VFX);
        SpawnManager::Despawn(object);
    });
    RemoveDespawnedVfx();
}

void VFXSource::ToggleRenderers(bool value) {
    ForEach([value](GameObject* object) {
        for (Renderer* renderer : object->GetComponentsInChildren<Renderer>()) renderer->SetEnabled(value);
    });
}

void VFXSource::SetHeightOffGround(float height) {
    ForEach([height](GameObject* object) {
        for (spkBaseSprite* sprite : object->GetComponentsInChildren<spkBaseSprite>()) {
            sprite->HeightOffGround = height;
            // Sprites attached to another one get the new height but no depth update of their own
            // here.
            if (!sprite->attachParent) sprite->UpdateZDepth();
        }
    });
}
