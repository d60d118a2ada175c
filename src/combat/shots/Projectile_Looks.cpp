/*
 * Shows a projectile to the player: the effects it leaves where it ends, the sparks along its way,
 * and its colour, size and layer. The impact handlers first let hitEffects divert them to the
 * midair effect, then let the struck thing's own overrides speak, and fall back to the
 * projectile's general impact. Wall hits and objects with a wall material share PlayWallEffects,
 * which picks the spawn functions. The colour methods gather shader values in Mpb and hand them to
 * the renderer through ShowValues, so a value written to Mpb needs that call afterwards. Gradual
 * changes run through Fade.
 */
#include "actors/AIActor.h"
#include "actors/CoreDamageTypes.h"
#include "actors/DamageTypeEffectMatrix.h"
#include "actors/HealthHaver.h"
#include "actors/HitEffectHandler.h"
#include "actors/StickyGrenadeBuff.h"
#include "actors/StrafeBleedBuff.h"
#include "actors/StrafeBleedPersistentDebris.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "combat/shots/SharkProjectile.h"
#include "core/GameObjectExtensions.h"
#include "core/Over.h"
#include "core/SimpleMover.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/GlobalSparksDoer.h"

using SparksType = GlobalSparksDoer::SparksType;

static Vector3 EffectPosition(const CollisionData& hit) { return {hit.Contact.x, hit.Contact.y, -1}; }

// Without a rigidbody this gives the zero vector, so the effect calls below can pass it on
// unchecked.
Vector2 Projectile::CurrentVelocity() const { return specRigidbody() ? specRigidbody()->Velocity : Vector2(); }

// --- Where it ends ---

void Projectile::HandleHitEffectsMidair(bool killedEarly) {
    if (!hitEffects) return;
    Vector3 position = transform()->Position();
    if (killedEarly && hitEffects->overrideEarlyDeathVfx) {
        SpawnManager::SpawnVFX(hitEffects->overrideEarlyDeathVfx, position);
    } else if (hitEffects->suppressMidairDeathVfx) {
        return;
    } else if (hitEffects->overrideMidairDeathVFX) {
        // May come back null, hence the check before PassOnTo. Without midairInheritsRotation the
        // effect gets a default Quaternion instead of the projectile's rotation.
        GameObject* vfx =
            SpawnManager::SpawnVFX(hitEffects->overrideMidairDeathVFX, position,
                                   hitEffects->midairInheritsRotation ? transform()->Rotation() : Quaternion());
        if (vfx) PassOnTo(vfx);
    } else if (specRigidbody() && !hitEffects->alwaysUseMidair) {
        hitEffects->HandleTileMapImpactVertical(position, 0, 0, {}, CurrentVelocity(), false);
    }
}

// What the effect takes over from the projectile.
void Projectile::PassOnTo(GameObject* vfx) const {
    spkBaseSprite* vfxSprite = vfx->GetComponent<spkBaseSprite>();
    if (vfxSprite && sprite() && hitEffects->midairInheritsFlip) {
        vfxSprite->SetFlipX(sprite()->FlipX());
        vfxSprite->SetFlipY(sprite()->FlipY());
    }
    // -1 means that the effect keeps the height it came with.
    if (vfxSprite && hitEffects->overrideMidairZHeight != -1)
        vfxSprite->HeightOffGround = static_cast<float>(hitEffects->overrideMidairZHeight);
    DebrisObject* debris = vfx->GetComponent<DebrisObject>();
    if (!hitEffects->midairInheritsVelocity) {
        // Without inherited velocity, debris is tossed to a random side: each of x and y lies
        // between -1 and 1, with 5 as the third component.
        if (debris) debris->Trigger({2 * Random::Value() - 1, 2 * Random::Value() - 1, 5}, 0.1f);
        if (vfx->GetComponent<ParticleSystem>()) vfx->transform()->SetLocalEulerAngles({0, 90, 0});
        return;
    }
    // Debris does its own moving, so it takes the velocity and no SimpleMover is added to compete
    // with it.
    if (debris) return debris->Trigger({CurrentVelocity().x, CurrentVelocity().y, 0.5f}, 0.1f);
    SimpleMover* mover = vfx->GetComponent<SimpleMover>();
    if (!mover) mover = vfx->AddComponent<SimpleMover>();
    // The mover starts at 0.4 of the projectile's speed, and the acceleration below opposes it so
    // that the velocity is used up when the default clip ends. At Speed 10 with a clip of 0.5
    // seconds it starts at 4 and slows by 8 per second. Without a clip there is no slowing.
    mover->velocity = Direction * (Speed * 0.4f);
    const spkSpriteAnimator* animator = vfx->GetComponent<spkSpriteAnimator>();
    if (const spkSpriteAnimationClip* clip = animator ? animator->DefaultClip() : nullptr)
        mover->acceleration = mover->velocity * (-1 / clip->BaseClipLength());
}

// Looks up the cell that was struck, corrects the normal for diagonal walls, plays the effects
// and, for projectiles that damage walls, throws a shard of the room's material. Without a dungeon
// the effects still play, but there is no shard.
void Projectile::HandleHitEffectsTileMap(CollisionData* hit, bool playProjectileDeathVfx) {
    if (!hitEffects) return;
    if (hitEffects->alwaysUseMidair) return HandleHitEffectsMidair();
    const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    const CellData* cell =
        dungeon ? dungeon->data->GetCellSafe(Mathf::RoundToInt(hit->Contact.x), Mathf::RoundToInt(hit->Contact.y))
                : nullptr;
    if (cell && cell->diagonalWallType != DiagonalWallType::NONE) {
        // Diagonal walls are treated as facing straight down or up. The new normal is written into
        // the caller's hit, so the shard below and whoever reads the hit afterwards see it too.
        bool facesSouth = cell->diagonalWallType == DiagonalWallType::NORTHEAST ||
                          cell->diagonalWallType == DiagonalWallType::NORTHWEST;
        hit->Normal = facesSouth ? Vector2(0, -1) : Vector2(0, 1);
    }
    // The top of a lower wall hides what it stops: that bursts at the edge that one sees, behind whoever stands there,
    // so that nobody takes it for a hit.
    constexpr float kHeightOfTop = 0.6f, kBehindBodies = -1.1f;
    // A copy, because only the effect moves up. For a contact at y 10 with normal (0, 1) the burst
    // appears at 10.6, while the shard is still placed from the real contact, at 10.1.
    CollisionData seen = *hit;
    const bool isLower = hit->Normal.y > 0;
    if (isLower) seen.Contact.y += kHeightOfTop;
    PlayWallEffects(seen, isLower ? kBehindBodies : 0.5f, std::abs(hit->Normal.y) > 0.1f, playProjectileDeathVfx,
                    nullptr);
    if (!damagesWalls || !dungeon || dungeon->roomMaterialDefinitions.empty()) return;
    // The room is looked up slightly off the wall along the normal, at the same point where the
    // shard will appear, and not at the contact on the boundary itself.
    int visualType = dungeon->data->GetRoomVisualTypeAtPosition(ShardPosition(*hit));
    SpawnShard(dungeon->roomMaterialDefinitions[visualType], *hit);
}

// Hands the hit to the vertical or horizontal effects of hitEffects. The heightOffset counts only
// for vertical ones.
void Projectile::PlayWallEffects(const CollisionData& hit, float heightOffset, bool isVertical,
                                 bool playProjectileDeathVfx, Transform* parent) {
    // The method for the impact stays empty unless the projectile asks for centring. The one for
    // the death effect is set in either case, so that persistent debris gets linked to its buff.
    VFXPool::SpawnMethod spawn,
        spawnDeath = [this](GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools) {
            return SpawnVFXPostProcessStickyGrenades(effect, position, rotation, ignoresPools);
        };
    if (CenterTilemapHitEffectsByProjectileVelocity)
        spawn = [this](GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools) {
            return SpawnVFXProjectileCenter(effect, position, rotation, ignoresPools);
        };
    float rotation = ToAngle(hit.Normal);
    if (isVertical)
        hitEffects->HandleTileMapImpactVertical(EffectPosition(hit), heightOffset, rotation, hit.Normal,
                                                CurrentVelocity(), playProjectileDeathVfx, parent, spawn, spawnDeath);
    else
        hitEffects->HandleTileMapImpactHorizontal(EffectPosition(hit), rotation, hit.Normal, CurrentVelocity(),
                                                  playProjectileDeathVfx, parent, spawn, spawnDeath);
}

// Steps 0.1 from the contact along the normal: contact (5, 8) with normal (0, -1) gives (5, 7.9).
// Normalizing keeps the step the same for normals of other lengths.
Vector2 Projectile::ShardPosition(const CollisionData& hit) { return hit.Contact + hit.Normal.Normalized() * 0.1f; }

void Projectile::SpawnShard(DungeonMaterial* material, const CollisionData& hit) const {
    Vector2 position = ShardPosition(hit);
    if (material)
        material->SpawnRandomShard(
            {position.x, position.y, -1}, hit.Normal,
            Is<AIActor>(m_owner.Get()) ? ProjectileData::FixedEnemyDamageToBreakables : baseData.damage);
}

// For bodies that are not handled as enemies. An override material takes precedence over override
// effects, which are not even tried when there is one. If the material has nothing to show, the
// general impact plays after all.
void Projectile::HandleHitEffectsObject(SpeculativeRigidbody* body, CollisionData* hit, bool playProjectileDeathVfx) {
    if (!hitEffects) return;
    if (hitEffects->alwaysUseMidair) return HandleHitEffectsMidair();
    HitEffectHandler* handler = body->GetComponent<HitEffectHandler>();
    if (handler && handler->SuppressAllHitEffects) return;
    if (handler && handler->overrideMaterialDefinition) {
        if (PlayMaterialEffects(handler->overrideMaterialDefinition, body, hit, playProjectileDeathVfx)) return;
    } else if (handler && PlayOverrideEffects(handler, body, *hit)) {
        return;
    }
    // A SharkProjectile goes without the general impact, though overrides found above still play
    // for it. The effect gets no parent here, so it is not attached to the body.
    if (!Is<SharkProjectile>(this))
        hitEffects->HandleEnemyImpact(EffectPosition(*hit), 0, nullptr, hit->Normal, CurrentVelocity(), true);
}

// As on a wall of that material. Whether there was anything to show.
bool Projectile::PlayMaterialEffects(DungeonMaterial* material, SpeculativeRigidbody* body, CollisionData* hit,
                                     bool playProjectileDeathVfx) {
    // The larger component of the normal decides, and a tie counts as vertical. This differs from
    // the tile map test, which takes anything above 0.1 in y as vertical: a normal of (0.9, 0.2)
    // is horizontal here and vertical there.
    bool isVertical = std::abs(hit->Normal.x) <= std::abs(hit->Normal.y);
    bool hasOwn = isVertical ? hitEffects->HasTileMapVerticalEffects() : hitEffects->HasTileMapHorizontalEffects();
    bool hasFallback = isVertical ? !material->fallbackVerticalTileMapEffects.empty()
                                  : !material->fallbackHorizontalTileMapEffects.empty();
    float rotation = ToAngle(hit->Normal);
    // The projectile's own wall effects win over the material's fallback. Effects are attached to
    // the body, unlike those on the tile map.
    if (hasOwn)
        PlayWallEffects(*hit, hit->Normal.y > 0 ? -0.25f : 0.25f, isVertical, playProjectileDeathVfx,
                        body->transform());
    else if (hasFallback && isVertical)
        material->SpawnRandomVertical(EffectPosition(*hit), rotation, body->transform(), hit->Normal,
                                      CurrentVelocity());
    else if (hasFallback)
        material->SpawnRandomHorizontal(EffectPosition(*hit), rotation, body->transform(), hit->Normal,
                                        CurrentVelocity());
    // Shards and decals do not depend on whether an effect was found, so they can appear even when
    // this returns false and the caller adds the general impact.
    if (damagesWalls) {
        SpawnShard(material, *hit);
        HandleWallDecals(hit, body->transform());
    }
    return hasOwn || hasFallback;
}

// The pool is preferred to the single effect. Returns false when the handler has neither, which
// tells the caller to play its own impact.
bool Projectile::PlayOverrideEffects(HitEffectHandler* handler, SpeculativeRigidbody* body, const CollisionData& hit) {
    if (handler->overrideHitEffectPool.type != VFXPoolType::None)
        handler->overrideHitEffectPool.SpawnAtPosition(EffectPosition(hit), 0, body->transform(), hit.Normal,
                                                       CurrentVelocity());
    else if (!handler->overrideHitEffect.effects.empty())
        handler->overrideHitEffect.SpawnAtPosition(EffectPosition(hit), 0, body->transform(), hit.Normal,
                                                   CurrentVelocity());
    else
        return false;
    return true;
}

void Projectile::HandleHitEffectsEnemy(SpeculativeRigidbody* body, CollisionData* hit, bool playProjectileDeathVfx) {
    if (!hitEffects) return;
    if (hitEffects->alwaysUseMidair) return HandleHitEffectsMidair();
    if (HitEffectHandler* handler = body->GetComponent<HitEffectHandler>()) {
        if (handler->SuppressAllHitEffects) return;
        // These come on top of the impact: they play before the override is tried and do not
        // replace it or the general effect.
        if (!handler->additionalHitEffects.empty())
            handler->HandleAdditionalHitEffects(CurrentVelocity(), hit->OtherPixelCollider);
        if (PlayOverrideEffects(handler, body, *hit)) return;
    }
    hitEffects->HandleEnemyImpact(EffectPosition(*hit), 0, body->transform(), hit->Normal, CurrentVelocity(),
                                  playProjectileDeathVfx);
}

void Projectile::StrikeSplinters(Vector3 place) {
    constexpr float kBeforeAll = 4;
    GameObject* splinters = SpawnManager::SpawnVFX(OrvikResources::Load("Effects/ShardImpact"), place);
    if (auto* sprite = splinters ? splinters->GetComponent<spkBaseSprite>() : nullptr) {
        sprite->HeightOffGround = kBeforeAll;
        // Called after the height is set, so that the new height counts in the sprite's depth.
        sprite->UpdateZDepth();
    }
}

void Projectile::HandlePassthroughHitEffects(Vector3 point) {
    // The projectile flies on, so there is no death effect, and with no collision data at hand the
    // normal is left empty.
    if (hitEffects) hitEffects->HandleEnemyImpact(point, 0, nullptr, {}, CurrentVelocity(), false);
}

// Spawns the effect and, where it is debris meant to outlast the projectile, hands it the matching
// buff. A link is made only when the projectile carries the buff and the effect carries its debris
// component.
GameObject* Projectile::SpawnVFXPostProcessStickyGrenades(GameObject* effect, Vector3 position, Quaternion rotation,
                                                          bool ignoresPools) {
    GameObject* vfx = SpawnManager::SpawnVFX(effect, position, rotation, ignoresPools);
    if (!vfx) return nullptr;
    auto* grenade = GetComponent<StickyGrenadeBuff>();
    auto* grenadeDebris = vfx->GetComponent<StickyGrenadePersistentDebris>();
    if (grenade && grenadeDebris) grenadeDebris->InitializeSelf(grenade);
    auto* bleed = GetComponent<StrafeBleedBuff>();
    auto* bleedDebris = vfx->GetComponent<StrafeBleedPersistentDebris>();
    if (bleed && bleedDebris) bleedDebris->InitializeSelf(bleed);
    return vfx;
}

// On the line of its flight, as far away.
GameObject* Projectile::SpawnVFXProjectileCenter(GameObject* effect, Vector3 position, Quaternion rotation,
                                                 bool ignoresPools) {
    if (specRigidbody()) {
        Vector2 center = specRigidbody()->UnitCenter();
        // Keeps the distance from the centre to the hit but measures it along the last velocity.
        // With the centre at (0, 0), a hit at (3, 4) and flight along x, the effect lands at (5,
        // 0). The z of the hit is kept.
        Vector2 moved = center + LastVelocity.Normalized() * Vector2::Distance(center, position);
        position = {moved.x, moved.y, position.z};
    }
    return SpawnManager::SpawnVFX(effect, position, rotation, ignoresPools);
}

void Projectile::HandleWallDecals(const CollisionData* hit, Transform* parent) {
    // Only walls whose normal points down take decals; the others return before anything is
    // chosen.
    if (hit->Normal.y >= 0) return;
    VFXPool decals = wallDecals;
    if (decals.type != VFXPoolType::None) {
        for (VFXComplex& complex : decals.effects)
            for (VFXObject& object : complex.effects) object.orphaned = false, object.destructible = true;
    } else {
        const Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
        const DamageTypeEffectMatrix* matrix = dungeon ? dungeon->damageTypeEffectMatrix.Get() : nullptr;
        // A projectile without decals of its own borrows those defined for its damage types. If
        // the matrix has no definition for them, the wall stays bare.
        const DamageTypeEffectDefinition* definition = matrix ? matrix->GetDefinitionForType(damageTypes) : nullptr;
        if (!definition) return;
        decals = definition->wallDecals;
    }
    // Scatters decals by up to 0.25 up or down, so that repeated hits do not line up. The same
    // amount goes into the height passed on: a random value of 0.9 gives 0.2, which moves the
    // decal up by 0.2 and passes 0.95.
    float height = Random::Value() * 0.5f - 0.25f;
    decals.SpawnAtPosition({hit->Contact.x, hit->Contact.y + height, -0.5f}, 0, parent, hit->Normal, CurrentVelocity(),
                           height + 0.75f, false,
                           [](GameObject* effect, Vector3 position, Quaternion rotation, bool ignoresPools) {
                               return SpawnManager::SpawnDecal(effect, position, rotation, ignoresPools);
                           });
}

// --- Along its way ---

void Projectile::HandleSparks(std::optional<Vector2> overridePoint) {
    const bool isElectric = HasFlag(damageTypes, CoreDamageTypes::Electric);
    if ((!isElectric && !CurseSparks) || !specRigidbody()) return;
    Vector2 end = overridePoint.value_or(specRigidbody()->UnitCenter());
    auto emit = [&](float density, std::optional<Color> color, SparksType type) {
        // The first burst has no earlier end point and starts at LastPosition; later ones start
        // where the one before ended.
        Vector2 start = m_lastSparksPoint.value_or(Vector2(LastPosition));
        m_lastSparksPoint = end;
        // At least one spark appears however short the step. With density 6, a distance of 0.5
        // gives 3 sparks, and 0.1 gives 0.6, which is cut to 0 and raised to 1.
        int count = std::max(1, static_cast<int>(Vector2::Distance(LastPosition, end) * density));
        GlobalSparksDoer::DoLinearParticleBurst(count, start, end, 360, 5, 0.5f, {}, 0.2f, color, type);
    };
    if (isElectric) emit(6, Color(0.25f, 0.25f, 1), SparksType::SPARKS_ADDITIVE_DEFAULT);
    if (CurseSparks) emit(3, Color(0.25f, 0.25f, 1), SparksType::DARK_MAGICKS);
}

// --- The look of what jammed enemies fire ---

void Projectile::CheckBlackPhantomness() {
    const AIActor* enemy = As<AIActor>(m_owner);
    if (CanBecomeBlackBullet && (m_forceBlackBullet || (enemy && enemy->IsBlackPhantom())))
        BecomeBlackBullet();
    else
        ReturnFromBlackBullet();
}

void Projectile::SetForceBlackBullet(bool value) {
    // The exchange stores the new value first, so the check already sees it, and setting the same
    // value again does nothing.
    if (std::exchange(m_forceBlackBullet, value) != value) CheckBlackPhantomness();
}

void Projectile::UpdateBlackBullet() {
    if (!IsBlackBullet) return;
    const AIActor* enemy = As<AIActor>(m_owner);
    bool isOwnerJammed = enemy && enemy->IsBlackPhantom();
    // An enemy's projectile turns back once its owner is no longer jammed, unless it is forced.
    // One whose owner is something other than an enemy turns back even if forced, and one without
    // an owner stays as it is.
    if ((enemy && !m_forceBlackBullet && !isOwnerJammed) || (m_owner && !enemy)) ReturnFromBlackBullet();
}

void Projectile::BecomeBlackBullet() {
    // Without a sprite nothing is marked, so a later call can still make the change.
    if (IsBlackBullet || !sprite()) return;
    // The force flag is set as well, so the look survives a change in the owner's state until
    // SetForceBlackBullet(false) clears it.
    m_forceBlackBullet = IsBlackBullet = true;
    sprite()->SetUsesOverrideMaterial(true);
    Mpb.SetFloat("_BlackBullet", 1);
    Mpb.SetFloat("_EmissivePower", -40);
    ShowValues();
}

void Projectile::ReturnFromBlackBullet() {
    // Clears the flag and leaves at once if it was not set, so CheckBlackPhantomness may call this
    // for ordinary projectiles without touching their material.
    if (!std::exchange(IsBlackBullet, false)) return;
    Mpb.SetFloat("_BlackBullet", 0);
    ShowValues();
    sprite()->SetUsesOverrideMaterial(false);
}

// --- Colours ---

Renderer* Projectile::GetRender() { return sprite() ? sprite()->GetComponent<Renderer>() : nullptr; }
void Projectile::ShowValues() {
    if (Renderer* shown = GetRender()) shown->values = Mpb;
}

void Projectile::AdjustPlayerProjectileTint(Color targetTintColor, int priority, float lerpTime) {
    // A lower priority never replaces a higher one, and between equals chance decides. With a
    // current priority of 2, a request of 1 is dropped, one of 2 has about an even chance, and one
    // of 3 goes through.
    if (priority < m_currentTintPriority || (priority == m_currentTintPriority && Random::Value() >= 0.5f)) return;
    m_currentTintPriority = priority;
    if (Is<PlayerController>(m_owner.Get())) ChangeTintColorShader(lerpTime, targetTintColor);
}

// Swaps in a tintable shader if needed, then fades _OverrideColor from white to the colour. The
// fade starts from white even if another tint was showing.
void Projectile::ChangeTintColorShader(float time, Color color) {
    Renderer* shown = GetRender();
    if (!shown || !shown->SharedMaterial()) return;
    sprite()->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_SIMPLE;
    const Material& shared = *shown->SharedMaterial();
    bool isEmissive = shared.HasProperty("_EmissivePower");
    // Read before the shader changes and carried over through Mpb, so that an emissive sprite
    // keeps its glow. They reach the renderer with the first ShowValues of the fade.
    float power = shared.GetFloat("_EmissivePower"), colorPower = shared.GetFloat("_EmissiveColorPower");
    Shader* shader = Shader::Find(isEmissive ? "Orvik/LitSpkCustomFalloffTintableTiltedCutoutEmissive"
                                             : "spk/CutoutVertexColorTintableTilted");
    if (shared.shader != shader) {
        // The shader is changed on the renderer's own material, because the shared one may serve
        // other sprites.
        shown->OwnMaterial()->shader = shader;
        shown->OwnMaterial()->EnableKeyword("BRIGHTNESS_CLAMP_ON");
        if (isEmissive) {
            Mpb.SetFloat("_EmissivePower", power);
            Mpb.SetFloat("_EmissiveColorPower", colorPower);
        }
    }
    Fade(time, [this, color](float progress) {
        Mpb.SetColor("_OverrideColor", Color::Lerp(Color::White(), color, progress));
        ShowValues();
    });
}

void Projectile::ChangeColor(float time, Color color) {
    if (!sprite()) return;
    const Renderer* shown = GetRender();
    // Only a player's projectile whose material knows _VertexColor needs the switch for it; for
    // others the sprite colour alone is faded.
    if (Is<PlayerController>(m_owner.Get()) && shown->SharedMaterial()->HasProperty("_VertexColor")) {
        sprite()->SetUsesOverrideMaterial(true);
        Mpb.SetFloat("_VertexColor", 1);
        ShowValues();
    }
    Fade(time, [this, color](float progress) { sprite()->SetColor(Color::Lerp(Color::White(), color, progress)); });
}

void Projectile::Fade(float time, std::function<void(float progress)> show) {
    // A time of zero applies the end state at once, before the caller goes on, and starts no
    // routine.
    if (time == 0)
        show(1);
    else
        StartRoutine(FadeOver(time, std::move(show)));
}

// Takes the function by value, because the routine goes on after Fade has returned and must own
// what it calls.
Routine Projectile::FadeOver(float time, std::function<void(float progress)> show) {
    co_await During(time, [this] { return LocalDeltaTime(); }, [&](float part) { show(part); });
    // Shows the exact end state, whatever part the last step of During reached.
    show(1);
}

void Projectile::MakeLookLikeEnemyBullet(bool applyScaleChanges) {
    constexpr float kLeastSize = 0.5f;
    const spkSpriteDefinition* definition = sprite() ? sprite()->GetCurrentSpriteDef() : nullptr;
    if (applyScaleChanges && specRigidbody() && definition) {
        float size = std::max(definition->boundsDataExtents.x, definition->boundsDataExtents.y);
        // Small sprites are enlarged until the larger extent reaches 0.5: an extent of 0.25 gives
        // a scale of 2. Larger ones keep their size. The colliders are then regenerated to match.
        if (size < kLeastSize) {
            float scale = kLeastSize / size;
            Log::Message("{0}|{1}", size, scale);
            sprite()->SetScale({scale, scale, scale});
            specRigidbody()->UpdateCollidersOnScale = true;
            specRigidbody()->ForceRegenerate();
        }
    }
    Renderer* shown = GetRender();
    if (!shown) return;
    sprite()->SetUsesOverrideMaterial(true);
    Mpb.SetTexture("_MainTex", shown->SharedMaterial()->MainTexture());
    // White removes an earlier tint, so that the red glow is not mixed with it.
    Mpb.SetColor("_OverrideColor", Color::White());
    Mpb.SetFloat("_EmissiveColorPower", 8);
    Mpb.SetColor("_EmissiveColor", Color::Red());
    // The glow rises to 22 over 0.4 seconds, passing 11 halfway. Its ShowValues also delivers the
    // values set above.
    Fade(0.4f, [this](float progress) {
        Mpb.SetFloat("_EmissivePower", 22 * progress);
        ShowValues();
    });
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Red());
}

// --- Size and layer ---

void Projectile::RuntimeUpdateScale(float multiplier) {
    if (!sprite()) return;
    AdditionalScaleMultiplier *= multiplier;
    // Takes x as the scale for all three axes and keeps it between 0.01 and 3.5. A scale of 2
    // doubled stops at 3.5, while AdditionalScaleMultiplier still takes the full factor of 2.
    float scale = Mathf::Clamp(sprite()->scale().x * multiplier, 0.01f, 3.5f);
    sprite()->SetScale({scale, scale, scale});
    if (specRigidbody()) specRigidbody()->UpdateCollidersOnScale = true;
    Vector3 size = sprite()->GetBounds().Size();
    // Large projectiles get a random height, so that overlapping ones do not all sit at the same
    // depth.
    if (scale > 1.5f && (size.x > 4 || size.y > 4)) sprite()->HeightOffGround = Random::Range(-3.0f, 0.0f);
}

// Remembers one layer, that of the sprite's object, and moves the whole hierarchy to the target. A
// second call before DecacheLayer would remember the target layer instead of the original.
void Projectile::CacheLayer(int targetLayer) {
    if (!sprite()) return;
    m_cachedLayer = sprite()->gameObject()->Layer();
    SetLayerRecursively(gameObject(), targetLayer);
}
// Needs an earlier CacheLayer. Every child gets the one remembered layer, even if it had a
// different one before.
void Projectile::DecacheLayer() {
    if (sprite()) SetLayerRecursively(gameObject(), m_cachedLayer);
}
