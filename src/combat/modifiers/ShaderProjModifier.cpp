/*
 * Changes the look of enemies that a projectile hits, and can stretch a killing hit into a slow
 * death. The hit handler sorts out hits that don't count, slows the enemy if needed, then changes
 * its look. With a LerpTime the change runs as a routine on the GameManager, otherwise the end
 * value is written at once. Both ways walk over the enemy's body sprites and call Prepare before
 * they write to a material. The routine also takes back the slowdown at its end, so both must use
 * the same multiplier. A helper on the sprite keeps its shader informed about the picture's place
 * in the texture.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/enemies/FreezeOnDeath.h"
#include "bosses/enemies/SpawnEnemyOnDeath.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/effects/GlobalSparksDoer.h"

namespace {
// On an enemy's sprite: tells its shader where the picture lies in the texture, so that it can draw a circle about it.
class Encircler : public OrvikBehaviour {
public:
    // The outlines are switched off only where the sprite belongs to an enemy; on anything else
    // this does nothing.
    void WhenStarted() override {
        if (aiActor()) SpriteOutlineManager::ToggleOutlineRenderers(aiActor()->sprite(), false);
    }
    // Works the place out anew each frame, because an animated sprite shows another part of the
    // texture with each picture.
    void EachFrameLate() override {
        auto* shown = GetComponent<MeshRenderer>();
        const Texture* texture =
            shown && shown->SharedMaterial() ? shown->SharedMaterial()->GetTexture("_MainTex") : nullptr;
        // An empty mesh must stop here: the first vertex is read below and the sum is divided by
        // their number.
        if (!texture || !shown->mesh || shown->mesh->Vertices().empty()) return;
        const std::vector<Vertex>& vertices = shown->mesh->Vertices();
        Vector2 min = vertices[0].uv, max = min, sum;
        for (const Vertex& vertex : vertices) {
            sum += vertex.uv;
            min = Vector2::Min(min, vertex.uv);
            max = Vector2::Max(max, vertex.uv);
        }
        // The mean of the corners, which for a rectangle is its middle.
        Vector2 center = sum / static_cast<float>(vertices.size());
        // Cast before dividing, or a texture of 1024 by 2048 would give 0 and not 0.5.
        float aspect = static_cast<float>(texture->Width()) / static_cast<float>(texture->Height());
        // Holds the centre, the shorter side and the aspect. A picture from (0.25, 0.5) to (0.5,
        // 0.625) gives a centre of (0.375, 0.5625) and a side of 0.125.
        shown->OwnMaterial()->SetVector("_CenterUV",
                                        {center.x, center.y, std::min(max.x - min.x, max.y - min.y), aspect});
    }
};
CLASS(Encircler, OrvikBehaviour);

// Changes how an enemy looks that the projectile hits or kills: a value of its shader or its colour, at once or little
// by little, and more. Times are seconds.
class ShaderProjModifier : public OrvikBehaviour {
public:
    bool ProcessProperty = true;
    std::string ShaderProperty;  // with ColorAttribute the name of the override colour
    // Where the change begins, and also the least that GetEndValue goes down to on large enemies.
    float StartValue = 0;
    float EndValue = 1;
    float LerpTime = 0;
    bool ColorAttribute = false;
    Color StartColor;
    Color EndColor;
    bool OnDeath = false;  // by killing hits alone
    bool PreventCorpse = false;
    bool DisablesOutlines = false;
    bool EnableEmission = false;
    bool GlobalSparks = false;
    Color GlobalSparksColor;
    float GlobalSparksForce = 3;
    // Counts only above 0; otherwise the sparks are emitted without a lifespan of their own.
    float GlobalSparksOverrideLifespan = -1;
    bool AddMaterialPass = false;
    Ref<Material> AddPass;
    bool IsGlitter = false;
    // IsGlitter changes bosses even without this. The slowdown spares them in either case.
    bool ShouldAffectBosses = false;
    bool AddsEncircler = false;
    // The death itself.
    bool AppliesLocalSlowdown = false;
    // Must not be 0, because ApplyEffect divides by it to take the slowdown back.
    float LocalTimescaleMultiplier = 0.5f;
    bool AppliesParticleSystem = false;
    Ref<GameObject> ParticleSystemToSpawn;
    bool DoesScaleAmounts = false;  // less on large enemies
    GlobalSparksDoerSparksType GlobalSparkType = GlobalSparksDoerSparksType::SPARKS_ADDITIVE_DEFAULT;
    // Also lets an enemy that already has the override colour be affected again.
    bool GlobalSparksRepeat = false;

    void WhenStarted() override {
        // This property is scaled by size whatever the setting says.
        if (ShaderProperty == "_EmissivePower") DoesScaleAmounts = true;
        projectile()->OnHitEnemy.Add<&ShaderProjModifier::projectile_OnHitEnemy>(this);
    }

private:
    void projectile_OnHitEnemy(Projectile* proj, SpeculativeRigidbody* enemyRigidbody, bool killed);
    void ChangeLook(AIActor* enemy, HealthHaver* health, bool isSlowed);
    void SlowDown(AIActor* enemy) const;
    void AttachParticles(const AIActor* enemy) const;
    void AddPassTo(const spkBaseSprite* sprite) const;
    float GetEndValue(const HealthHaver& hitEnemy) const;
    void Prepare(spkBaseSprite* sprite, bool isFirst) const;
    void EmitSparks(const spkBaseSprite& sprite) const;
    static FreeRoutine ApplyEffect(Ref<ShaderProjModifier> modifier, Ref<HealthHaver> health, bool isSlowed);
    void Show(const HealthHaver& health, float progress, bool isFirst) const;
};
CLASS(ShaderProjModifier, OrvikBehaviour, ProcessProperty, ShaderProperty, StartValue, EndValue, LerpTime,
      ColorAttribute, StartColor, EndColor, OnDeath, PreventCorpse, DisablesOutlines, EnableEmission, GlobalSparks,
      GlobalSparksColor, GlobalSparksForce, GlobalSparksOverrideLifespan, AddMaterialPass, AddPass, IsGlitter,
      ShouldAffectBosses, AddsEncircler, AppliesLocalSlowdown, LocalTimescaleMultiplier, AppliesParticleSystem,
      ParticleSystemToSpawn, DoesScaleAmounts, GlobalSparkType, GlobalSparksRepeat);

void ShaderProjModifier::projectile_OnHitEnemy(Projectile*, SpeculativeRigidbody* enemyRigidbody, bool killed) {
    HealthHaver* health = enemyRigidbody->healthHaver();
    const GameActor* actor = enemyRigidbody->gameActor();
    // The colour is registered under the name in ShaderProperty, so finding that name means an
    // earlier hit has done its work. Starting again would throw the colour back to StartColor.
    bool isColored = ColorAttribute && actor && actor->HasSourcedOverrideColor(ShaderProperty);
    if (!health || (isColored && !GlobalSparksRepeat) || (OnDeath && !killed)) return;
    AIActor* enemy = enemyRigidbody->aiActor();
    if (!enemy) return;
    // Handed on to ApplyEffect, which may only take back a slowdown that was really applied.
    bool isSlowed = killed && AppliesLocalSlowdown && !health->IsBoss();
    if (isSlowed) SlowDown(enemy);
    if (IsGlitter || ShouldAffectBosses || !health->IsBoss()) ChangeLook(enemy, health, isSlowed);
    if (IsGlitter) enemy->HasBeenGlittered = true;
}

// The room doesn't wait for the end of its death.
void ShaderProjModifier::SlowDown(AIActor* enemy) const {
    // Multiplied, not set, so that other changes of the time scale survive when ApplyEffect
    // divides by the same number.
    enemy->LocalTimeScale *= LocalTimescaleMultiplier;
    if (enemy->parentRoom) enemy->parentRoom->DeregisterEnemy(enemy, false);
    if (enemy->aiAnimator())
        enemy->aiAnimator()->SetFpsScale(enemy->aiAnimator()->FpsScale() * LocalTimescaleMultiplier);
    // From here on the dying body touches nothing, though it is still seen for a while.
    for (PixelCollider* collider : enemy->specRigidbody()->PixelColliders) collider->Enabled = false;
    if (enemy->knockbackDoer()) enemy->knockbackDoer()->SetImmobile(true, "slow death");
    // An enemy that leaves others behind at its death doesn't do so when it dies slowly.
    if (auto* spawner = enemy->GetComponent<SpawnEnemyOnDeath>()) spawner->chanceToSpawn = 0;
    if (AppliesParticleSystem) AttachParticles(enemy);
}

void ShaderProjModifier::AttachParticles(const AIActor* enemy) const {
    // Hangs on the enemy and so moves with it. The position is then set to the middle of the
    // sprite, which the shape below is measured from.
    GameObject* object =
        GameObject::Instantiate(ParticleSystemToSpawn, ToVector3ZisY(enemy->CenterPosition()), {}, enemy->transform());
    const spkBaseSprite* sprite = enemy->sprite();
    object->transform()->SetPosition(sprite->WorldCenter());
    // Extents are half sizes: (0.5, 0.75) makes a shape 1 wide and 1.5 high.
    Vector3 extents = sprite->GetBounds().extents;
    if (auto* particles = object->GetComponent<ParticleSystem>())
        particles->shapeScale = {extents.x * 2, extents.y * 2, 0.125f};
}

void ShaderProjModifier::ChangeLook(AIActor* enemy, HealthHaver* health, bool isSlowed) {
    if (PreventCorpse) {
        enemy->CorpseObject = nullptr;
        if (auto* statue = enemy->GetComponent<FreezeOnDeath>()) statue->HandleDisintegration();
    }
    if (DisablesOutlines) SpriteOutlineManager::RemoveOutlineFromSprite(enemy->sprite());
    if (ProcessProperty && LerpTime > 0) {
        // The projectile may be destroyed right after the hit, so the routine is started on the
        // GameManager, which doesn't go with it.
        GameManager::Instance()->StartRoutine(ApplyEffect(this, health, isSlowed));
    } else if (ProcessProperty) {
        for (spkBaseSprite* sprite : health->bodySprites) {
            if (!sprite) return;
            Prepare(sprite, true);
            sprite->GetComponent<Renderer>()->OwnMaterial()->SetFloat(ShaderProperty, GetEndValue(*health));
            // Looks for one first, so repeated hits don't pile up helpers on the same sprite.
            if (AddsEncircler) GetOrAddComponent<Encircler>(sprite->gameObject());
        }
    }
    if (AddMaterialPass)
        for (const spkBaseSprite* sprite : health->bodySprites) AddPassTo(sprite);
}

void ShaderProjModifier::AddPassTo(const spkBaseSprite* sprite) const {
    auto* shown = sprite ? sprite->GetComponent<Renderer>() : nullptr;
    if (!shown) return;
    // Each sprite gets a copy of its own, since the texture set next can differ from sprite to
    // sprite.
    Ref<Material> pass = AddPass->Copy();
    if (shown->SharedMaterial()) pass->SetTexture("_MainTex", shown->SharedMaterial()->GetTexture("_MainTex"));
    shown->sharedMaterials.push_back(pass);
}

// Moves the end value towards a tenth of itself as the hitbox grows. With EndValue 10, StartValue
// 0 and a hitbox of 2 by 1.25, the area 2.5 is half of 5 and the result 5.5; at area 5 it is 1.
// Without scaling or a hitbox EndValue is returned unchanged.
float ShaderProjModifier::GetEndValue(const HealthHaver& hitEnemy) const {
    constexpr float kLargeArea = 5;
    const SpeculativeRigidbody* body = hitEnemy.specRigidbody();
    const PixelCollider* hitbox = DoesScaleAmounts && body ? body->HitboxPixelCollider() : nullptr;
    if (!hitbox) return EndValue;
    return Mathf::Lerp(EndValue, std::max(StartValue, EndValue / 10),
                       hitbox->UnitWidth() * hitbox->UnitHeight() / kLargeArea);
}

void ShaderProjModifier::Prepare(spkBaseSprite* sprite, bool isFirst) const {
    sprite->SetUsesOverrideMaterial(true);
    // Keywords stay set on the material, so the first pass is enough.
    if (EnableEmission && isFirst) {
        Material* material = sprite->GetComponent<Renderer>()->OwnMaterial();
        material->EnableKeyword("EMISSIVE_ON");
        material->DisableKeyword("EMISSIVE_OFF");
    }
    if (GlobalSparks && (isFirst || GlobalSparksRepeat)) EmitSparks(*sprite);
}

void ShaderProjModifier::EmitSparks(const spkBaseSprite& sprite) const {
    std::optional<float> lifespan;
    if (GlobalSparksOverrideLifespan > 0) lifespan = GlobalSparksOverrideLifespan;
    // Repeating sparks are asked for on every pass, so each call gets the smaller number. The
    // added 0.1 keeps the time above 0 when LerpTime is 0.
    GlobalSparksDoer::EmitFromRegion(GlobalSparksDoer::EmitRegionStyle::RADIAL, GlobalSparksRepeat ? 20 : 100,
                                     LerpTime + 0.1f, ToVector3ZisY(sprite.WorldBottomLeft()),
                                     ToVector3ZisY(sprite.WorldTopRight()), {GlobalSparksForce, 0, 0}, 15, 0.5f, {},
                                     lifespan, GlobalSparksColor, GlobalSparkType);
}

// The projectile may be gone by then.
FreeRoutine ShaderProjModifier::ApplyEffect(Ref<ShaderProjModifier> modifier, Ref<HealthHaver> health, bool isSlowed) {
    // Stretches the change along with the slowed enemy: a LerpTime of 1 at a multiplier of 0.5
    // takes 2 seconds.
    float speed = modifier->AppliesLocalSlowdown ? modifier->LocalTimescaleMultiplier : 1;
    // The first pass runs before any waiting. The enemy can vanish between frames, so health is
    // tested again before each pass.
    for (float elapsed = 0; elapsed < modifier->LerpTime && health; co_await NextFrame()) {
        bool isFirst = elapsed == 0;
        elapsed += OrvikTime::DeltaTime() * speed;
        // The last pass can go beyond 1: with a LerpTime of 0.05 and frames of 0.02 the values are
        // 0.4, 0.8 and 1.2.
        modifier->Show(*health, elapsed / modifier->LerpTime, isFirst);
    }
    AIActor* enemy = isSlowed && health ? health->aiActor() : nullptr;
    if (!enemy) co_return;
    // Dividing gives back what was there before: 0.8 slowed by 0.5 is 0.4, and 0.4 divided by 0.5
    // is 0.8 again.
    enemy->LocalTimeScale /= modifier->LocalTimescaleMultiplier;
    if (AIAnimator* animator = enemy->aiAnimator())
        animator->SetFpsScale(animator->FpsScale() / modifier->LocalTimescaleMultiplier);
}

void ShaderProjModifier::Show(const HealthHaver& health, float progress, bool isFirst) const {
    for (spkBaseSprite* sprite : health.bodySprites) {
        if (!sprite) continue;
        Prepare(sprite, isFirst);
        // Uses the same name on each pass, the one by which the hit handler knows a coloured
        // enemy.
        if (ColorAttribute)
            health.gameActor()->RegisterOverrideColor(Color::Lerp(StartColor, EndColor, progress), ShaderProperty);
        else
            sprite->GetComponent<Renderer>()->OwnMaterial()->SetFloat(
                ShaderProperty, Mathf::Lerp(StartValue, GetEndValue(health), progress));
    }
}
}  // namespace
