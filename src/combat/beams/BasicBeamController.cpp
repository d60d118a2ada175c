/*
 * Drives a beam from charge or telegraph through firing to its end. WhenStarted sets up the
 * sprites, the first state and the bones; from then on LateUpdatePosition or, with SelfUpdate,
 * EachFrame calls FrameUpdate, which advances the state's timer, handles the beam's frame and
 * damages what it hit. CeaseAttack destroys the beam at once or makes it Dissipating or
 * Disconnected, after which it updates itself until EachFrame finds it finished. State is shared
 * by nearly all of this: it picks the animations, the speed and whether the beam hurts.
 */
#include "combat/beams/BasicBeamController.h"

#include "actors/AIActor.h"
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/shots/GlobalDispersalParticleManager.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"

CLASS(BasicBeamController, BeamController, usesTelegraph, telegraphTime, telegraphAnimations, boneType,
      interpolateStretchedBones, penetration, reflections, PenetratesCover, angularKnockback, angularSpeedAvgWindow,
      angularKnockbackTiers, homingRadius, homingAngularVelocity, TimeToStatus, collisionSeparation, collisionType,
      collisionRadius, collisionLength, collisionWidth, TileType, beamAnimation, beamStartAnimation, beamEndAnimation,
      muzzleAnimation, chargeAnimation, rotateChargeAnimation, impactAnimation, overrideBeamQuadPixelWidth,
      FlipBeamSpriteLocal, endType, decayNear, decayFar, dissipateTime, dissipateAnimations, UsesDispersalParticles,
      DispersalDensity, DispersalMinCoherency, DispersalMaxCoherency, DispersalParticleSystemPrefab,
      DispersalExtraImpactFactor, doesScreenDistortion, startDistortionRadius, endDistortionRadius,
      startDistortionPower, endDistortionPower, distortionPulseSpeed, minDistortionOffset, distortionOffsetIncrease,
      startAudioEvent, endAudioEvent);
RECORD(BasicBeamControllerTelegraphAnims, beamAnimation, beamStartAnimation, beamEndAnimation);
RECORD(BasicBeamControllerAngularKnockbackTier, minAngularSpeed, damageMultiplier, knockbackMultiplier,
       ignoreHitRigidbodyTime, hitRigidbodyVFX, additionalAmmoCost);

WORLD_STATIC(BasicBeamController::CurrentBeamHeightOffGround);

// --- What it is at the moment ---

float BasicBeamController::BoneSpeed() const {
    // A negative value has to be tested for before it is used as a factor, as
    // HomingAngularVelocity does. The telegraph has -1 whatever the projectile's own speed is.
    return State == BeamState::Telegraphing ? -1 : projectile()->baseData.speed;
}

// The clip is a pointer to a member, so this one choice by State serves the beam, start and end
// animations alike. Charging and Disconnected beams fall through to the firing clip. The result
// refers to a field or to the argument, so whileFiring mustn't be a temporary.
const std::string& BasicBeamController::Current(std::string TelegraphAnims::* clip,
                                                const std::string& whileFiring) const {
    if (State == BeamState::Dissipating) return dissipateAnimations.*clip;
    return State == BeamState::Telegraphing ? telegraphAnimations.*clip : whileFiring;
}
const std::string& BasicBeamController::CurrentBeamAnimation() const {
    return Current(&TelegraphAnims::beamAnimation, beamAnimation);
}
const std::string& BasicBeamController::CurrentBeamStartAnimation() const {
    return Current(&TelegraphAnims::beamStartAnimation, beamStartAnimation);
}
const std::string& BasicBeamController::CurrentBeamEndAnimation() const {
    return Current(&TelegraphAnims::beamEndAnimation, beamEndAnimation);
}

float BasicBeamController::HomingAngularVelocity() const {
    constexpr float kUsualSpeed = 40;
    float speed = BoneSpeed();
    // Turning scales with speed so that a faster beam bends along the same curve: at speed 80 a
    // rate of 120 becomes 240, and at 20 it becomes 60. A negative speed leaves the rate as it is.
    return (ChanceBasedHomingAngularVelocity + homingAngularVelocity) * (speed >= 0 ? speed / kUsualSpeed : 1);
}

bool BasicBeamController::UsesBones() const {
    // Homing or a motion module calls for bones whatever the bone type, since a line from Origin
    // along Direction can't bend.
    return boneType == BeamBoneType::Projectile || IsHoming() || ProjectileAndBeamMotionModule;
}

Vector2 BasicBeamController::GetPointOnBeam(float t) const {
    if (m_bones.size() < 2) return Origin;
    // The point lies on a straight line along Direction even if the beam is bent; the bones give
    // only the length. With the end bones 8 units apart, t = 0.25 is 2 units from Origin.
    float length =
        UsesBones() ? Vector2::Distance(m_bones.front().Position, m_bones.back().Position) : m_currentBeamDistance;
    return Origin + Direction.Normalized() * (length * t);
}

Vector2 BasicBeamController::GetBonePosition(const BeamBone& bone) const {
    // Without bones in use, PosX alone places the bone, as its distance along the line: PosX 3 at
    // an angle of 90 degrees is 3 units straight up from Origin.
    if (!UsesBones()) return Origin + OrvikMathCollege::DegreesToVector(ToAngle(Direction), bone.PosX);
    if (!ProjectileAndBeamMotionModule) return bone.Position;
    // The offset is added to the result and not stored in the bone, so it can't build up from call
    // to call. The cast is there because the module takes a controller that isn't const.
    return bone.Position + ProjectileAndBeamMotionModule->GetBoneOffset(bone, const_cast<BasicBeamController*>(this),
                                                                        projectile()->Inverted);
}

Vector2 BasicBeamController::EndPosition() const {
    if (UsesBones() && m_bones.size() >= 2) return GetBonePosition(m_bones.back());
    return Origin + Direction.Normalized() * m_currentBeamDistance;
}

// --- Creation ---

void BasicBeamController::WhenStarted() {
    if (UsesDispersalParticles && !m_dispersalParticles)
        m_dispersalParticles = GlobalDispersalParticleManager::GetSystemForPrefab(DispersalParticleSystemPrefab);
    // The order counts. SetUpSprite finds m_beamSprite and the projectile scale, which the muzzle
    // and impact sprites are made from, and the subtile count, which SetUpBones needs. SetUpMuzzle
    // may set State.
    SetUpSprite();
    SetUpMuzzle();
    if (!impactAnimation.empty()) SetUpImpacts();
    SetUpBones();
    m_beamGoopModifier = GetComponent<GoopModifier>();
    if (State != BeamState::Disconnected && Owner) PostProcess();
    ProjectileAndBeamMotionModule = As<::ProjectileAndBeamMotionModule>(projectile()->OverrideMotionModule.Get());
}

void BasicBeamController::SetUpSprite() {
    if (overrideBeamQuadPixelWidth >= 1) m_beamQuadPixelWidth = overrideBeamQuadPixelWidth;
    m_beamQuadUnitWidth = m_beamQuadPixelWidth / 16.0f;
    m_beamSprite = GetComponent<spkTiledSprite>();
    m_beamSprite->GetComponent<Renderer>()->sortingLayer = SortingLayer::Player;
    const spkSpriteDefinition* picture = m_beamSprite->GetCurrentSpriteDef();
    int tilePixels = Mathf::RoundToInt(picture->untrimmedBoundsDataExtents.x / picture->texelSize.x);
    // A tile of 64 pixels with quads of 4 has 16 subtiles. A picture narrower than one quad would
    // give 0, so at least 1 is kept.
    m_beamSpriteSubtileWidth = std::max(1, tilePixels / m_beamQuadPixelWidth);
    m_beamSpriteUnitWidth = tilePixels / 16.0f;

    // Sizes the mesh for SetTiledSpriteGeom below. A flowing beam has a quad between each two
    // neighbouring bones, so 5 bones make 4 quads, 16 vertices and 24 indices, and an empty list
    // makes none. Other tile types go by length: 10 pixels at 4 to a quad are rounded up to 3
    // quads.
    m_beamSprite->OverrideGetTiledSpriteGeomDesc = [this](int& numVertices, int& numIndices, const spkSpriteDefinition*,
                                                          Vector2 dimensions) {
        int quads = TileType == BeamTileType::Flowing
                        ? std::max(0, static_cast<int>(m_bones.size()) - 1)
                        : Mathf::CeilToInt(dimensions.x / static_cast<float>(m_beamQuadPixelWidth));
        numVertices = 4 * quads;
        numIndices = 6 * quads;
    };
    m_beamSprite->OverrideSetTiledSpriteGeom = [this](std::span<Vector3> positions, std::span<Vector2> uvs, int,
                                                      Vector3& boundsCenter, Vector3& boundsExtents,
                                                      const spkSpriteDefinition* spriteDef, Vector3 scale,
                                                      Vector2 dimensions, spkBaseSprite::Anchor, float, float) {
        SetTiledSpriteGeom(positions, uvs, boundsCenter, boundsExtents, spriteDef, scale, dimensions);
    };
    // The beam starts with no length. Dimensions are in pixels, 16 to a unit, hence the factor on
    // the height.
    m_beamSprite->SetDimensions({0, m_beamSprite->GetUntrimmedBounds().Size().y * 16});
    spriteAnimator()->Play(beamAnimation);
    m_beamSprite->HeightOffGround = HeightOffset + CurrentBeamHeightOffGround;
    m_beamSprite->SetIsPerpendicular(false);
    m_beamSprite->SetUsesOverrideMaterial(true);
    if (const PlayerController* player = As<PlayerController>(projectile()->Owner()))
        m_projectileScale = player->BulletScaleModifier();
}

spkSprite* BasicBeamController::AddChildSprite(const std::string& name, bool isPerpendicular) {
    constexpr float kHeight = 0.05f;
    GameObject* child = GameObject::Create(name, transform());
    child->SetLayer(gameObject()->Layer());
    child->transform()->SetLocalPosition({0, 0, kHeight});
    auto* sprite = spkBaseSprite::AddComponent<spkSprite>(child, m_beamSprite->Collection(), m_beamSprite->spriteId());
    auto* animator = child->AddComponent<spkSpriteAnimator>();
    animator->library = spriteAnimator()->library;
    animator->alwaysUpdateOffscreen = true;  // or its first picture would be the beam's own
    m_beamSprite->AttachRenderer(sprite);
    sprite->HeightOffGround = kHeight;
    sprite->SetIsPerpendicular(isPerpendicular);
    sprite->SetUsesOverrideMaterial(true);
    return sprite;
}

spkSprite* BasicBeamController::FindOrAddChildSprite(const std::string& name, bool isPerpendicular) {
    // Looks for the child by name first, so a beam that already has one doesn't get a second.
    const Transform* known = transform()->Find(name);
    spkSprite* sprite = known ? known->GetComponent<spkSprite>() : AddChildSprite(name, isPerpendicular);
    // Set for found and new children alike, since a child that was already there may have another
    // scale.
    sprite->transform()->SetLocalScale({m_projectileScale, m_projectileScale, 1});
    return sprite;
}

void BasicBeamController::SetUpMuzzle() {
    const char* const kName = "beam muzzle flare";
    const Transform* known = transform()->Find(kName);
    // A beam that starts out Disconnected has no gun to flare at, so its muzzle is hidden.
    // Returning here also skips BeginFirstState, which would overwrite the state and set the beam
    // firing or charging again.
    if (State == BeamState::Disconnected) {
        if (known) known->gameObject()->SetActive(false);
        return;
    }
    if (!chargeAnimation.empty() || !muzzleAnimation.empty())
        m_muzzleSprite = FindOrAddChildSprite(kName, false);
    else if (known)
        m_muzzleSprite = known->GetComponent<spkSprite>();
    BeginFirstState();
    const AIActor* enemy = As<AIActor>(Owner);
    if (enemy && enemy->IsBlackPhantom()) BecomeBlackBullet();
    if (GameManager::AUDIO_ENABLED && !startAudioEvent.empty()) HeldSound::Begin(this, startAudioEvent);
}

void BasicBeamController::BeginFirstState() {
    // Charging comes before the telegraph if both are set. The beam's own renderer is off
    // meanwhile, so just the muzzle can show the charge.
    if (usesChargeDelay) {
        m_beamSprite->GetComponent<Renderer>()->SetEnabled(false);
        State = BeamState::Charging;
        ShowMuzzle(chargeAnimation);
    } else if (usesTelegraph) {
        State = BeamState::Telegraphing;
        // State has to be set before this, because CurrentBeamAnimation chooses the clip by it.
        spriteAnimator()->Play(CurrentBeamAnimation());
        ShowMuzzle({});
    } else {
        State = BeamState::Firing;
        ShowMuzzle(muzzleAnimation);
    }
}

// An empty clip name hides the muzzle, which is how the telegraph goes without one. Beams without
// a muzzle sprite skip all this.
void BasicBeamController::ShowMuzzle(const std::string& clip) {
    if (!m_muzzleSprite) return;
    m_muzzleSprite->gameObject()->SetActive(!clip.empty());
    if (!clip.empty()) m_muzzleSprite->spriteAnimator()->Play(clip);
}

void BasicBeamController::SetUpImpacts() {
    m_impactSprite = FindOrAddChildSprite("beam impact vfx", true);
    m_impact2Sprite = FindOrAddChildSprite("beam impact vfx 2", true);
    for (spkSprite* impact : {m_impactSprite.Get(), m_impact2Sprite.Get()}) {
        impact->spriteAnimator()->Play(impactAnimation);
        impact->gameObject()->SetActive(false);
    }
    for (const Transform* child : transform()->Children()) {
        // Pierce impacts are known by the start of their name. Those already under the beam are
        // collected and hidden; none are made here.
        if (!child->gameObject()->Name().starts_with("beam pierce impact vfx")) continue;
        m_pierceImpactSprites.emplace_back(child->GetComponent<spkSprite>());
        child->gameObject()->SetActive(false);
    }
}

void BasicBeamController::SetUpBones() {
    // A beam that already has bones keeps its shape and is just redrawn. The starting pair below
    // would cut it back to nothing.
    if (!m_bones.empty()) return RedrawSprite();
    // Two bones are the fewest that span a quad, so a new beam is one segment without length. With
    // 16 subtiles to a tile the first bone gets 15, the last index counted from 0, and the end
    // bone gets -1.
    m_bones = {BeamBone(0, 0, m_beamSpriteSubtileWidth - 1), BeamBone(0, 0, -1)};
    m_uvOffset = 1;
    if (boneType == BeamBoneType::Projectile) LaunchBones();
}

// The owner's items change it.
void BasicBeamController::PostProcess() {
    if (SkipPostProcessing) return;
    if (PlayerController* player = As<PlayerController>(Owner)) player->DoPostProcessBeam(this);
    if (State == BeamState::Disconnected) return;
    // A companion's beam takes on the items and the bullet scale of the player it belongs to.
    // SetUpSprite took a scale only from a projectile owned by a player directly.
    const AIActor* companion = As<AIActor>(Owner);
    if (!companion || !companion->CompanionOwner) return;
    companion->CompanionOwner->DoPostProcessBeam(this);
    m_projectileScale *= companion->CompanionOwner->BulletScaleModifier();
}

// --- Each frame ---

void BasicBeamController::EachFrame() {
    bool isReleased = State == BeamState::Dissipating || State == BeamState::Disconnected;
    // Fewer than two bones, or two at the same PosX, leave nothing to draw, so the released beam
    // is finished. The test must not apply before the release, because SetUpBones begins with just
    // such a pair. Straight beams are left out of it.
    if (isReleased && boneType != BeamBoneType::Straight &&
        (m_bones.size() < 2 || (m_bones.size() == 2 && Mathf::Approximately(m_bones[0].PosX, m_bones[1].PosX))))
        return DestroyBeam();
    if (State == BeamState::Dissipating && m_dissipateTimer >= dissipateTime) return DestroyBeam();
    if (SelfUpdate) FrameUpdate();
}

void BasicBeamController::LateUpdatePosition(Vector3 origin) {
    if (m_previousAngle) PlaceAt(origin);
    // A disconnected beam has left its origin and is updated from EachFrame. Going on here would
    // tie it to the gun again.
    if (State == BeamState::Disconnected) return;
    Origin = origin;
    FrameUpdate();
}

void BasicBeamController::PlaceAt(Vector2 origin) {
    // Depth follows y, less the height off the ground: at y = 10 and a height of 0.75, z is 9.25.
    // The step of 1/16 unit is one pixel, which keeps the beam on the pixel grid.
    transform()->SetPosition(Quantize(Vector3(origin.x, origin.y, origin.y - CurrentBeamHeightOffGround), 1 / 16.0f));
}

void BasicBeamController::FrameUpdate() {
    if (State == BeamState::Charging) m_chargeTimer += OrvikTime::DeltaTime();
    if (State == BeamState::Telegraphing) m_telegraphTimer += OrvikTime::DeltaTime();
    if (State == BeamState::Dissipating) m_dissipateTimer += OrvikTime::DeltaTime();
    // A disconnected beam still hurts; one that charges, telegraphs or dissipates doesn't. This is
    // settled before HandleBeamFrame, so if State changes in there, this frame's hits still go by
    // the old one.
    bool isHarmful = State == BeamState::Firing || State == BeamState::Disconnected;
    const Bodies ignored = GetIgnoreRigidbodies();
    PixelCollider* hitPixelCollider = nullptr;
    auto bodies = HandleBeamFrame(ignored, hitPixelCollider);
    if (isHarmful) DamageBodies(bodies, ignored, hitPixelCollider);
}

// --- The end ---

void BasicBeamController::CeaseAttack() {
    // A beam that is already ending ignores further calls, which would otherwise set the dissipate
    // timer back to 0 and keep it alive.
    if (State == BeamState::Dissipating || State == BeamState::Disconnected) return;
    CeaseAdditionalBehavior();
    // While it charges or telegraphs the beam hasn't fired yet, so there is nothing to fade out,
    // whatever the endType.
    if (State == BeamState::Charging || State == BeamState::Telegraphing || endType == BeamEndType::Vanish)
        return DestroyBeam();
    if (endType == BeamEndType::Dissipate) {
        State = BeamState::Dissipating;
        spriteAnimator()->Play(CurrentBeamAnimation());
        m_dissipateTimer = 0;
    } else {
        State = BeamState::Disconnected;
        if (auto* orbit = As<OrbitProjectileMotionModule>(ProjectileAndBeamMotionModule.Get())) orbit->BeamDestroyed();
    }
    // The gun may stop calling LateUpdatePosition from here on. Without this the timer would stand
    // still and a dissipating beam would not reach its end.
    SelfUpdate = true;
    if (m_muzzleSprite) m_muzzleSprite->gameObject()->SetActive(false);
}

void BasicBeamController::CeaseAdditionalBehavior() {
    if (angularKnockback && m_hasToggledGunOutline) SetGunOutline(true);
}

void BasicBeamController::SetGunOutline(bool isShown) {
    // The flag is true while the outline is hidden, so showing needs true and hiding needs false.
    // A repeated call in the same direction returns here, and the outline isn't added or removed
    // twice.
    if (m_hasToggledGunOutline != isShown || !Gun || !Gun->GetSprite()) return;
    m_hasToggledGunOutline = !isShown;
    if (isShown)
        SpriteOutlineManager::AddOutlineToSprite(Gun->GetSprite(), Color::Black());
    else
        SpriteOutlineManager::RemoveOutlineFromSprite(Gun->GetSprite());
}

void BasicBeamController::EndKnockback() {
    // An id of -1 means that no knockback is running. Clearing both fields lets this run twice
    // without harm, as it does when WhenDestroyed follows DestroyBeam.
    if (m_enemyKnockback && m_enemyKnockbackId >= 0) m_enemyKnockback->EndContinuousKnockback(m_enemyKnockbackId);
    m_enemyKnockback = nullptr;
    m_enemyKnockbackId = -1;
}

void BasicBeamController::EndReflection() {
    // The reflection is a beam in its own right, so it is told to cease and may still fade by its
    // own endType instead of vanishing with this one.
    if (m_reflectedBeam) m_reflectedBeam->CeaseAttack();
    m_reflectedBeam = nullptr;
}

static void EndDistortion(Material* distortion) {
    // The Pixelator may be gone before the beam when a scene is torn down, so its presence is
    // checked first.
    if (distortion && Pixelator::HasInstance()) Pixelator::Instance()->DeregisterAdditionalRenderPass(distortion);
}

void BasicBeamController::DestroyBeam() {
    EndReflection();
    EndKnockback();
    EndDistortion(m_distortionMaterial);
    if (GameManager::AUDIO_ENABLED && !endAudioEvent.empty()) Audio::Post(endAudioEvent, gameObject());
    if (auto* orbit = As<OrbitProjectileMotionModule>(ProjectileAndBeamMotionModule.Get())) orbit->BeamDestroyed();
    gameObject()->Destroy();
}

void BasicBeamController::WhenDestroyed() {
    // Covers a beam whose object is destroyed without DestroyBeam. Otherwise the enemy would go on
    // being pushed and the reflected beam would go on without its source.
    EndKnockback();
    EndReflection();
    EndDistortion(m_distortionMaterial);  // who drove it may have done so once more
    BeamController::WhenDestroyed();
}

// --- Tint ---

void BasicBeamController::BecomeBlackBullet() {
    if (IsBlackBullet || !sprite()) return;
    IsBlackBullet = true;
    sprite()->SetUsesOverrideMaterial(true);
    Material* material = sprite()->GetComponent<Renderer>()->OwnMaterial();
    material->SetFloat("_BlackBullet", 1);
    material->SetFloat("_EmissivePower", -40);
}

void BasicBeamController::ReturnFromBlackBullet() {
    // The exchange clears the flag and gives its old value in one step, so a beam that wasn't
    // black keeps its material untouched.
    if (!std::exchange(IsBlackBullet, false)) return;
    sprite()->GetComponent<Renderer>()->OwnMaterial()->SetFloat("_BlackBullet", 0);
    sprite()->SetUsesOverrideMaterial(false);
    sprite()->ForceUpdateMaterial();
}

void BasicBeamController::AdjustPlayerBeamTint(Color targetTintColor, int priority, float lerpTime) {
    // A tint needs a strictly higher priority than the present one: after one of 2, another of 2
    // or 1 is ignored. Beams that no player owns aren't tinted here.
    if (!Is<PlayerController>(Owner.Get()) || priority <= m_currentTintPriority) return;
    m_currentTintPriority = priority;
    // The muzzle and impact sprites exist only if their animations call for them or a child was
    // found, so null entries are skipped.
    for (spkBaseSprite* tinted :
         std::initializer_list<spkBaseSprite*>{m_beamSprite, m_muzzleSprite, m_impactSprite, m_impact2Sprite})
        if (tinted) ChangeTintColorShader(tinted, lerpTime, targetTintColor);
}

void BasicBeamController::ChangeTintColorShader(spkBaseSprite* baseSprite, float time, Color color) {
    constexpr const char* kEmissive = "Orvik/LitSpkCustomFalloffTintableTiltedCutoutEmissive";
    constexpr const char* kPlain = "spk/CutoutVertexColorTintableTilted";
    baseSprite->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_SIMPLE;
    Material* material = baseSprite->GetComponent<Renderer>()->OwnMaterial();
    if (!material) return;
    bool isEmissive = material->HasProperty("_EmissivePower");
    // Both values are read before the shader is replaced and written back after it, so that the
    // glow doesn't depend on what the new shader makes of them.
    float power = material->GetFloat("_EmissivePower"), colorPower = material->GetFloat("_EmissiveColorPower");
    Shader* shader = ShaderCache::Acquire(isEmissive ? kEmissive : kPlain);
    if (shader && material->shader != shader) {
        material->shader = shader;
        material->EnableKeyword("BRIGHTNESS_CLAMP_ON");
        if (isEmissive) {
            material->SetFloat("_EmissivePower", power);
            material->SetFloat("_EmissiveColorPower", colorPower);
        }
    }
    // A time of 0 sets the colour at once, without a routine.
    if (time == 0)
        material->SetColor("_OverrideColor", color);
    else
        StartRoutine(ChangeTintColorCR(material, time, color));
}

Routine BasicBeamController::ChangeTintColorCR(Ref<Material> material, float time, Color color) {
    // Blends from white, not from an earlier tint. The full colour is set once more afterwards, so
    // the end result doesn't hang on the last step reaching exactly 1.
    co_await During(
        time, [&](float part) { material->SetColor("_OverrideColor", Color::Lerp(Color::White(), color, part)); });
    material->SetColor("_OverrideColor", color);
}
