/*
 * Moves an arm in time with the body's animation and cuts its sprites off below the lower edge of
 * the body's main collider. At the start the balls and the hand get their clippers, and the arm
 * subscribes to the body's sprite changes. From then on each change sets the height of the
 * shoulder and, through the clippers' transforms, of the joints. Clipping is switched for the
 * joints and the hand separately.
 */
#include "bosses/dragon/VivOdiArmController.h"

#include "bosses/dragon/VivOdiController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/effects/TileSpriteClipper.h"

CLASS(VivOdiArmController, OrvikBehaviour, shoulder, balls, hand, offsets);

static TileSpriteClipper* ClipperOf(GameObject* part, float clipY) {
    GameObject* picture = part->GetComponentInChildren<spkBaseSprite>(true)->gameObject();
    auto* clipper = picture->GetComponent<TileSpriteClipper>();
    if (!clipper) clipper = picture->AddComponent<TileSpriteClipper>();
    clipper->doOptimize = true;
    clipper->updateEveryFrame = true;
    clipper->clipMode = TileSpriteClipper::ClipMode::ClipBelowY;
    clipper->clipY = clipY;
    return clipper;
}

void VivOdiArmController::WhenStarted() {
    const auto* body = transform()->Parent()->GetComponent<VivOdiController>();
    // Initialized first, so that the edge is read from a collider that is set up, whichever of the
    // two components starts first.
    body->specRigidbody()->Initialize();
    const float edge = body->specRigidbody()->PrimaryPixelCollider()->UnitBottom();
    for (GameObject* ball : balls) armSpriteClippers.emplace_back(ClipperOf(ball, edge));
    handSpriteClipper = ClipperOf(hand, edge);
    // The hand starts unclipped, while the balls' clippers keep the state they have.
    UnclipHandSprite();
    shoulderSprite = shoulder->GetComponentInChildren<spkBaseSprite>(true);
    body->sprite()->SpriteChanged.Add<&VivOdiArmController::BodySpriteChanged>(this);
}

void VivOdiArmController::SetClipArmSprites(bool clip) {
    for (TileSpriteClipper* clipper : armSpriteClippers) clipper->SetEnabled(clip);
}

void VivOdiArmController::SetClipHandSprite(bool clip) {
    if (handSpriteClipper) handSpriteClipper->SetEnabled(clip);
}

// The joints follow the shoulder, the less the farther they are.
void VivOdiArmController::BodySpriteChanged(spkBaseSprite* body) {
    const spkSpriteAnimator* animator = body->GetComponent<spkSpriteAnimator>();
    const spkSpriteAnimationClip* clip = animator ? animator->currentClip.Get() : nullptr;
    if (!clip || offsets.empty()) return;
    const int count = static_cast<int>(offsets.size());
    // Spreads the offsets over the clip, whatever its length: frame 5 of 12 with six offsets gives
    // 5 * 6 / 12 = 2, and the default offset there, -5, puts the shoulder at -5 / 16 = -0.3125
    // units.
    const int step = animator->CurrentFrame() * count / static_cast<int>(clip->frames.size());
    Vector3 place = shoulderSprite->transform()->LocalPosition();
    place.y = offsets[std::min(step, count - 1)] / 16.0f;
    shoulderSprite->transform()->SetLocalPosition(place);
    // The extra one keeps the last joint moving a little: with three balls they get 0.75, 0.5 and
    // 0.25 of the shoulder's height.
    const float joints = static_cast<float>(armSpriteClippers.size() + 1);
    for (size_t i = 0; i < armSpriteClippers.size(); ++i)
        armSpriteClippers[i]->transform()->SetLocalPosition(
            {place.x, place.y * (1 - static_cast<float>(i + 1) / joints), place.z});
}
