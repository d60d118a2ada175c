/*
 * Plays the bird's end: a hundred crows appear in a wide ring and head for points on the body, the
 * body shrinks and is hidden, and the crows fly off. TriggerSequence calls the crows and starts
 * CarryAway, a routine that runs the timed steps one after the other and ends by waiting for
 * SendCrowsAway. CallCrow keeps each crow in m_extantCrows, and the last step goes through that
 * list to give them new targets.
 */
#include "bosses/gull/ZivuvezIvovOutroDoer.h"

#include "bosses/common/BossKillCam.h"
#include "bosses/gull/ZivuvezIvovCrowController.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(ZivuvezIvovOutroDoer, OrvikBehaviour, CrowVFX);

void ZivuvezIvovOutroDoer::WhenStarted() { BossKillCam::hackZivuvezIvovOutroDoer = this; }

void ZivuvezIvovOutroDoer::TriggerSequence() {
    constexpr int kCrows = 100;
    Audio::Post("Play_ANM_Gull_Outro_01", gameObject());
    sprite()->SetUsesOverrideMaterial(true);
    sprite()->SetIsPerpendicular(false);
    // One crow starts close, at 10 units. Of the other 99, about 4 in 100 start at 20 to 30 units
    // and the rest at 30 to 40, so their flights differ in length.
    CallCrow(10);
    for (int i = 1; i < kCrows; ++i)
        CallCrow(static_cast<float>(Random::Value() < 0.04f ? Random::Range(20, 30) : Random::Range(30, 40)));
    StartRoutine(CarryAway());
}

void ZivuvezIvovOutroDoer::CallCrow(float distance) {
    const Vector2 home = transform()->Position();
    // The crows aim for an ellipse round the middle of the body, at most 2.25 units to either side
    // and 1.75 up or down.
    const Vector2 body = home + Vector2(3.1f, 2.1f), spread = Random::InsideUnitCircle();
    const Vector3 place = ToVector3ZisY(home + Random::InsideUnitCircle().Normalized() * distance);
    GameObject* object = SpawnManager::SpawnVFX(CrowVFX, place, {}, true);
    auto* crow = object->GetComponent<ZivuvezIvovCrowController>();
    crow->CurrentTargetPosition = body + Vector2(spread.x * 2.25f, spread.y * 1.75f);
    crow->CurrentTargetHeight = 2;
    crow->useFacePoint = true;
    crow->facePoint = body;
    crow->sprite()->SetSortingOrder(3);
    crow->sprite()->HeightOffGround = 20;
    m_extantCrows.emplace_back(crow);
}

// Takes the first child sprite, other than the main one, whose name contains "shadow" in any mix
// of cases. Null if there is none, so the callers check it.
spkBaseSprite* ZivuvezIvovOutroDoer::FindShadow() const {
    for (auto* part : gameObject()->GetComponentsInChildren<spkBaseSprite>()) {
        std::string name = part->Name();
        std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
        if (part != sprite() && name.find("shadow") != std::string::npos) return part;
    }
    return nullptr;
}

Routine ZivuvezIvovOutroDoer::CarryAway() {
    constexpr float kGathering = 8, kShrinking = 3;
    Ref<spkBaseSprite> shadow = FindShadow();
    co_await Seconds(kGathering);
    co_await Over(kShrinking, [&](float part) {
        // Halfway through the shrinking the scale is 0.75, and it ends at 0.5.
        const float scale = 1 - part / 2;
        sprite()->SetScale({scale, scale, scale});
        if (shadow) shadow->SetScale({scale, scale, scale});
    });
    HideBody(shadow);
    co_await SendCrowsAway();
}

void ZivuvezIvovOutroDoer::HideBody(spkBaseSprite* shadow) const {
    sprite()->SetSprite("gatling_gill_die_var_011");
    sprite()->renderer()->SetEnabled(false);
    // Full scale comes back only after the renderer is off, so the jump in size is not seen.
    sprite()->SetScale({1, 1, 1});
    if (shadow) shadow->gameObject()->Destroy();
    sprite()->OverrideMaterialMode = spkBaseSprite::SpriteMaterialOverrideMode::NONE;
    sprite()->ForceUpdateMaterial();
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    specRigidbody()->CollideWithOthers = false;
}

Routine ZivuvezIvovOutroDoer::SendCrowsAway() {
    for (const Ref<ZivuvezIvovCrowController>& crow : m_extantCrows) {
        // About one crow in five is held back, which for a hundred adds up to some 0.25 seconds.
        // The crow is checked after the wait, as it may vanish meanwhile. Nothing may be added to
        // m_extantCrows while this loop waits, since that could invalidate its iterator.
        if (Random::Value() < 0.2f) co_await Seconds(Random::Range(0.0f, 0.025f));
        if (!crow) continue;
        const Vector2 away = Random::InsideUnitCircle().Normalized() * static_cast<float>(Random::Range(50, 60));
        crow->useFacePoint = false;
        crow->CurrentTargetHeight = 50;
        crow->CurrentTargetPosition = Vector2(crow->transform()->Position()) + away;
        crow->destroyOnArrival = true;
    }
}
