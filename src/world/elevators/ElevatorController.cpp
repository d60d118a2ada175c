/*
 * Takes an elevator car through landing, opening, closing and leaving, and prepares the cells of
 * its shaft. Drop lowers the car, and from there each clip has a handler for its end that starts
 * the next stage, up to WhenDoorsAreOpen. CloseDoors leads in the same way to WhenDoorsAreClosed,
 * from which a derived class can call SendCarAway. Two sets of sprites, swapped at the landing,
 * show the place before and after it.
 */
#include "world/elevators/ElevatorController.h"

#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/breakables/BreakableChunk.h"

CLASS(ElevatorController, DungeonPlaceableBehaviour, elevatorAnimator, floorAnimator, priorSprites, postSprites,
      chunker, spawnTransform, elevatorFloor, crumblyBumblyAnimator, smokeAnimator, elevatorDescendAnimName,
      elevatorOpenAnimName, elevatorCloseAnimName, elevatorDepartAnimName, arrivalShake, doorOpenShake, doorCloseShake,
      departureShake);

// --- The shaft ---

void ElevatorController::ForShaftCells(int rows, const std::function<void(CellData& cell)>& doThis) const {
    constexpr int kWidth = 6, kLowestRow = -2;
    // With the elevator at (10, 20) and 8 rows, this covers x from 10 to 15 and y from 18 to 25.
    // Places without a cell are skipped.
    Vector2 corner = XY(transform()->Position()) + Vector2(0, kLowestRow);
    for (int x = 0; x < kWidth; ++x)
        for (int y = 0; y < rows; ++y)
            if (CellData* cell = GetCell(corner + Vector2(static_cast<float>(x), static_cast<float>(y)))) doThis(*cell);
}

// A pit into which nobody falls, and which the elevator itself draws.
void ElevatorController::ConfigureOnPlacement(RoomHandler*) {
    ForShaftCells(8, [](CellData& cell) { cell.cellVisualData.precludeAllTileDrawing = true; });
    // Only the lower six of the eight undrawn rows become a pit. It stays harmless until somebody
    // clears fallingPrevented.
    ForShaftCells(6, [](CellData& cell) {
        cell.type = CellType::PIT;
        cell.fallingPrevented = true;
    });
}

void ElevatorController::UseCutoutShader(spkSprite* sprite, const spkSprite* source) {
    auto* renderer = sprite->GetComponent<MeshRenderer>();
    sprite->SetUsesOverrideMaterial(true);
    // Comes before the shader is set, since assigning a material afterwards would replace the one
    // that was changed.
    if (source) renderer->SetSharedMaterial(source->GetComponent<MeshRenderer>()->SharedMaterial());
    renderer->OwnMaterial()->shader = ShaderCache::Acquire("spk/CutoutVertexColorTilted");
}

void ElevatorController::ShowBeforeLanding(bool isBefore) {
    for (const spkSprite* sprite : priorSprites) sprite->GetComponent<MeshRenderer>()->SetEnabled(isBefore);
    for (const spkSprite* sprite : postSprites) sprite->GetComponent<MeshRenderer>()->SetEnabled(!isBefore);
}

std::vector<spkSpriteAnimator*> ElevatorController::ShaftProps() const { return {floorAnimator}; }

bool ElevatorController::HoldsAll(const SpeculativeRigidbody& floor,
                                  const std::vector<Ref<PlayerController>>& players) {
    // Dead players and empty references do not hold things up, and an empty list counts as all
    // aboard. The others are judged by the bottom centre of their sprite, where they stand.
    return std::ranges::all_of(players, [&](const Ref<PlayerController>& player) {
        return !player || player->healthHaver()->IsDead() ||
               floor.ContainsPoint(player->sprite()->WorldBottomCenter(), CollisionMask::All, true);
    });
}

void ElevatorController::Shake(const ScreenShakeSettings& settings, float delay, std::optional<Vector2> origin) {
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera) return;
    if (delay > 0)
        camera->DoDelayedScreenShake(settings, delay, origin);
    else
        camera->DoScreenShake(settings, origin);
}

// --- The car ---

Routine ElevatorController::Drop(float duration) {
    constexpr float kHeight = 20;
    Ref self = this;  // the players may leave the floor meanwhile
    elevatorAnimator->gameObject()->SetActive(true);
    Transform* car = elevatorAnimator->transform();
    Vector3 place = car->Position();
    // The sprites of the props are noted before the car is reset and set again afterwards, so that
    // they look unchanged until the landing.
    std::vector<std::pair<spkBaseSprite*, int>> shown;
    for (const spkSpriteAnimator* prop : ShaftProps()) shown.emplace_back(prop->Sprite(), prop->Sprite()->spriteId());
    elevatorFloor->SetActive(false);
    elevatorAnimator->Play(elevatorDescendAnimName);
    // The clip is not left running: the car keeps a still frame while the loop below moves it.
    elevatorAnimator->StopAndResetFrame();
    ShowBeforeLanding(true);
    for (auto [sprite, id] : shown) sprite->SetSprite(id);

    for (float elapsed = 0;;) {
        elapsed += OrvikTime::DeltaTime();
        // With a duration of 0.2, the car is 15 above its place after 0.05 seconds. The duration
        // is a divisor and must be above zero.
        car->SetPosition(place + Vector3(0, Mathf::Lerp(kHeight, 0, elapsed / duration)));
        WhenCarMoves();
        // Leaves before the wait, so the landing happens in the same frame in which the car
        // arrives.
        if (elapsed >= duration) break;
        co_await NextFrame();
        // The car pointer and the members may be used again only after this check.
        if (!self) co_return;
    }

    Shake(arrivalShake);
    // The doors open when the default clip ends, so it must be one that does end.
    elevatorAnimator->AnimationCompleted.Add<&ElevatorController::HandleLanded>(this);
    elevatorAnimator->Play(elevatorAnimator->DefaultClip());
    ShowBeforeLanding(false);
    // The shaft is six cells wide, so an offset of 3 in x is its middle.
    if (chunker) chunker->Trigger(true, transform()->Position() + Vector3(3, 3, 3));
    for (spkSpriteAnimator* prop : ShaftProps()) prop->Play(prop->DefaultClip());
}

void ElevatorController::HandleLanded(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // All clips of the car report their end through this one event. A handler left in place would
    // run again after the opening clip and open the doors once more.
    animator->AnimationCompleted.Remove<&ElevatorController::HandleLanded>(this);
    OpenDoors();
}

void ElevatorController::OpenDoors() {
    // Drop switched the floor off for the fall, so it has to be brought back before anybody steps
    // out.
    elevatorFloor->SetActive(true);
    if (auto* picture = elevatorFloor->GetComponent<MeshRenderer>()) picture->SetEnabled(true);
    smokeAnimator->gameObject()->SetActive(true);
    smokeAnimator->PlayAndDisableObject();
    Shake(doorOpenShake);
    elevatorAnimator->AnimationCompleted.Add<&ElevatorController::HandleOpened>(this);
    elevatorAnimator->Play(elevatorOpenAnimName);
}

void ElevatorController::HandleOpened(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // Left in place, this would also answer the end of the closing clip and report the doors as
    // open.
    animator->AnimationCompleted.Remove<&ElevatorController::HandleOpened>(this);
    WhenDoorsAreOpen();
}

void ElevatorController::CloseDoors() {
    Shake(doorCloseShake);
    // Added before the clip starts, so its end cannot be missed.
    elevatorAnimator->AnimationCompleted.Add<&ElevatorController::HandleClosed>(this);
    elevatorAnimator->Play(elevatorCloseAnimName);
}

void ElevatorController::HandleClosed(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    animator->AnimationCompleted.Remove<&ElevatorController::HandleClosed>(this);
    WhenDoorsAreClosed();
}

void ElevatorController::SendCarAway() {
    // The floor vanishes at once, the car only when its clip is over. Drop makes the car active
    // again for another arrival.
    elevatorFloor->SetActive(false);
    elevatorAnimator->PlayAndDisableObject(elevatorDepartAnimName);
}
