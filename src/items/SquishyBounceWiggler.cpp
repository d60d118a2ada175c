/*
 * Plays an endless loop of five poses on a sprite by rewriting the corners of its mesh and moving
 * its outline copies to match. WhenStarted measures the sprite and starts Wiggle, which takes each
 * pose from PoseAt and hands it to Apply. SetWiggleHold only sets a flag, changes the layer and
 * resets the sprite; the loop itself sees the flag when the current pose is over, and then stays
 * in the first pose.
 */
#include "items/SquishyBounceWiggler.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

CLASS(SquishyBounceWiggler, OrvikBehaviour);

void SquishyBounceWiggler::WhenStarted() {
    if (!sprite()) return SetEnabled(false);
    // Sixteen pixels make one unit, so a sprite 0.875 wide counts as 14 pixels. PoseAt and Apply
    // depend on this having been measured.
    m_spriteDimensions = ToIntVector2(Vector2(sprite()->GetBounds().Size()) * 16, VectorConversions::Round);
    SnapToPixels();
    // The body is set up again because the object may just have been moved onto the pixel grid.
    if (specRigidbody()) specRigidbody()->Reinitialize();
    SetLayerRecursively(gameObject(), Layers::Unpixelated);
    StartRoutine(Wiggle());
}

void SquishyBounceWiggler::SetWiggleHold(bool wiggleHold) {
    // Only a real change goes on, so repeated calls don't set the layers or the mesh again.
    if (wiggleHold == m_wiggleHold) return;
    m_wiggleHold = wiggleHold;
    SetLayerRecursively(gameObject(), wiggleHold ? Layers::FG_Critical : Layers::Unpixelated);
    if (wiggleHold) ResetWiggle();
}

SquishyBounceWiggler::Pose SquishyBounceWiggler::PoseAt(int number) const {
    // Two pixels less in one direction.
    float thin = 1 - 2.0f / static_cast<float>(m_spriteDimensions.x);
    // With a height of 16 pixels this is 0.875, which leaves 14.
    float low = 1 - 2.0f / static_cast<float>(m_spriteDimensions.y);
    const Pose poses[] = {
        {0, {1, 1}, 0.8f}, {-3, {1, low}, 0.1f}, {1, {thin, 1}, 0.1f}, {2, {1, 1}, 0.1f}, {-1, {1, 1}, 0.1f}};
    // The number must be from 0 to 4. Pose 0 is the rest of 0.8 seconds; the other four take 0.1
    // each, so a round lasts about 1.2 seconds.
    return poses[number];
}

Routine SquishyBounceWiggler::Wiggle() {
    for (int number = 0;; number = (number + 1) % 5) {
        // A hold that came during poses 1 to 4 sends the loop back to the rest, which also brings
        // the outline back into shape.
        if (m_wiggleHold) number = 0;
        Pose pose = PoseAt(number);
        Apply(pose);
        co_await During(pose.seconds, [&] {
            // The rest is left out, so the object's position isn't touched while it lies still.
            if (number > 0) SnapToPixels();
        });
        while (number == 0 && m_wiggleHold) co_await NextFrame();
    }
}

void SquishyBounceWiggler::SnapToPixels() {
    transform()->SetPosition(OrvikUtility::QuantizeVector(transform()->Position()));
}

void SquishyBounceWiggler::Apply(const Pose& pose) {
    // Half of what the squeeze takes off, in pixels, to keep the sprite centred. The thin pose
    // loses two pixels, so this is 1 at any width.
    float inwards = (1 - pose.scale.x) / 2 * static_cast<float>(m_spriteDimensions.x);
    Vector2 translation = Vector2(inwards, pose.up) / 16;
    ShapeSprite(translation, pose.scale);
    ShapeOutline(translation, pose.scale);
    sprite()->UpdateZDepth();
}

void SquishyBounceWiggler::ShapeSprite(Vector2 translation, Vector2 scale) {
    const spkSpriteDefinition* picture = sprite() ? sprite()->GetCurrentSpriteDef() : nullptr;
    auto* shown = GetComponent<MeshRenderer>();
    if (!picture || !shown || !shown->mesh) return;
    std::array<Vector3, 4> corners = picture->ConstructExpensivePositions();
    // The depth of a corner changes with its height when the sprite is tilted: down for a
    // perpendicular one, up for another, and not at all without tilt.
    float lean = !sprite()->ShouldDoTilt() ? 0 : sprite()->IsPerpendicular() ? -1 : 1;
    for (Vector3& corner : corners) {
        // With corners at x 0 and 1 and the thin pose of a 16 pixel sprite, they land at 0.0625
        // and 0.9375, one pixel in from either side.
        Vector2 place = translation + scale * corner;
        corner = {place.x, place.y, corner.z + lean * place.y};
    }
    shown->mesh->SetVertices(corners);
    shown->mesh->RecalculateBounds();
}

void SquishyBounceWiggler::ShapeOutline(Vector2 translation, Vector2 scale) {
    std::vector<spkBaseSprite*> outlines = SpriteOutlineManager::GetOutlineSprites(sprite());
    for (size_t i = 0; i < outlines.size(); ++i) {
        // Skipping keeps the index, so the copies that remain still get their own direction.
        if (!outlines[i]) continue;
        // One of four copies lies a pixel aside.
        Vector2 aside = outlines.size() > 1 ? IntVector2::Cardinals()[i].ToVector2() / 16 : Vector2();
        Vector2 place = scale * (translation + aside);
        Transform* outline = outlines[i]->gameObject()->transform();
        outline->SetLocalScale({scale.x, scale.y, 1});
        // The depth is kept, as only the place in the plane belongs to the pose.
        outline->SetLocalPosition({place.x, place.y, outline->LocalPosition().z});
    }
}
