#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "core/CollisionLayer.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Routines.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

constexpr float kFlashTime = 0.04f;     // in which the white fades
constexpr float kFlashDowntime = 0.2f;  // until the next flash may begin
constexpr float kBrightArea = 18;       // whose picture is larger flashes less, in square units
constexpr float kCryTime = 0.14f;       // from a blow, which is heard first, to his cry
constexpr float kBlinkTime = 0.12f;     // half a blink of an incorporeal player

void HealthHaver::RegisterBodySprite(spkBaseSprite* sprite, bool flashIndependentlyOnDamage, int flashPixelCollider) {
    if (std::count(bodySprites.begin(), bodySprites.end(), sprite) == 0) bodySprites.emplace_back(sprite);
    if (flashIndependentlyOnDamage)
        m_independentDamageFlashers[specRigidbody()->PixelColliders[flashPixelCollider]] = sprite;
}

void HealthHaver::UpdateCachedOutlineColor(Material* material, Color color) {
    auto& outlines = m_outlineMaterialsToFlash;
    size_t index = std::find(outlines.begin(), outlines.end(), material) - outlines.begin();
    if (index < m_sourceColors.size()) m_sourceColors[index] = color;
}

// An enemy's last hit always shows, as a white silhouette for as long as time stands still.
void HealthHaver::StartFlash(DamageCategory damageCategory, PixelCollider* hitPixelCollider) {
    if (IsDead()) EndFlashEffects();
    if (flashesOnDamage && spriteAnimator() && !m_isFlashing && !(IsDead() && isPlayerCharacter))
        m_flashOnHit = Routines::Start(nullptr, this, FlashOnHit(damageCategory, hitPixelCollider));
    if (!incorporealityOnDamage || m_isIncorporeal) return;
    if (m_player)
        m_incorporeality = Routines::Start(nullptr, this, BeIncorporeal());
    else
        Log::Error("Incorporeality is currently only supported on the player.");
}

// Damage over time is heard every second time only.
void HealthHaver::PlayHurtSounds(DamageCategory damageCategory) const {
    bool isHeard = isPlayerCharacter || damageCategory != DamageCategory::DamageOverTime;
    if (isHeard || s_hitBarkLimiter % 2 == 0) Audio::Post("Play_CHR_general_hurt_01", gameObject());
    ++s_hitBarkLimiter;
    if (isPlayerCharacter) Audio::Post("Play_ENM_hurt", gameObject());
}

// Each blow is heard by itself, so he cries at every third one, and at each that is heavy.
void HealthHaver::CryAtTimes() {
    if (IsDead() || m_pain < kPainToCry) return;
    m_pain = 0;
    Audio::Post("Play_ENM_hurt", gameObject());
}

// Of a body in several pieces, each of which can be hit, only that piece.
static const Ref<spkBaseSprite>* FindHitPiece(const std::vector<Ref<spkBaseSprite>>& sprites,
                                              const SpeculativeRigidbody* whole, const PixelCollider* hit) {
    for (const Ref<spkBaseSprite>& sprite : sprites) {
        const SpeculativeRigidbody* piece = sprite ? sprite->specRigidbody() : nullptr;
        if (hit && piece && piece != whole && std::ranges::count(piece->PixelColliders, hit) > 0) return &sprite;
    }
    return nullptr;
}

void HealthHaver::FindMaterialsToFlash(PixelCollider* hitPixelCollider) {
    m_materialsToFlash.clear();
    m_outlineMaterialsToFlash.clear();
    m_materialsToEnableBrightnessClampOn.clear();
    m_sourceColors.clear();
    std::vector<Ref<spkBaseSprite>> sprites = bodySprites;
    if (const Ref<spkBaseSprite>* alone = m_independentDamageFlashers.Find(hitPixelCollider))
        sprites = {*alone};
    else if (const Ref<spkBaseSprite>* piece = FindHitPiece(bodySprites, specRigidbody(), hitPixelCollider))
        if (IsAlive()) sprites = {*piece};
    for (const spkBaseSprite* body : sprites) {
        Renderer* picture = body ? body->GetComponent<Renderer>() : nullptr;
        if (!picture) continue;  // of one who goes in this frame
        Material* material = picture->OwnMaterial();
        m_materialsToFlash.emplace_back(material);
        if (material->IsKeywordEnabled("BRIGHTNESS_CLAMP_ON")) {
            material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
            material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
            m_materialsToEnableBrightnessClampOn.emplace_back(material);
        }
        for (const spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(body)) {
            Renderer* renderer = outline ? outline->GetComponent<Renderer>() : nullptr;
            if (!renderer || !renderer->SharedMaterial()) continue;
            m_outlineMaterialsToFlash.emplace_back(renderer->OwnMaterial());
            m_sourceColors.push_back(renderer->OwnMaterial()->GetColor("_OverrideColor"));
        }
    }
}

// What lies over the body already shines through it.
static Color WhiteOver(Color own, float strength) {
    const float cover = strength + own.a * (1 - strength);
    if (cover <= 0) return own;
    Color result = Color::Lerp(own, Color::White(), strength / cover);
    result.a = cover;
    return result;
}

// From the actor's own colours, 0, to white, 1.
void HealthHaver::ShowFlash(float strength) {
    Color own = gameActor() ? gameActor()->CurrentOverrideColor() : Color(1, 1, 1, 0);
    for (Material* material : m_materialsToFlash)
        if (material) material->SetColor("_OverrideColor", WhiteOver(own, strength));
    for (size_t i = 0; i < std::min(m_outlineMaterialsToFlash.size(), m_sourceColors.size()); ++i)
        if (m_outlineMaterialsToFlash[i])
            m_outlineMaterialsToFlash[i]->SetColor("_OverrideColor", WhiteOver(m_sourceColors[i], strength));
}

// Somebody who fills a good part of the screen would make all of it flicker while he is shot at.
static float FindBrightness(const std::vector<Ref<spkBaseSprite>>& sprites) {
    float largest = kBrightArea;
    for (const spkBaseSprite* sprite : sprites) {
        if (!sprite) continue;
        const Vector3 size = sprite->GetBounds().Size();
        largest = std::max(largest, size.x * size.y);
    }
    return kBrightArea / largest;
}

Routine HealthHaver::FlashOnHit(DamageCategory damageCategory, Ref<PixelCollider> hitPixelCollider) {
    Ref<HealthHaver> self = this;
    m_isFlashing = true;
    if (IsAlive()) PlayHurtSounds(damageCategory);
    if (gameActor()) gameActor()->OverrideColorOverridden = true;
    if (sprite()) sprite()->SetUsesOverrideMaterial(true);
    FindMaterialsToFlash(hitPixelCollider);
    const float brightness = FindBrightness(bodySprites);
    co_await During(kFlashTime, [&](float part) {
        if (self) ShowFlash(IsAlive() ? (1 - part) * brightness : 1);
        return bool(self);
    });
    if (!self) co_return;
    RestoreColors();
    co_await Seconds(kCryTime - kFlashTime);
    if (self) CryAtTimes();
    co_await Seconds(kFlashTime + kFlashDowntime - kCryTime);
    if (self) m_isFlashing = false;
}

void HealthHaver::RestoreColors() {
    if (gameActor()) gameActor()->OverrideColorOverridden = false;
    ShowFlash(0);
    for (Material* material : m_materialsToEnableBrightnessClampOn) {
        if (!material) continue;
        material->DisableKeyword("BRIGHTNESS_CLAMP_OFF");
        material->EnableKeyword("BRIGHTNESS_CLAMP_ON");
    }
    m_materialsToEnableBrightnessClampOn.clear();
}

void HealthHaver::EndFlashEffects() {
    Routines::Stop(m_flashOnHit);
    if (m_isFlashing) RestoreColors();
    m_isFlashing = false;
    Routines::Stop(m_incorporeality);
    EndIncorporealityOnHit();
}

static int IncorporealMask() {
    return CollisionMask::LayerToMask(CollisionLayer::EnemyCollider, CollisionLayer::EnemyHitBox,
                                      CollisionLayer::Projectile);
}

// He stays in sight whole: one always sees whom one steers, and by his paleness that nothing hits him.
static void SetPale(PlayerController& player, bool isPale) {
    constexpr int kPaleFlag = 3;
    player.ChangeSpecialShaderFlag(kPaleFlag, isPale ? 1 : 0);
}

Routine HealthHaver::BeIncorporeal() {
    Ref<HealthHaver> self = this;
    m_isIncorporeal = true;
    specRigidbody()->IgnoreLayers(this, IncorporealMask());
    co_await NextFrame();
    float sinceBlink = 0;
    bool isPale = false;
    co_await Over(invulnerabilityPeriod, [&] {
        if (!self) return false;
        sinceBlink += OrvikTime::DeltaTime();
        if (sinceBlink > kBlinkTime) {
            sinceBlink -= kBlinkTime;
            SetPale(*m_player, isPale = !isPale);
        }
        return true;
    });
    if (self) EndIncorporealityOnHit();
}

void HealthHaver::EndIncorporealityOnHit() {
    if (!m_isIncorporeal || !m_player) return;
    SetPale(*m_player, false);
    specRigidbody()->IgnoreLayers(this, 0);
    m_isIncorporeal = false;
}
