/*
 * Waits until the leading player is inside the club, then listens for shots and beams; the first
 * one starts the panic, in which the dancers run out of the door and the floors flicker and go
 * dark. m_departed lets this happen once, and also keeps the waiting routine from listening after
 * a panic that came early. Both the panic and the destruction of the component take the handlers
 * off the players.
 */
#include "world/pasts/NightclubCrowdController.h"

#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(NightclubCrowdController, Component, Dancers, DanceFloors);

static constexpr const char* kPower = "_EmissivePower";

Routine NightclubCrowdController::WaitForPlayers() {
    constexpr Vector2 kClub(42, 42);
    while (Dungeon::IsGenerating || !IsAnybodyHere()) co_await NextFrame();
    const RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(
        Vector2Extensions::ToIntVector2(transform()->Position()));
    // The corner lies 42 cells right of and above the room's base: a base of (10, 20) gives (52,
    // 62). Being beyond it on either axis counts as outside, and so does having no player.
    const Vector2 corner = room->area->basePosition.ToVector2() + kClub;
    auto isOutside = [&] {
        const PlayerController* player = LeadingPlayer();
        return !player || player->CenterPosition().x > corner.x || player->CenterPosition().y > corner.y;
    };
    while (isOutside()) co_await NextFrame();
    if (!m_departed) Listen(true);
}

void NightclubCrowdController::Listen(bool value) {
    // The manager may already be gone when this is called on destruction.
    if (!GameManager::HasInstance()) return;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        // Taken off even when about to be added, so that a handler is not registered twice and one
        // shot calls it once.
        player->PostProcessProjectile.Remove<&NightclubCrowdController::HandleProjectile>(this);
        player->PostProcessBeam.Remove<&NightclubCrowdController::HandleBeam>(this);
        if (!value) continue;
        player->PostProcessProjectile.Add<&NightclubCrowdController::HandleProjectile>(this);
        player->PostProcessBeam.Add<&NightclubCrowdController::HandleBeam>(this);
    }
}

void NightclubCrowdController::Panic() {
    if (m_departed) return;
    OnPanic();
    Listen(false);
    m_departed = true;
    StartRoutine(LetDancersRun());
    StartRoutine(PutOutFloors());
}

// Through the door, and on until nobody sees them any more.
Routine NightclubCrowdController::LetDancersRun() {
    constexpr float kSpeed = 10, kDoorWidth = 1.25f, kFarAway = 10, kNear = 1, kPixels = 16;
    const Vector2 place = transform()->Position();
    // Rounded to sixteenths of a unit: 3.3 becomes 53 / 16, which is 3.3125.
    const Vector2 exit(std::round(place.x * kPixels) / kPixels, std::round(place.y * kPixels) / kPixels);
    struct Runner {
        Ref<Transform> body;
        float doorX;
        bool isOut = false;
    };
    std::vector<Runner> runners;
    // A separate x for each dancer spreads them over the width of the door instead of sending them
    // through one point.
    for (Transform* dancer : Dancers) runners.push_back({dancer, Random::Range(exit.x - kDoorWidth, exit.x)});
    while (!runners.empty()) {
        const float step = kSpeed * OrvikTime::DeltaTime();
        for (Runner& runner : runners) {
            if (!runner.body) continue;
            const Vector2 at = runner.body->Position(), door(runner.doorX, exit.y);
            // First towards his place in the door, then straight down. Once he has come within one
            // unit of it, isOut stays set, so he does not turn back.
            const Vector2 next = runner.isOut ? at - Vector2(0, step) : Vector2::MoveTowards(at, door, step);
            runner.body->SetPosition(ToVector3ZUp(next));
            if (auto* picture = runner.body->GetComponent<spkSprite>()) picture->UpdateZDepth();
            runner.isOut |= Vector2::Distance(next, door) < kNear;
            if (next.y < exit.y - kFarAway) runner.body->gameObject()->Destroy();
        }
        // A destroyed dancer's reference tests false. Dropping him here is what finally ends the
        // loop, whether he ran far enough or was removed by something else.
        std::erase_if(runners, [](const Runner& runner) { return !runner.body; });
        co_await NextFrame();
    }
}

void NightclubCrowdController::SetFloorPower(float power) const {
    for (spkSprite* floor : DanceFloors) {
        if (!floor) continue;
        floor->SetUsesOverrideMaterial(true);
        floor->renderer()->OwnMaterial()->SetFloat(kPower, power);
    }
}

// Their lights flicker, and die down.
Routine NightclubCrowdController::PutOutFloors() {
    constexpr float kFlickerTime = 0.2f, kFadeTime = 0.3f, kFlicker = 0.1f;
    if (DanceFloors.empty()) co_return;
    // Read before the first write, so this is the full level. The first floor's value serves for
    // all of them.
    const float power = DanceFloors.front()->renderer()->SharedMaterial()->GetFloat(kPower);
    for (float elapsed = 0; elapsed < kFlickerTime + kFadeTime; co_await NextFrame()) {
        // Compared with the time after the step, this finds the one frame that crosses 0.2
        // seconds. The shader is changed and the animation stopped just there, even if a long
        // first frame jumps from 0 to 0.25.
        const bool wasFlickering = elapsed < kFlickerTime;
        elapsed += OrvikTime::DeltaTime();
        if (elapsed < kFlickerTime) {
            // Dark in the first half of each 0.1 seconds, lit in the second: 0.03 gives zero, 0.07
            // full power.
            SetFloorPower(std::fmod(elapsed, kFlicker) < kFlicker / 2 ? 0 : power);
            continue;
        }
        if (wasFlickering) {
            Shader* steady = ShaderCache::Acquire("Orvik/LitSpkCustomFalloffTiltedCutoutEmissive");
            for (const spkSprite* floor : DanceFloors) {
                floor->renderer()->OwnMaterial()->shader = steady;
                floor->spriteAnimator()->Stop();
            }
        }
        // At 0.35 seconds half of the fade is over, and the power is halved.
        SetFloorPower(Mathf::Lerp(power, 0, (elapsed - kFlickerTime) / kFadeTime));
    }
    SetFloorPower(0);
}
