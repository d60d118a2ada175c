/*
 * Hangs effects and a shadow on an actor. Effects are spawned through SpawnManager and placed by
 * the sprite or the hitbox; those that should follow the actor are parented to it and attached to
 * its sprite. The longer ones run on as routines, which test again after a wait what may be gone
 * by then. A shadow made here is kept in ShadowObject, which ToggleShadowVisiblity shows or hides.
 */
#include "actors/AIActor.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/DepthLookupManager.h"
#include "render/spkBaseSprite.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"
#include "world/effects/SmartOverheadVFXController.h"

GameObject* GameActor::PlayEffectOnActor(GameObject* effect, Vector3 offset, bool attached, bool alreadyMiddleCenter,
                                         bool useHitbox) {
    GameObject* vfx = SpawnManager::SpawnVFX(effect);
    spkBaseSprite* vfxSprite = vfx ? vfx->GetComponent<spkBaseSprite>() : nullptr;
    // An effect without a sprite is returned as spawned, neither placed nor attached.
    if (!vfxSprite) return vfx;
    const PixelCollider* hitbox = useHitbox && specRigidbody() ? specRigidbody()->HitboxPixelCollider() : nullptr;
    Vector3 position = Vector3(hitbox ? hitbox->UnitCenter() : sprite()->WorldCenter()) + offset;
    if (alreadyMiddleCenter)
        vfx->transform()->SetPosition(position);
    else
        vfxSprite->PlaceAtPositionByAnchor(position, spkBaseSprite::Anchor::MiddleCenter);
    if (attached) {
        vfx->transform()->SetParent(transform());
        vfxSprite->HeightOffGround = 0.2f;
        sprite()->AttachRenderer(vfxSprite);
        SmartOverheadVFXController* controller = vfx->GetComponent<SmartOverheadVFXController>();
        if (PlayerController* player = As<PlayerController>(this); player && controller)
            controller->Initialize(player, offset);
    }
    if (!alreadyMiddleCenter) {
        // Rounded down to sixteenths of a unit, after parenting, so that an attached effect is
        // aligned relative to the actor: 0.3 becomes 4/16 = 0.25, and -0.3 becomes -5/16 =
        // -0.3125.
        Vector3 local = vfx->transform()->LocalPosition();
        vfx->transform()->SetLocalPosition(
            {std::floor(local.x * 16) / 16, std::floor(local.y * 16) / 16, std::floor(local.z * 16) / 16});
    }
    return vfx;
}

// FlyAround despawns the effect at its end, so callers mustn't count on the returned object for
// longer than the duration. The prefab must carry a sprite.
GameObject* GameActor::PlayFairyEffectOnActor(GameObject* effect, Vector3 offset, float duration, bool) {
    if (sprite()->FlipX()) offset.x += sprite()->GetBounds().Size().x;
    GameObject* vfx = SpawnManager::SpawnVFX(effect, true);
    vfx->transform()->SetParent(transform());
    spkBaseSprite* fairy = vfx->GetComponent<spkBaseSprite>();
    fairy->HeightOffGround = 0.2f;
    sprite()->AttachRenderer(fairy);
    StartRoutine(FlyAround(fairy, offset, duration));
    return vfx;
}

// Two turns, from the head down to the feet.
Routine GameActor::FlyAround(Ref<spkBaseSprite> fairy, Vector3 offset, float duration) {
    // Taken once and relative to the sprite, so the path moves along with the actor but ignores
    // later changes in the sprite's height.
    Vector2 top = sprite()->WorldTopCenter() - Vector2(sprite()->transform()->Position());
    co_await Over(duration, [&](float part) {
        if (!fairy) return false;
        // At a quarter of the time the angle is 180: the sine is 0, a quarter of the descent is
        // done, and the effect is behind the sprite, as it is from 90 to 270 in each turn.
        float angle = Mathf::Lerp(0, 720, part);
        fairy->transform()->SetLocalPosition(
            Vector3(Mathf::Sin(angle * Mathf::Deg2Rad) + top.x, Mathf::Lerp(top.y, 0, part)) + offset);
        float turned = std::fmod(angle, 360.0f);
        fairy->HeightOffGround = turned > 90 && turned < 270 ? -0.2f : 0.2f;
        fairy->UpdateZDepth();
        return true;
    });
    if (fairy) SpawnManager::Despawn(fairy->gameObject());
}

void GameActor::PlaySmallExplosionsStyleEffect(GameObject* vfxPrefab, int count, float midDelay) {
    if (sprite()) StartRoutine(SpawnExplosions(vfxPrefab, count, midDelay));
}

Routine GameActor::SpawnExplosions(Ref<GameObject> vfxPrefab, int count, float midDelay) {
    constexpr float kPadding = 0.1f;  // of the sprite's size
    // The sprite is asked for before each explosion, since it may be gone after the wait. Its
    // bounds are read anew too, so the explosions follow an actor that moves.
    for (int i = 0; i < count && sprite(); ++i) {
        Vector2 min = sprite()->WorldBottomLeft(), size = sprite()->WorldTopRight() - min;
        // On a sprite 2 units wide, x falls between 0.2 and 1.8 from its left edge.
        float x = Random::Range(kPadding, 1 - kPadding), y = Random::Range(kPadding, 1 - kPadding);
        SpawnManager::SpawnVFX(vfxPrefab, min + Vector2(x * size.x, y * size.y));
        co_await Seconds(midDelay);
    }
}

// --- Shadow ---

GameObject* GameActor::GenerateDefaultBlobShadow(float heightOffset) {
    // A second call returns the shadow made by the first.
    if (ShadowObject) return ShadowObject;
    SpeculativeRigidbody* body = gameObject()->GetComponentInChildren<SpeculativeRigidbody>();
    // Must come before the body's centre and bottom are read, here and in MakeCustomShadow.
    if (body) body->Reinitialize();
    Vector3 position = transform()->Position();
    Vector3 place;
    float height;
    Vector3 shift;
    if (ShadowPrefab) return MakeCustomShadow(body);
    if (transform()->Find("PlayerSprite")) {
        if (Transform* known = transform()->Find("PlayerShadow")) return known->gameObject();
        // The cast isn't tested: an actor with a child called PlayerSprite has to be a
        // PlayerController.
        place = {As<PlayerController>(this)->SpriteBottomCenter().x - position.x, 0, 0.1f};
        height = -0.1f;
    } else {
        if (!body) return nullptr;
        place = {body->UnitCenter().x - position.x, body->UnitBottom() - position.y + heightOffset, 0.1f};
        // heightOffset raises the shadow and lowers its depth by twice as much: 0.5 adds 0.5 to y
        // and puts the height 1 below ShadowHeightOffGround.
        height = ShadowHeightOffGround - 2 * heightOffset;
        shift = ActorShadowOffset;
    }
    ShadowObject = GameObject::Instantiate(ResourceCache::Acquire("DefaultShadowSprite"), transform());
    Transform* shadow = ShadowObject->transform();
    shadow->SetLocalPosition(place);
    ShadowObject->GetComponent<spkBaseSprite>()->HeightOffGround = height;
    DepthLookupManager::ProcessRenderer(ShadowObject->GetComponent<Renderer>());
    // Quantized in world space before the shift is added, so that ActorShadowOffset isn't rounded
    // away.
    shadow->SetPosition(OrvikUtility::QuantizeVector(shadow->Position()));
    shadow->SetLocalPosition(shadow->LocalPosition() + shift);
    return ShadowObject;
}

GameObject* GameActor::MakeCustomShadow(const SpeculativeRigidbody* body) {
    ShadowObject = GameObject::Instantiate(ShadowPrefab, transform());
    Transform* shadow = ShadowObject->transform();
    // Without a body the shadow lies at the actor's origin.
    Vector3 center = body ? Vector3(body->UnitCenter()) - transform()->Position() : Vector3();
    shadow->SetLocalPosition({center.x, center.y, 0});
    DepthLookupManager::ProcessRenderer(ShadowObject->GetComponent<Renderer>(),
                                        DepthLookupManager::TombrelSortingLayer::BACKGROUND);
    spkBaseSprite* shadowSprite = ShadowObject->GetComponent<spkBaseSprite>();
    // The fixed height of this one actor goes before ShadowHeightOffGround. For the rest, a
    // ShadowHeightOffGround of 0 means that the prefab's own height stays.
    if (Is<AIActor>(this) && ActorName == "Zivuvez Ivov") {
        shadowSprite->HeightOffGround = 6;
        shadow->SetLocalScale(Vector3::One());
    } else if (ShadowHeightOffGround != 0) {
        shadowSprite->HeightOffGround = ShadowHeightOffGround;
    }
    shadow->SetPosition(OrvikUtility::QuantizeVector(shadow->Position()));
    return ShadowObject;
}

// Only the renderer is switched, so the object keeps its place while Fall hides it and until
// RecoverFromFall shows it again. Without a ShadowObject nothing happens.
void GameActor::ToggleShadowVisiblity(bool value) {
    if (ShadowObject) ShadowObject->GetComponent<Renderer>()->SetEnabled(value);
}
