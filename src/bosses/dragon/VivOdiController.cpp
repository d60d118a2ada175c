/*
 * Drives the dragon's body frame by frame: it aims the head, turns the wings' animation into wind,
 * watches for low health and looks for the baby. Low health starts the change to the near-death
 * phase, which for its duration takes over the flag that says whether the wings flap. A baby once
 * found is remembered, and later decides whether the golden dragon comes. On destruction the body
 * takes back what it did to the HUD, the embers, the light, the camera and the players' movement.
 */
#include "bosses/dragon/VivOdiController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/scene/Scene.h"
#include "items/active/SilencerInstance.h"
#include "items/allies/BabyVivodiController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "world/effects/EmbersController.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/effects/TileSpriteClipper.h"

CLASS(VivOdiController, OrvikBehaviour, isAdvanced, head, neck, wings, headShootPoint, leftArm, rightArm,
      NearDeathTriggerHealth, skyRocket, skyBoulder, AdvancedVivOdiPrefab, SpotlightRadius, SpotlightSprite,
      SpotlightMaterial, PitCausticsMaterial);

void VivOdiController::WhenStarted() {
    ClipAtPit();
    for (auto* part : gameObject()->GetComponentsInChildren<spkBaseSprite>(true))
        if (part != sprite()) sprite()->AttachRenderer(part);
    if (!isAdvanced) {
        Transform* dummy = transform()->Find("TransitionDummy");
        m_transitionDummy = dummy ? dummy->gameObject()->GetComponent<spkSpriteAnimator>() : nullptr;
        // The same number serves as the floor for the health and as the trigger in EachFrame, so
        // the comparison there has to accept equality. ConvertToNearDeath lowers the floor to 0
        // when it is done.
        healthHaver()->minimumHealth = NearDeathTriggerHealth;
        healthHaver()->OnPreDeath.Add<&VivOdiController::OnPreDeath>(this);
    }
    if (wings) m_wingsAnimator = wings->GetComponent<spkSpriteAnimator>();
    for (auto* trail : head->gameObject()->GetComponentsInChildren<TrailRenderer>(true))
        trail->sortingLayer = SortingLayer::Foreground;
}

// What hangs down doesn't show in front of the pit's edge.
void VivOdiController::ClipAtPit() const {
    specRigidbody()->Initialize();
    const float bottom = specRigidbody()->PrimaryPixelCollider()->UnitBottom();
    for (auto* clipper : gameObject()->GetComponentsInChildren<TileSpriteClipper>(true)) {
        clipper->clipMode = TileSpriteClipper::ClipMode::ClipBelowY;
        clipper->clipY = bottom;
    }
}

void VivOdiController::EachFrame() {
    TurnHead();
    FlapWings();
    // IsNearDeath is set by the routine before its first wait, which keeps later frames from
    // starting it again.
    if (!isAdvanced && !IsNearDeath && healthHaver()->GetCurrentHealth() <= NearDeathTriggerHealth)
        StartRoutine(ConvertToNearDeath());
    UpdateSpotlight();
    CheckForBaby();
}

// The override counts from the middle of the hit box: with the middle at x = 40, an override of -5
// aims at 35. With neither an override nor a target, the head keeps its last TargetX. TargetX has
// to be set before UpdateHead, which would otherwise work with the aim of the frame before.
void VivOdiController::TurnHead() {
    if (OverrideTargetX)
        head->TargetX = specRigidbody()->GetUnitCenter(ColliderType::HitBox).x + *OverrideTargetX;
    else if (const SpeculativeRigidbody* target = aiActor()->TargetRigidbody())
        head->TargetX = target->GetUnitCenter(ColliderType::HitBox).x;
    head->UpdateHead();
    sprite()->UpdateZDepth();
}

Vector2 VivOdiController::HeadPlaceOfDummy() const { return Vector2(transform()->Position()) + Vector2(3.63f, 10.8f); }

void VivOdiController::FlapWings() {
    if (!m_wingsAnimator) return;
    // During the transition the routine sets m_isFlapping itself, because the dummy is shown in
    // place of the wings; reading the animation here would overwrite that.
    if (!IsTransitioning) m_isFlapping = m_wingsAnimator->IsPlaying("wing_flap");
    HandleFlaps();
}

// The wings' wind makes the room's embers whirl, in two vortices that turn against each other.
void VivOdiController::HandleFlaps() {
    constexpr float kRiseTime = 0.5f, kFallTime = 3;
    if (GameManager::Options()->m_shaderQuality != GameOptions::GenericHighMedLowOption::HIGH) return;
    if (!m_embers) m_embers = GlobalSparksDoer::GetEmbersController();
    if (!m_embers) return;
    const float time = Time::DeltaTime();
    // The wind takes half a second to reach full strength and three seconds to die down. At half
    // strength the vortices get a scale of 7.5 and a speed of 5.5. The clamp ends on exactly 0,
    // which the comparison below relies on.
    m_elapsedFlap = std::clamp(m_elapsedFlap + (m_isFlapping ? time / kRiseTime : -time / kFallTime), 0.0f, 1.0f);
    if (m_elapsedFlap == 0) {
        m_embers->AdditionalVortices.clear();
        return;
    }
    constexpr float kScale = 15, kSpeed = 11;
    const Vector2 place = wings->transform()->Position();
    const float scale = kScale * m_elapsedFlap, speed = kSpeed * m_elapsedFlap;
    if (m_embers->AdditionalVortices.size() < 2) m_embers->AdditionalVortices.resize(2);
    m_embers->AdditionalVortices[0] = {place.x + 6, place.y + 5, scale, -speed};
    m_embers->AdditionalVortices[1] = {place.x + 22, place.y + 5, scale, speed};
}

void VivOdiController::CheckForBaby() {
    if (isAdvanced || HasConvertedBaby || !aiActor()->HasBeenEngaged()) return;
    // The timer starts at 0, so the first search comes in the first frame after the dragon is
    // engaged, and further ones a second apart until a baby is found.
    m_babyCheckTimer -= Time::DeltaTime();
    if (m_babyCheckTimer > 0) return;
    m_babyCheckTimer = 1;
    auto* baby = FindFirst<BabyVivodiController>();
    if (!baby) return;
    baby->BecomeEnemy(this);
    HasConvertedBaby = true;
}

// May come at any point of the fight, so the calls have to bear being made when there is nothing
// to undo: ShowHud and RestrictMotion return early if their state already matches.
void VivOdiController::WhenDestroyed() {
    ShowHud(true);
    if (m_embers) m_embers->AdditionalVortices.clear();
    DarkenCaustics(0);
    // The light is created without a parent, so it wouldn't go along with the dragon.
    if (m_spotlight) m_spotlight->gameObject()->Destroy();
    RestrictMotion(false);
    ModifyCamera(false);
    BlockPitTiles(false);
    SilencerInstance::s_MaxRadiusLimiter.reset();
    OrvikBehaviour::WhenDestroyed();
}
