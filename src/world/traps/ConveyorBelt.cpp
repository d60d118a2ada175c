/*
 * Lays out a conveyor belt from a few tiled sprites and moves the bodies that stand on it in step
 * with its animation. The start caches the velocity, sizes the parts and the collider, and a
 * routine then hooks up the trigger handlers a frame later. Those handlers keep the list of
 * carried bodies, and each frame goes through that list with one step that is the same for all of
 * them. The step is taken from the clip time of the first module, so that picture and passengers
 * move together.
 */
#include "world/traps/ConveyorBelt.h"

#include "actors/GameActor.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "items/FlagItems.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"

CLASS(ConveyorBelt, DungeonPlaceableBehaviour, ConveyorWidth, ConveyorHeight, VelocityX, VelocityY, IsHorizontal,
      ShadowObjects, ModuleAnimators, NegativeVelocityAnims, PositiveVelocityAnims);

static constexpr int kAllLayers = 0x7fffffff;
static constexpr float kPixels = 16;  // of a cell

// Marks each cell under the belt, 12 of them for a belt of 4 by 3, counted from the rounded
// position as the lower left corner. Places outside the map or without a cell are passed over.
void ConveyorBelt::PostFieldConfiguration(RoomHandler*) {
    DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const IntVector2 corner = ToIntVector2(transform()->Position(), VectorConversions::Round);
    for (int x = 0; static_cast<float>(x) < ConveyorWidth; ++x)
        for (int y = 0; static_cast<float>(y) < ConveyorHeight; ++y) {
            const IntVector2 place = corner + IntVector2(x, y);
            CellData* cell = data.CheckInBoundsAndValid(place) ? data[place] : nullptr;
            if (!cell) continue;
            cell->containsTrap = true;
            cell->cellVisualData.RequiresPitBordering = true;
        }
}

void ConveyorBelt::WhenStarted() {
    // Read once: a later change of VelocityX or VelocityY does not reach the running belt.
    m_velocity = {VelocityX, VelocityY};
    LayOut();
    StartRoutine(HookUp());
}

// --- Its parts ---

// Places count along the belt and across it, so that both kinds of belts are laid out alike.
void ConveyorBelt::Put(spkBaseSprite* part, float along, float across) const {
    // Offsets are in cells from the belt's own position. Along 0 and across 2 is two cells to the
    // right on a vertical belt, and two cells up on a horizontal one.
    const Vector2 offset = IsHorizontal ? Vector2(along, across) : Vector2(across, along);
    part->transform()->SetPosition(transform()->Position() + Vector3(offset));
}
// Sizes are in pixels here, while Put counts in cells. A part that is not a tiled sprite keeps its
// size.
void ConveyorBelt::Stretch(spkBaseSprite* part, float along, float across) const {
    if (auto* tiled = As<spkTiledSprite>(part))
        tiled->SetDimensions(IsHorizontal ? Vector2(along, across) : Vector2(across, along));
}

void ConveyorBelt::LayOut() {
    constexpr float kFrameInset = 0.3125f;
    const float width = std::floor(ConveyorWidth), height = std::floor(ConveyorHeight);
    const float length = IsHorizontal ? width : height, breadth = IsHorizontal ? height : width;
    // The two edge strips take one cell each and the middle takes the rest. A vertical belt of 4
    // by 3 has length 3 and breadth 4, so the strips are 16, 32 and 16 pixels broad and begin at
    // 0, 1 and 3.
    const float middle = kPixels * (breadth - 2);

    const float places[] = {0, 1, breadth - 1}, breadths[] = {kPixels, middle, kPixels};
    for (int i = 0; i < 3; ++i) {
        spkBaseSprite* module = ModuleAnimators[i]->Sprite();
        Put(module, 0, places[i]);
        Stretch(module, length * kPixels, breadths[i]);
        module->UpdateZDepth();
    }
    // Pieces 0 to 2 lie at the start of the belt and 3 to 5 in its last cell, each three in the
    // order edge, middle, edge. Only piece 4, the middle of the far end, is moved on by the frame
    // inset: with length 3 it lies at 2.3125 instead of 2.
    for (int i = 0; i < 6; ++i) {
        spkBaseSprite* piece = ShadowObjects[i];
        const bool isMiddle = i % 3 == 1;
        const float end = i < 3 ? 0 : length - 1;
        Put(piece, isMiddle && i > 3 ? end + kFrameInset : end, places[i % 3]);
        if (isMiddle) Stretch(piece, kPixels, middle);
        piece->SetIsPerpendicular(false);
        piece->UpdateZDepth();
    }

    constexpr int kInset = 4;  // of the edges along the belt
    SpeculativeRigidbody& body = *specRigidbody();
    PixelCollider& area = *body.PrimaryPixelCollider();
    // The collider is narrower than the picture across the belt and has its full length. The
    // vertical belt of 4 by 3 gets 56 by 48 pixels, set in by 4, so 4 pixels stay free on both
    // sides.
    area.ColliderGenerationMode = PixelCollider::PixelColliderGeneration::Manual;
    area.ManualWidth = static_cast<int>(width * kPixels) - (IsHorizontal ? 0 : 2 * kInset);
    area.ManualHeight = static_cast<int>(height * kPixels) - (IsHorizontal ? 2 * kInset : 0);
    (IsHorizontal ? area.ManualOffsetY : area.ManualOffsetX) = kInset;
    body.Reinitialize();
    body.RegenerateColliders = true;
}

// The handlers are added only after the collider from LayOut has been regenerated and the body's
// position updated, one frame after the start.
Routine ConveyorBelt::HookUp() {
    co_await NextFrame();
    SpeculativeRigidbody* body = specRigidbody();
    body->RegenerateColliders = true;
    PhysicsEngine::UpdatePosition(body);
    body->OnEnterTrigger.Add<&ConveyorBelt::OnEnterTrigger>(this);
    body->OnExitTrigger.Add<&ConveyorBelt::OnExitTrigger>(this);
    co_await Seconds(0.5f);
    PhysicsEngine::UpdatePosition(body);
}

// --- What it carries ---

void ConveyorBelt::OnEnterTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    // A body may enter more than once, but is listed and registered only once, so that a single
    // exit undoes both.
    if (std::find(m_rigidbodiesOnPlatform.begin(), m_rigidbodiesOnPlatform.end(), body) !=
        m_rigidbodiesOnPlatform.end())
        return;
    auto* player = As<PlayerController>(body->gameActor());
    // Asked only on entering. Such a player is never listed, so the exit finds nothing to undo.
    if (player && PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<HeavyBootsItem>)) return;
    m_rigidbodiesOnPlatform.emplace_back(body);
    specRigidbody()->RegisterCarriedRigidbody(body);
}

// The list and the registration change together. Erasing gives 0 for a body that was turned away,
// and then nothing is deregistered.
void ConveyorBelt::OnExitTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody*) {
    if (std::erase(m_rigidbodiesOnPlatform, body) > 0 && specRigidbody())
        specRigidbody()->DeregisterCarriedRigidbody(body);
}

void ConveyorBelt::EachFrame() {
    // Only the sign of this counts later. A horizontal part goes before a vertical one, and
    // PixelStep chooses its axis in the same way.
    const float direction = m_velocity.x != 0 ? m_velocity.x : m_velocity.y;
    for (size_t i = 0; i < ModuleAnimators.size(); ++i)
        if (ModuleAnimators[i]) Animate(*ModuleAnimators[i], i, direction);
    const IntVector2 step = PixelStep(direction);
    for (SpeculativeRigidbody* body : m_rigidbodiesOnPlatform)
        if (body) Carry(*body, step);
}

// One round of the clip takes 4 / speed seconds, however many frames it has. With speed 2 and 8
// frames this gives 4 frames per second, so 2 seconds a round. Without a clip it is 0, which
// leaves the rate alone in Animate and the step at zero.
float ConveyorBelt::FramesPerSecond(const spkSpriteAnimator& module) const {
    constexpr float kStepsPerFrame = 4;
    const spkSpriteAnimationClip* clip = module.currentClip;
    return clip ? m_velocity.Magnitude() * static_cast<float>(clip->frames.size()) / kStepsPerFrame : 0;
}

void ConveyorBelt::Animate(spkSpriteAnimator& module, size_t index, float direction) const {
    if (const float fps = FramesPerSecond(module); fps > 0) module.SetClipFps(fps);
    if (direction == 0) return;
    const std::string& clip = direction > 0 ? PositiveVelocityAnims[index] : NegativeVelocityAnims[index];
    // A clip that already runs is left alone, otherwise it would be started anew each frame.
    if (!module.IsPlaying(clip)) module.Play(clip);
}

// Whole pixels, two for each frame of the animation that begins now.
IntVector2 ConveyorBelt::PixelStep(float direction) const {
    constexpr int kPixelsPerFrame = 2;
    const spkSpriteAnimator& module = *ModuleAnimators.front();
    if (direction == 0) return {};
    // The clip time counts in frames, so the step is zero until it passes a whole number. From 2.9
    // at 4 frames per second, 0.05 seconds lead to 3.1: one frame begins and the step is 2 pixels.
    // From 2.2 they lead to 2.4, and nothing moves.
    const float next = module.clipTime + FramesPerSecond(module) * OrvikTime::DeltaTime();
    const int pixels = kPixelsPerFrame * (static_cast<int>(next) - static_cast<int>(module.clipTime));
    // The sign comes after the rounding, so that both directions move equally far.
    const int signedPixels = direction > 0 ? pixels : -pixels;
    return m_velocity.x != 0 ? IntVector2(signedPixels, 0) : IntVector2(0, signedPixels);
}

void ConveyorBelt::Carry(SpeculativeRigidbody& body, IntVector2 step) const {
    const Vector2 center = body.UnitCenter();
    // A body whose middle has left the belt is not moved, even if its edge still touches, unless
    // the cell below its middle supports falling.
    if (!GameManager::Instance()->Dungeon()->CellSupportsFalling(center) &&
        !specRigidbody()->ContainsPoint(center, kAllLayers, true))
        return;
    // Bodies without an actor get the belt's velocity on top of their own. Actors get the whole
    // pixels, and only while they are on the ground.
    if (!body.gameActor())
        body.Velocity += m_velocity;
    else if (body.gameActor()->IsGrounded())
        body.ImpartedPixelsToMove = step;
}
