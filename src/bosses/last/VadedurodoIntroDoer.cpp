/*
 * Plays the intro of the boss's last form and draws loose shells into it meanwhile. Creation hides
 * the limb's bullets, the walk-in hides the shadow, and the intro routine brings both back while
 * it pulls in the debris around the body. EndIntro sets the final look by itself, so an intro that
 * is cut short ends with the same one. The world's nebula is switched separately through
 * ModifyWorld and reset on destruction.
 */
#include "bosses/last/VadedurodoIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/enemies/BulletLimbController.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/active/BlackHoleDoer.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"
#include "world/debris/DebrisObject.h"
#include "world/pasts/EndTimesNebulaController.h"

CLASS(VadedurodoIntroDoer, SpecificIntroDoer, radius, gravityForce, destroyRadius);

void VadedurodoIntroDoer::WhenCreated() {
    m_limb = gameObject()->GetComponentInChildren<BulletLimbController>(true);
    if (m_limb) m_limb->HideBullets = true;
    if (RoomHandler* room = GetAbsoluteRoom(transform()->Position()))
        room->AdditionalRoomState = RoomHandler::CustomRoomState::DIZE_PHASE_THREE;
}

void VadedurodoIntroDoer::PlayerWalkedIn(PlayerController*, Animators&) {
    aiAnimator()->PlayUntilCancelled("preintro");
    if (const GameObject* shadow = aiActor()->ShadowObject) m_shadowSprite = shadow->GetComponent<spkBaseSprite>();
    SetShadowAlpha(0);
}

void VadedurodoIntroDoer::SetShadowAlpha(float alpha) const {
    if (!m_shadowSprite) return;
    Color color = m_shadowSprite->color();
    color.a = alpha;
    m_shadowSprite->SetColor(color);
}

void VadedurodoIntroDoer::StartIntro(Animators&) {
    if (FloorMap* map = FloorMap::Instance()) map->TemporarilyPreventMinimap.LetGo(GameManager::Instance()->Dungeon());
    StartRoutine(DoIntro());
}

Routine VadedurodoIntroDoer::DoIntro() {
    constexpr float kShadowFrom = 0.3f;
    if (m_limb) m_limb->HideBullets = false;
    aiAnimator()->PlayUntilCancelled("intro");
    m_radiusSquared = radius * radius;
    while (aiAnimator()->IsPlaying("intro")) {
        // The shadow stays invisible for the first 0.3 of the clip and then grows evenly: progress
        // 0.65 gives (0.65 - 0.3) / 0.7 = 0.5.
        SetShadowAlpha(Mathf::Clamp01((aiAnimator()->CurrentClipProgress() - kShadowFrom) / (1 - kShadowFrom)));
        const auto all = StaticReferenceManager::AllDebris;  // some go meanwhile
        for (DebrisObject* debris : all)
            if (debris) AdjustDebrisVelocity(debris);
        co_await NextFrame();
    }
    aiAnimator()->EndAnimationIf("intro");
    m_isFinished = true;
}

static bool IsShell(const DebrisObject& debris) {
    std::string name = debris.Name();
    // The letter is taken as unsigned because tolower is undefined for most negative values.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name.find("shell") != std::string::npos && !debris.GetComponent<PickupObject>() &&
           !debris.GetComponent<BlackHoleDoer>();
}

// Shells nearer than destroyRadius vanish into the body. Farther out, those already triggered are
// pushed anywhere within the radius, but those at rest are woken only within half of it.
void VadedurodoIntroDoer::AdjustDebrisVelocity(DebrisObject* debris) const {
    constexpr float kLongestStep = 0.02f, kLift = 0.5f;
    if (!IsShell(*debris)) return;
    const Vector2 place = debris->sprite()->WorldCenter(), way = specRigidbody()->UnitCenter() - place;
    // Compares squares, so that pieces out of range cost no square root; DoIntro sets the value
    // before its first call.
    if (way.SqrMagnitude() > m_radiusSquared) return;
    const float distance = way.Magnitude();
    if (distance < destroyRadius) return debris->gameObject()->Destroy();
    // A long frame counts as 0.02 seconds at most, so a hitch cannot fling the shells away.
    const Vector2 push = GetFrameAccelerationForRigidbody(place, distance, gravityForce) *
                         Mathf::Clamp(GameManager::INVARIANT_DELTA_TIME, 0.0f, kLongestStep);
    if (debris->HasBeenTriggered())
        debris->ApplyVelocity(push);
    else if (distance < radius / 2)
        debris->Trigger(push, kLift);
}

Vector2 VadedurodoIntroDoer::GetFrameAccelerationForRigidbody(Vector2 point, float distance, float force) const {
    // The pull falls off with the square of the nearness: almost full close to the body, a quarter
    // of the force at half the radius, none at its edge.
    const float nearness = Mathf::Clamp01(1 - distance / radius);
    return (specRigidbody()->UnitCenter() - point).Normalized() * nearness * nearness * force;
}

std::optional<Vector2> VadedurodoIntroDoer::OverrideOutroPosition() {
    GameManager::Instance()->MainCameraController()->controllerCamera.isTransitioning = false;
    return {};
}

void VadedurodoIntroDoer::EndIntro() {
    // Comes first, or the intro routine could still change the shadow after it is set to full
    // below.
    StopAllRoutines();
    aiAnimator()->EndAnimationIf("preintro");
    aiAnimator()->EndAnimationIf("intro");
    SetShadowAlpha(1);
    if (m_limb) m_limb->HideBullets = false;
    GameManager::Instance()->DungeonMusicController()->SwitchToBossMusic("Play_MUS_Dize_Phase_03", gameObject());
}

void VadedurodoIntroDoer::WhenDestroyed() {
    ModifyWorld(false);
    SpecificIntroDoer::WhenDestroyed();
}

void VadedurodoIntroDoer::ModifyWorld(bool value) {
    // A repeated value changes nothing, and without a game manager the world is left alone. The
    // new state is stored even if no nebula is found.
    if (!GameManager::HasInstance() || m_isWorldModified == value) return;
    if (!m_endTimesNebulaController) m_endTimesNebulaController = FindFirst<EndTimesNebulaController>();
    m_isWorldModified = value;
    if (!m_endTimesNebulaController) return;
    if (value)
        m_endTimesNebulaController->BecomeActive();
    else
        m_endTimesNebulaController->BecomeInactive(false);
}
