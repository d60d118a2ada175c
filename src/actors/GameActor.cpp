#include "actors/GameActor.h"

#include "actors/AIActor.h"
#include "actors/GameActorEffect.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Rect.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "world/MovingPlatform.h"

CLASS(GameActor, DungeonPlaceableBehaviour, ActorName, OverrideDisplayName, actorTypes, HasShadow, ShadowPrefab,
      ShadowHeightOffGround, ShadowParent, ActorShadowOffset, DoDustUps, DustUpInterval, OverrideDustUp,
      FreezeDispelFactor, ImmuneToAllEffects, EffectResistances, FallingProhibited, actorReflectionAdditionalOffset);
RECORD(ActorEffectResistance, resistType, resistAmount);

static constexpr Color kBaseColor(1, 1, 1, 0);

bool GameActor::IsValid() const { return NotBuiltYet(); }
Vector2 GameActor::AimCenter() const { return NotBuiltYet(); }
Vector2 GameActor::Velocity() const { return NotBuiltYet(); }
void GameActor::Fall() { NotBuiltYet(); }
void GameActor::RecoverFromFall() { NotBuiltYet(); }
bool GameActor::QueryGroundedFrame() const { return NotBuiltYet(); }
Vector2 GameActor::CenterPosition() const {
    if (specRigidbody() && specRigidbody()->HitboxPixelCollider())
        return specRigidbody()->HitboxPixelCollider()->UnitCenter();
    return sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
}
float GameActor::FacingDirection() const { return NotBuiltYet(); }
bool GameActor::IsGrounded() const { return NotBuiltYet(); }
void GameActor::ApplyEffect(GameActorEffect* effect, float sourcePartialAmount, Projectile* sourceProjectile) {
    NotBuiltYet();
}
GameActorEffect* GameActor::GetEffect(std::string_view effectIdentifier) const { return NotBuiltYet(); }
GameActorEffect* GameActor::GetEffect(EffectResistanceType resistanceType) const { return NotBuiltYet(); }
void GameActor::RemoveEffect(GameActorEffect* effect) { NotBuiltYet(); }
void GameActor::RemoveEffect(std::string_view effectIdentifier) { NotBuiltYet(); }
void GameActor::RemoveAllEffects(bool ignoreDeathCheck) { NotBuiltYet(); }
float GameActor::GetResistanceForEffectType(EffectResistanceType resistType) const {
    if (resistType == EffectResistanceType::None) return 0;
    auto found = std::ranges::find(EffectResistances, resistType, &ActorEffectResistance::resistType);
    return found == EffectResistances.end() ? 0 : found->resistAmount;
}

void GameActor::SetResistance(EffectResistanceType resistType, float resistAmount) {
    std::vector<ActorEffectResistance>& resistances = aiActor()->EffectResistances;
    bool isKnown = false;
    for (ActorEffectResistance& resistance : resistances) {
        if (resistance.resistType != resistType) continue;
        resistance.resistAmount = resistAmount;
        isKnown = true;
    }
    if (!isKnown) resistances.push_back({resistType, resistAmount});
}

void GameActor::RegisterOverrideColor(Color overrideColor, const std::string& source) {
    auto found = std::ranges::find(m_overrideColorSources, source);
    if (found != m_overrideColorSources.end()) {
        m_overrideColorStack[found - m_overrideColorSources.begin()] = overrideColor;
    } else {
        m_overrideColorSources.push_back(source);
        m_overrideColorStack.push_back(overrideColor);
    }
    OnOverrideColorsChanged();
}

void GameActor::DeregisterOverrideColor(const std::string& source) {
    auto found = std::ranges::find(m_overrideColorSources, source);
    if (found != m_overrideColorSources.end()) {
        m_overrideColorStack.erase(m_overrideColorStack.begin() + (found - m_overrideColorSources.begin()));
        m_overrideColorSources.erase(found);
    }
    OnOverrideColorsChanged();
}

Color GameActor::CurrentOverrideColor() {
    if (m_overrideColorStack.empty()) RegisterOverrideColor(kBaseColor, "base");
    return m_overrideColorStack.back();
}

bool GameActor::HasOverrideColor() const {
    return m_overrideColorSources.size() > 1 ||
           (m_overrideColorSources.size() == 1 && m_overrideColorSources[0] != "base");
}

bool GameActor::HasSourcedOverrideColor(std::string_view source) const {
    return std::ranges::find(m_overrideColorSources, source) != m_overrideColorSources.end();
}

void GameActor::OnOverrideColorsChanged() { NotBuiltYet(); }
void GameActor::SetIsFlying(bool value, const std::string& reason, bool adjustShadow, bool modifyPathing) {
    NotBuiltYet();
}
void GameActor::SetIsStealthed(bool value, const std::string& reason) { NotBuiltYet(); }
Vector2 GameActor::ApplyMovementModifiers(Vector2 voluntaryVelocity, Vector2 involuntaryVelocity) {
    MovementModifiers(voluntaryVelocity, involuntaryVelocity);
    return voluntaryVelocity + involuntaryVelocity;
}

void GameActor::HandlePitChecks() { NotBuiltYet(); }
GameObject* GameActor::PlayEffectOnActor(GameObject* effect, Vector3 offset, bool attached, bool alreadyMiddleCenter,
                                         bool useHitbox) {
    return NotBuiltYet();
}
GameObject* GameActor::PlayFairyEffectOnActor(GameObject* effect, Vector3 offset, float duration,
                                              bool alreadyMiddleCenter) {
    return NotBuiltYet();
}
void GameActor::PlaySmallExplosionsStyleEffect(GameObject* vfxPrefab, int count, float midDelay) { NotBuiltYet(); }
GameObject* GameActor::GenerateDefaultBlobShadow(float heightOffset) { return NotBuiltYet(); }
void GameActor::ToggleShadowVisiblity(bool value) { NotBuiltYet(); }
void GameActor::WhenCreated() { NotBuiltYet(); }
void GameActor::WhenStarted() { NotBuiltYet(); }
void GameActor::EachFrame() { NotBuiltYet(); }
void GameActor::RemoveEffect(int index, bool ignoreDeathCheck) { NotBuiltYet(); }
void GameActor::HandleGoopChecks() { NotBuiltYet(); }
