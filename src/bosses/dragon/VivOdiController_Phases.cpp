/*
 * Carries the dragon through its two changes: into the near-death phase, and from there into the
 * golden dragon if the baby has been converted. Both make it invulnerable, stop its behaviours,
 * clear away shots and knives, and hide its parts while the head is held at a fixed place. The
 * first change plays its animations on the dummy and then gives the fight back to the same object.
 * The second spawns another dragon, destroys this one and starts the new one's intro.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "bosses/dragon/VivOdiKnifeController.h"
#include "bosses/dragon/VivodiCracktonMap.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/shown/Hud.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "items/allies/BabyVivodiController.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimator.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/StaticReferenceManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

// What becomes of the dragon when its health runs low.

// For as long as it turns to gold, however that ends.
void VivOdiController::ShowHud(bool value) {
    static const std::string kReason = "vivodi_transition";
    // Hides and shows under one reason must stay paired, so a call that changes nothing stops
    // here. This lets both ConvertToGold and WhenDestroyed ask for the HUD.
    if (m_isHudHidden == !value) return;
    m_isHudHidden = !value;
    value ? Hud::Show(kReason) : Hud::Hide(kReason);
}

// The knives that it has thrown into the walls.
void VivOdiController::KillKnives() const {
    constexpr float kDamage = 1000;
    for (AIActor* enemy : aiActor()->parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (VivOdiKnifeController::IsKnife(enemy))
            enemy->healthHaver()->ApplyDamage(kDamage, {}, "Vivodi Near-Death", CoreDamageTypes::None,
                                              DamageCategory::Unstoppable, true);
}

void VivOdiController::HideBehindDummy() {
    aiActor()->ToggleRenderers(false);
    head->OverrideDesiredPosition = HeadPlaceOfDummy();
    GameManager::Instance()->DungeonMusicController()->SwitchToVivodiTwo();
}

Routine VivOdiController::ConvertToNearDeath() {
    constexpr float kFlashTime = 0.01f, kPause = 0.5f, kWingsRise = 0.5f;
    // This routine doesn't lift the block again: the dragon leaves it with kHeartHidden still in
    // force.
    healthHaver()->SetIsVulnerable(false, kHeartHidden);
    IsNearDeath = true;
    Pixelator::Instance()->FadeToColor(kFlashTime, Color::White());
    behaviorSpeculator()->InterruptAndDisable();
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    co_await NextFrame();
    // Repeated after the frame's wait, to catch shots that were still fired during it, and once
    // more after the pause.
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    KillKnives();
    // Paired with the Allow at the end; both must name the same owner.
    GamePause::Forbid(this);
    co_await Seconds(kPause);

    StaticReferenceManager::DestroyAllEnemyProjectiles();
    // The parts are exchanged for the dummy while the screen is white. The fade after it runs
    // backwards, from white to the picture, and uncovers the dummy.
    HideBehindDummy();
    Pixelator::Instance()->FadeToColor(1, Color::White(), true);
    m_transitionDummy->gameObject()->SetActive(true);
    m_transitionDummy->renderer()->SetEnabled(true);
    m_transitionDummy->Play("hit_react");
    while (m_transitionDummy->IsPlaying("hit_react")) co_await NextFrame();

    // Has to be set before the roar, or FlapWings would reset m_isFlapping from the wings' own
    // animation in the next frame.
    IsTransitioning = true;
    m_transitionDummy->Play("roar");
    BulletScriptSource::Run(headShootPoint, aiActor()->bulletBank(), {"VivOdiRoar1"});
    if (auto* cracks = GetComponent<VivodiCracktonMap>()) cracks->ConvertToCrackton();
    // The wings' wind sets in once more than half a second of the roar has passed, and lasts until
    // the roar ends.
    for (float elapsed = 0; m_transitionDummy->IsPlaying("roar");) {
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        if (elapsed > kWingsRise) m_isFlapping = true;
        co_await NextFrame();
    }
    // Cleared together, so that the next EachFrame reads the flapping from the wings again and the
    // wind dies down gradually unless they beat.
    m_isFlapping = IsTransitioning = false;
    m_transitionDummy->Play("blank");
    m_transitionDummy->gameObject()->SetActive(false);
    aiActor()->ToggleRenderers(true);
    // Releases the head from the place that HideBehindDummy gave it, now that the parts are
    // visible again.
    head->OverrideDesiredPosition.reset();

    // From now on only its heart can be hit, and that only when it shows.
    healthHaver()->minimumHealth = 0;
    // Replaces the list with the body's second collider. The at() throws if the body has fewer
    // than two.
    healthHaver()->DamageableColliders = {specRigidbody()->PixelColliders.at(1)};
    behaviorSpeculator()->SetEnabled(true);
    GamePause::Allow(this);
}

// Answers at once, while the change itself goes on for more than three seconds, so true means that
// the golden dragon is coming, not that it is there.
bool VivOdiController::MaybeConvertToGold() {
    if (HasConvertedBaby) StartRoutine(ConvertToGold());
    return HasConvertedBaby;
}

Routine VivOdiController::ConvertToGold() {
    constexpr float kHealTime = 3;
    GameManager* game = GameManager::Instance();
    healthHaver()->SetIsVulnerable(false, kHeartHidden);
    aiAnimator()->PlayVfx("heart_heal");
    if (CameraController* camera = game->MainCameraController()) {
        camera->SetManualControl(this, true);
        camera->OverridePosition = specRigidbody()->UnitCenter() + Vector2(0, 4);
    }
    // Hidden until the old dragon is gone; if it is destroyed during the healing, WhenDestroyed
    // brings the HUD back.
    ShowHud(false);
    co_await Seconds(kHealTime);

    behaviorSpeculator()->InterruptAndDisable();
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    co_await NextFrame();
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    KillKnives();
    GamePause::Forbid(this);
    StaticReferenceManager::DestroyAllEnemyProjectiles();
    HideBehindDummy();
    GamePause::Allow(this);
    aiAnimator()->StopVfx("heart_heal");

    // Spawned before this dragon is destroyed, because the new one takes its place, room and
    // prefab from it.
    AIActor* goldDragon = SpawnGoldDragon();
    healthHaver()->EndBossState(false);
    // The steps below still use this object, and run without a wait in between.
    gameObject()->Destroy();
    ShowHud(true);
    // Without a new dragon to start here, the old one and the baby are removed all the same.
    if (goldDragon) BeginGoldFight(goldDragon);
    if (auto* baby = HasConvertedBaby ? FindFirst<BabyVivodiController>() : nullptr) baby->gameObject()->Destroy();
}

// Null on the co-op peer, who gets the host's one.
AIActor* VivOdiController::SpawnGoldDragon() const {
    AIActor* goldDragon = AIActor::Spawn(AdvancedVivOdiPrefab, specRigidbody()->UnitBottomLeft(), aiActor()->parentRoom,
                                         false, AIActor::AwakenAnimationType::Default, false);
    if (!goldDragon) return nullptr;
    // Spawning goes by the lower left corner of the body, so the transform is then set to match
    // this dragon's exactly. The rigid body is reinitialized after the move, to take up the new
    // place.
    goldDragon->transform()->SetPosition(transform()->Position());
    goldDragon->specRigidbody()->Reinitialize();
    return goldDragon;
}

// Works on the new dragon alone. The intro component is required, while the visibility manager and
// the cracks may be missing.
void VivOdiController::BeginGoldFight(AIActor* goldDragon) const {
    if (auto* visibility = goldDragon->visibilityManager())
        visibility->ChangeToVisibility(goldDragon->parentRoom->visibility());
    goldDragon->GetComponent<GenericIntroDoer>()->TriggerSequence(GameManager::Instance()->BestActivePlayer(), false);
    if (auto* cracks = goldDragon->GetComponent<VivodiCracktonMap>()) cracks->PreGold();
}
