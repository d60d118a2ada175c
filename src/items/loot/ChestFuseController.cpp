/*
 * Shortens a chain of tiled sprites to the part that is not burnt yet and throws sparks at its
 * end. SetFuseCompletion turns the progress into a remaining length, walks the segments until that
 * length falls within one, and lets Burn cut that segment and return the place of the flame. The
 * full length is measured once, before the first cut, and the fraction of a spark left over is
 * carried between calls.
 */
#include "items/loot/ChestFuseController.h"

#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "engine/math/Mathf.h"
#include "render/spkTiledSprite.h"
#include "world/effects/GlobalSparksDoer.h"

CLASS(ChestFuseController, Component, fuseSegmentsInOrderOfAppearance);

void ChestFuseController::CalcLength() {
    totalLength = 0;
    for (const spkTiledSprite* segment : fuseSegmentsInOrderOfAppearance) totalLength += segment->dimensions().x;
}

std::optional<Vector2> ChestFuseController::SetFuseCompletion(float t) {
    // The negative start value means not measured yet. Measuring again later would add up widths
    // that Burn has already cut, and the fuse would burn too fast.
    if (totalLength < 0) CalcLength();
    // With segments of 32 and 16 pixels and t at 0.25, 36 of 48 pixels remain: the first takes 32
    // of them and the second is cut to 4.
    float remaining = Mathf::Clamp01(1 - t) * totalLength;
    for (spkTiledSprite* segment : fuseSegmentsInOrderOfAppearance) {
        float width = segment->dimensions().x;
        if (width >= remaining) return Burn(segment, remaining);
        remaining -= width;
    }
    // Reached when there are no segments, or when t goes back, since cut segments do not grow
    // again.
    return {};
}

std::optional<Vector2> ChestFuseController::Burn(spkTiledSprite* segment, float length) {
    constexpr float kSparksPerSecond = 30;
    Vector2 size(length, segment->dimensions().y);
    segment->SetDimensions(size);
    // At 60 frames a second this adds half a spark per frame. The whole part is spent and the rest
    // kept, so one spark comes every second frame instead of none.
    m_accumParticles += OrvikTime::DeltaTime() * kSparksPerSecond;
    int count = Mathf::FloorToInt(m_accumParticles);
    m_accumParticles -= static_cast<float>(count);

    Quaternion rotation = segment->transform()->Rotation();
    // Sizes are in pixels, 16 to a unit. The offset is turned with the segment, so the tip is
    // right for upright pieces too.
    Vector2 tip = segment->transform()->Position() + rotation * Vector3(size) / 16;
    float raised = rotation == Quaternion() ? -0.0625f : 0;
    GlobalSparksDoer::DoRandomParticleBurst(count, ToVector3ZisY(tip + Vector2(-0.125f, raised - 0.125f)),
                                            ToVector3ZisY(tip + Vector2(0, raised)), Vector3::Up(), 180, 0.25f, {}, {},
                                            Color::Yellow());
    return tip;
}
