/*
 * Runs the upkeep an actor needs in each frame and answers what others ask of it: where it is,
 * where it faces, whether it can be aimed at and how far it resists an effect. EachFrame hands on
 * to the effect, dust and goop sections. Flight and stealth are held by named reasons and override
 * colours by named sources, so several callers can set them side by side. A change is then carried
 * over to the shadow, the body, the stealth effect or the sprites.
 */
#include "actors/GameActor.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/GameActorEffect.h"
#include "actors/HealthHaver.h"
#include "actors/SeenInDoorways.h"
#include "actors/TargetOfAllies.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/carts/MovingPlatform.h"

CLASS(GameActor, DungeonPlaceableBehaviour, ActorName, OverrideDisplayName, HasShadow, ShadowPrefab,
      ShadowHeightOffGround, ShadowParent, ActorShadowOffset, DoDustUps, DustUpInterval, OverrideDustUp,
      FreezeDispelFactor, ImmuneToAllEffects, EffectResistances, FallingProhibited, actorReflectionAdditionalOffset);
GameActor* OrvikBehaviour::gameActor() const {
    return gameObject()->IsDestroyed() ? nullptr : Sibling(&OrvikCache::gameActor);
}
void OrvikBehaviour::SetGameActor(GameActor* component) { SetSibling(&OrvikCache::gameActor, component); }
RECORD(ActorEffectResistance, resistType, resistAmount);

// The fully transparent entry that lies under the colours of other sources; HasOverrideColor does
// not count it.
void GameActor::WhenCreated() { RegisterOverrideColor({1, 1, 1, 0}, "base"); }
void GameActor::WhenStarted() {
    if (specRigidbody()) specRigidbody()->Initialize();
    if (Is<PlayerController>(this) || aiShooter() || bulletBank()) GetOrAddComponent<SeenInDoorways>(gameObject());
}

void GameActor::EachFrame() {
    // Half a unit is lost each second and the amount stops at 0, so a status of 1 is gone after
    // two seconds unless something raises it again.
    BeamStatusAmount = std::max(0.0f, BeamStatusAmount - 0.5f * OrvikTime::DeltaTime());
    if (!SuppressEffectUpdates) UpdateEffects();
    if (DoDustUps) HandleDustUps();
    if (!GameManager::Instance()->IsLoadingLevel()) HandleGoopChecks();
}

// Auto-aim has to ask this before AimCenter and Velocity, which use the body and its hitbox
// without a check. An actor with an AIActor must also be a target of allies; one without, such as
// a player, passes here.
bool GameActor::IsValid() const {
    const SpeculativeRigidbody* body = specRigidbody();
    if (healthHaver() && healthHaver()->IsDead()) return false;
    if (m_isFalling || IsGone || !body || !body->IsEnabled() || !body->HitboxPixelCollider()) return false;
    return !aiActor() || IsTargetOfAllies(*aiActor());
}

Vector2 GameActor::AimCenter() const { return specRigidbody()->HitboxPixelCollider()->UnitCenter(); }
Vector2 GameActor::Velocity() const { return PreventAutoAimVelocity ? Vector2() : specRigidbody()->Velocity; }
Vector2 GameActor::CenterPosition() const {
    if (specRigidbody() && specRigidbody()->HitboxPixelCollider())
        return specRigidbody()->HitboxPixelCollider()->UnitCenter();
    return sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
}

// The AI animator has the first word. A player faces from the centre of his hitbox to the point he
// aims at, and whoever is neither faces -90, straight down.
float GameActor::FacingDirection() const {
    if (aiAnimator()) return aiAnimator()->FacingDirection();
    const PlayerController* player = As<PlayerController>(this);
    if (!player) return -90;
    return ToAngle(Vector2(player->unadjustedAimPoint) - specRigidbody()->HitboxPixelCollider()->UnitCenter());
}
float GameActor::GetResistanceForEffectType(EffectResistanceType resistType) const {
    if (resistType == EffectResistanceType::None) return 0;
    auto found = std::ranges::find(EffectResistances, resistType, &ActorEffectResistance::resistType);
    // The first entry of the type counts, and a type that is not listed resists nothing.
    return found == EffectResistances.end() ? 0 : found->resistAmount;
}

void GameActor::SetResistance(EffectResistanceType resistType, float resistAmount) {
    std::vector<ActorEffectResistance>& resistances = aiActor()->EffectResistances;
    bool isKnown = false;
    for (ActorEffectResistance& resistance : resistances) {
        // The loop does not stop at the first match, so that several entries of one type end up
        // with the same amount; a new one is added only when none was found.
        if (resistance.resistType != resistType) continue;
        resistance.resistAmount = resistAmount;
        isKnown = true;
    }
    if (!isKnown) resistances.push_back({resistType, resistAmount});
}

// A boss's face and signs are read through whatever burns, poisons or angers him.
void GameActor::RegisterOverrideColor(Color overrideColor, const std::string& source) {
    constexpr float kMostOnBoss = 0.15f;
    // A tint with an alpha of 0.5 is stored for a boss as 0.15, while one of 0.1 stays as it is.
    if (healthHaver() && healthHaver()->IsBoss()) overrideColor.a = std::min(overrideColor.a, kMostOnBoss);
    m_overrideColors.Set(source, overrideColor);
    OnOverrideColorsChanged();
}
void GameActor::DeregisterOverrideColor(const std::string& source) {
    m_overrideColors.Remove(source);
    OnOverrideColorsChanged();
}

void GameActor::OnOverrideColorsChanged() {
    // The colours are already stored by now, so the flag only keeps them off the sprites and
    // leaves the remembered material as it was.
    if (OverrideColorOverridden) return;
    if (healthHaver())
        for (spkBaseSprite* body : healthHaver()->bodySprites)
            if (body) m_overrideColors.ShowOn(body);
    if (!renderer() || !renderer()->SharedMaterial()) return;
    m_colorOverridenMaterial = renderer()->SharedMaterial();
    m_colorOverridenShader = m_colorOverridenMaterial->shader;
}

// The shadow and the pit tiles follow the value of this call, not the sum of the reasons. Calls
// that adjust the shadow therefore have to come in pairs: true lowers it by 0.3 and false lifts it
// by 0.3, back to where it was.
void GameActor::SetIsFlying(bool value, const std::string& reason, bool adjustShadow, bool modifyPathing) {
    constexpr float kShadowDrop = 0.3f;  // below one who flies
    m_isFlying.SetOverride(reason, value);
    if (adjustShadow && HasShadow && ShadowObject)
        ShadowObject->transform()->SetPosition(ShadowObject->transform()->Position() +
                                               Vector3(0, value ? -kShadowDrop : kShadowDrop, 0));
    // Asks IsFlying() and not the value, since another reason may still hold him in the air after
    // this one has ended.
    if (specRigidbody()) specRigidbody()->CanBeCarried = !IsFlying();
    if (AIActor* enemy = modifyPathing ? As<AIActor>(this) : nullptr)
        enemy->PathableTiles = value ? enemy->PathableTiles | CellTypes::PIT : enemy->PathableTiles & ~CellTypes::PIT;
}

void GameActor::SetIsStealthed(bool value, const std::string& reason) {
    // Must be read before the override is set. A second reason added to the first changes nothing
    // that shows, so the effect is made once and destroyed when the last reason goes.
    bool wasStealthed = IsStealthed();
    m_isStealthed.SetOverride(reason, value);
    if (IsStealthed() == wasStealthed) return;
    if (IsStealthed())
        m_stealthVfx = PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Stealthed"), {0, 1.375f, 0}, true, true);
    else if (m_stealthVfx)
        m_stealthVfx->Destroy();
}

Vector2 GameActor::ApplyMovementModifiers(Vector2 voluntaryVelocity, Vector2 involuntaryVelocity) {
    // The subscribers get references to this method's own copies, so the caller's two velocities
    // stay unchanged and only the sum goes back.
    MovementModifiers(voluntaryVelocity, involuntaryVelocity);
    return voluntaryVelocity + involuntaryVelocity;
}
