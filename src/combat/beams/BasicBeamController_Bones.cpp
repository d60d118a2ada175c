/*
 * Runs one frame of a beam: it steps the state, moves the chain of bones, and only then looks for
 * what the beam meets, ends it there and redraws it. Straight beams slide their bones along a
 * line, or have them rebuilt from the origin when they bend, while streams let each bone fly by
 * its own velocity and emit new ones behind it. Both share the deque of bones, ordered from origin
 * to end, and the current beam distance, which caps every bone's PosX. Growth therefore comes
 * before movement, and trimming after it.
 */
#include "actors/AIActor.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/beams/BeamSearch.h"
#include "combat/guns/Gun.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"

using OrvikMathCollege::ClampAngle180, OrvikMathCollege::DegreesToVector;

std::vector<Ref<SpeculativeRigidbody>> BasicBeamController::HandleBeamFrame(const Bodies& ignoreRigidbodies,
                                                                            PixelCollider*& pixelCollider) {
    pixelCollider = nullptr;
    if (!m_beamSprite) return {};
    float aimAngle = OrvikMathCollege::Atan2Degrees(Direction);
    // An orbiting beam gets its length afresh each frame, one turn of the circle plus 30 units:
    // radius 3 gives about 48.8. Growing afterwards still caps it at the projectile's range.
    if (const auto* orbit = As<OrbitProjectileMotionModule>(ProjectileAndBeamMotionModule.Get()))
        m_currentBeamDistance = orbit->BeamOrbitRadius() * 2 * Mathf::PI + 30;
    m_beamSprite->HeightOffGround = HeightOffset + CurrentBeamHeightOffGround + OutlineHeight(ToAngle(Direction));
    TickChances();
    PlaceAt(Origin);
    // In the first frame the last aim equals this one, so no swing is measured.
    if (!m_previousAngle) m_previousAngle = aimAngle;
    float deltaTime = OrvikTime::DeltaTime();
    if (angularKnockback && deltaTime > 0)
        m_averageAngularVelocity = OrvikMathCollege::MovingAverageSpeed(
            m_averageAngularVelocity, ClampAngle180(aimAngle - *m_previousAngle) / deltaTime, deltaTime,
            angularSpeedAvgWindow);

    Search search{.ignored = ignoreRigidbodies, .penetration = penetration};
    if (StepState(aimAngle)) {
        float distance = deltaTime * BoneSpeed();
        if (boneType == BeamBoneType::Straight)
            AdvanceStraight(distance);
        else
            AdvanceStream(distance, aimAngle);
        bool isStraight = boneType == BeamBoneType::Straight;
        // Casting and drawing follow the bones, so these have to be in place and turned before the
        // search. A stream that is dissipating or disconnected keeps the angles it had.
        if (UsesBones() && (isStraight || State == BeamState::Telegraphing || State == BeamState::Firing)) {
            if (isStraight) RebuildStraight(aimAngle);
            TurnBones();
        }
        FindTargets(search);
        EndAt(search);
        if (UsesDispersalParticles) DoDispersalParticles(search.hasImpact);
        Reflect(search);
    }
    if (doesScreenDistortion) DistortScreen();
    RedrawSprite();
    // Saved only now, because EmitBones still needs the aim of the last frame and may overwrite it
    // when homing.
    m_previousAngle = aimAngle;
    UpdateTimedIgnores();
    pixelCollider = search.target.collider;
    // The hits are a member of a local, which a plain return would copy.
    return std::move(search.hits);
}

// One that sweeps upwards is drawn behind the gun, whose outline would show over it.
float BasicBeamController::OutlineHeight(float aimAngle) {
    if (!angularKnockback) return 0;
    bool isUp = aimAngle >= 25 && aimAngle <= 155;
    SetGunOutline(!isUp);
    return isUp ? -1 : 0;
}

void BasicBeamController::TickChances() {
    constexpr float kNever = -999;
    if (State == BeamState::Disconnected || !Is<PlayerController>(Owner.Get())) return;
    if (!HandleChanceTick() || m_chanceTick >= kNever) return;
    // The bones between the two ends keep their old values; new ones take the current values when
    // they are emitted or rebuilt.
    for (BeamBone* bone : {&m_bones.front(), &m_bones.back()}) {
        bone->HomingRadius = HomingRadius();
        bone->HomingAngularVelocity = HomingAngularVelocity();
    }
    m_chanceTick = 1;
}

// The frame that ends the telegraph already casts as a firing one, whereas the frame that ends the
// charge does not. Firing, dissipating and disconnected beams pass straight through.
bool BasicBeamController::StepState(float aimAngle) {
    if (State == BeamState::Charging) return StepCharge(aimAngle);
    if (State == BeamState::Telegraphing && m_telegraphTimer > telegraphTime) {
        State = BeamState::Firing;
        spriteAnimator()->Play(CurrentBeamAnimation());
        if (!muzzleAnimation.empty()) ShowMuzzle(muzzleAnimation);
    }
    return true;
}

bool BasicBeamController::StepCharge(float aimAngle) {
    bool rotates = !chargeAnimation.empty() && rotateChargeAnimation;
    if (rotates) RotateMuzzle(aimAngle);
    if (m_chargeTimer < chargeDelay) return false;
    m_beamSprite->GetComponent<Renderer>()->SetEnabled(true);
    if (rotates) RotateMuzzle(0);
    State = usesTelegraph ? BeamState::Telegraphing : BeamState::Firing;
    // A stream's bones need a place and a velocity before AdvanceStream first moves them in the
    // next frame.
    if (boneType == BeamBoneType::Projectile) LaunchBones();
    // The empty name hides the muzzle during the telegraph; StepState shows it once firing begins.
    ShowMuzzle(usesTelegraph ? std::string() : muzzleAnimation);
    return false;
}

void BasicBeamController::RotateMuzzle(float angle) {
    if (m_muzzleSprite) m_muzzleSprite->transform()->SetRotation(Quaternion::AroundZ(angle));
}

void BasicBeamController::UpdateTimedIgnores() {
    // Runs after the search, so a body whose time runs out in this frame was still on the list
    // while the beam was cast.
    for (auto& [body, seconds] : TimedIgnoreRigidbodies) seconds -= OrvikTime::DeltaTime();
    std::erase_if(TimedIgnoreRigidbodies, [](const auto& ignored) { return ignored.second <= 0; });
}

// --- How bones advance ---

// The bones run outwards and gather at the end, and new ones appear at the origin; so the texture runs along the beam.
void BasicBeamController::AdvanceStraight(float distance) {
    // A speed of zero or less means full length at once: the infinite growth is cut to the range,
    // and no bones slide.
    Grow(BoneSpeed() > 0 ? distance : Mathf::Infinity);
    if (BoneSpeed() <= 0) return;
    if (m_bones.size() < 2) return;
    for (BeamBone& bone : m_bones) bone.PosX = std::min(bone.PosX + distance, m_currentBeamDistance);
    // The first bone may have stood closer to the second than a quad, so its place is taken from
    // the second again. With quads of 0.25 and a distance of 0.6, bones at 0 and 0.25 move to 0.6
    // and 0.85, and new ones follow at 0.35, 0.1 and 0. The clamp yields exactly 0, which is what
    // ends the loop.
    m_bones.front().PosX = std::max(0.0f, m_bones[1].PosX - m_beamQuadUnitWidth);
    while (m_bones.front().PosX != 0) AddFirstBone();
    TrimFar();
    FlowTexture(distance);
}

int BasicBeamController::SubtileBefore(const BeamBone& bone) const {
    // Counts backwards and wraps: with 4 subtiles, 3 comes before 0 and 1 before 2.
    return (bone.SubtileNum <= 0 ? m_beamSpriteSubtileWidth : bone.SubtileNum) - 1;
}
void BasicBeamController::AddFirstBone() {
    const BeamBone& first = m_bones.front();
    m_bones.emplace_front(std::max(0.0f, first.PosX - m_beamQuadUnitWidth), 0, SubtileBefore(first));
}

void BasicBeamController::Grow(float distance) {
    m_currentBeamDistance = std::min(m_currentBeamDistance + distance, projectile()->baseData.range);
}

void BasicBeamController::FlowTexture(float distance) {
    // Kept within one tile: an offset of 0.1, a distance of 0.5 and a tile of 2 units give -0.15,
    // which wraps to 0.85.
    if (TileType == BeamTileType::Flowing) m_uvOffset = Mathf::Repeat(m_uvOffset - distance / m_beamSpriteUnitWidth, 1);
}

void BasicBeamController::LaunchBones() {
    for (BeamBone* bone : {&m_bones.front(), &m_bones.back()}) {
        bone->Position = Origin;
        bone->Velocity = Direction.Normalized() * projectile()->baseData.speed;
    }
}

// The bones fly on by themselves, so that a turning aim bends the beam.
void BasicBeamController::AdvanceStream(float distance, float aimAngle) {
    // Until it fires, the stream neither grows nor flies; its end bones are put back at the origin
    // each frame and so follow the aim.
    if (State == BeamState::Telegraphing) return LaunchBones();
    Grow(distance);
    if (m_bones.size() < 2) return;
    if (FlyOn(distance)) SmoothBones();
    if (interpolateStretchedBones) InterpolateBones();
    // A disconnected stream gets no new bones, so nothing ties it to the origin any more.
    if (State == BeamState::Disconnected)
        Decay();
    else
        EmitBones(distance, aimAngle);
    TrimNear();
    TrimFar();
}

bool BasicBeamController::FlyOn(float distance) {
    bool isDampened = false;
    for (BeamBone& bone : m_bones) {
        // Homing comes before the move, so that the turn already counts in this frame. The body
        // that reflected the beam is left out as a target.
        bone.ApplyHoming(ReflectedFromRigidbody);
        bone.PosX = std::min(bone.PosX + distance, m_currentBeamDistance);
        bone.Position += bone.Velocity * OrvikTime::DeltaTime();
        isDampened |= bone.HomingDampenMotion;
    }
    return isDampened;
}

void BasicBeamController::SmoothBones() {
    // Smoothing from the old values of the bone before keeps one correction from running on down
    // the beam. A bone 1 unit off the line between its neighbours ends up 0.2 off it. The first
    // and last bones stay where they are.
    Vector2 position = m_bones.front().Position, velocity = m_bones.front().Velocity;  // of the last one, as it was
    for (size_t i = 1; i + 1 < m_bones.size(); ++i) {
        BeamBone& bone = m_bones[i];
        const BeamBone& next = m_bones[i + 1];
        Vector2 oldPosition = bone.Position, oldVelocity = bone.Velocity;
        if (bone.HomingDampenMotion) {
            bone.Position = bone.Position * 0.2f + next.Position * 0.4f + position * 0.4f;
            bone.Velocity = bone.Velocity * 0.2f + next.Velocity * 0.4f + velocity * 0.4f;
        }
        position = oldPosition;
        velocity = oldVelocity;
    }
}

// Puts a bone between two that have drifted apart.
void BasicBeamController::InterpolateBones() {
    // Squared, to compare without a root: two quad widths, so 0.5 units for quads of 0.25.
    const float most = 4 * m_beamQuadUnitWidth * m_beamQuadUnitWidth;
    size_t lastAdded = 0;
    for (size_t i = 1; i < m_bones.size(); ++i) {
        const BeamBone &before = m_bones[i - 1], &after = m_bones[i];
        if ((after.Position - before.Position).SqrMagnitude() <= most) continue;
        BeamBone added(after);
        // Without a target, the next enemy it homes on counts as a new one, which marks the bone
        // for smoothing.
        added.HomingTarget = nullptr;
        added.PosX = (before.PosX + after.PosX) / 2;
        added.Velocity = (before.Velocity + after.Velocity) * 0.5f;
        added.Position = (before.Position + after.Position) * 0.5f;
        // With a neighbour on either side, the new bone lies on a curve that continues both
        // adjoining pieces; next to an end of the beam it stays at the midpoint.
        if (i >= 2 && i + 1 < m_bones.size()) {
            Vector2 leaving = (before.Position - m_bones[i - 2].Position).Normalized() * m_beamQuadUnitWidth;
            Vector2 arriving = (after.Position - m_bones[i + 1].Position).Normalized() * m_beamQuadUnitWidth;
            added.Position = OrvikMathCollege::CalculateBezierPoint(0.5f, before.Position, before.Position + leaving,
                                                                    after.Position + arriving, after.Position);
        }
        // Inserting invalidates the references to both neighbours, so they must not be used after
        // this. The extra step of the index skips the second half of the gap, so a gap gets at
        // most one bone a frame.
        m_bones.insert(m_bones.begin() + static_cast<std::ptrdiff_t>(i), added);
        lastAdded = i++;
    }
    if (lastAdded == 0) return;
    // Numbers run backwards from the bone after the last insertion, which keeps its own. With 4
    // subtiles and a 2 there, the ones before it become 1, 0, 3 and so on, and the texture stays
    // unbroken up to the far end.
    for (size_t i = lastAdded + 1; i-- > 0;) m_bones[i].SubtileNum = SubtileBefore(m_bones[i + 1]);
}

// New ones lie on the way of the first one, and their directions lead over from the last aim to this one.
void BasicBeamController::EmitBones(float distance, float aimAngle) {
    const Vector2 flownTo = m_bones.front().Position;
    // A homing beam's first bone may have left the line of the last aim, so the blend starts from
    // where it really flies.
    if (IsHoming()) m_previousAngle = ToAngle(m_bones.front().Velocity);
    auto place = [&](BeamBone& bone) {
        // Runs from 0 at the origin to 1 at the distance flown in this frame. For a distance of 1,
        // a bone at 0.25 lies a quarter of the way out, and if the aim went from 0 to 20 degrees
        // it flies at 15.
        float t = distance != 0 ? Mathf::Clamp01(bone.PosX / distance) : 0;
        bone.Position = Origin + (flownTo - Origin) * t;
        bone.Velocity =
            DegreesToVector(*m_previousAngle + ClampAngle180(aimAngle - *m_previousAngle) * (1 - t), BoneSpeed());
        bone.HomingRadius = HomingRadius();
        bone.HomingAngularVelocity = HomingAngularVelocity();
    };
    m_bones.front().PosX = std::max(0.0f, m_bones[1].PosX - m_beamQuadUnitWidth);
    place(m_bones.front());
    while (m_bones.front().PosX != 0) {
        AddFirstBone();
        place(m_bones.front());
    }
    FlowTexture(distance);
}

void BasicBeamController::Decay() {
    // Bones that the moving start overtakes are pulled along to it, so that the order holds and
    // TrimNear can drop them.
    if (decayNear > 0) {
        float start = m_bones.front().PosX += decayNear * OrvikTime::DeltaTime();
        for (size_t i = 1; i < m_bones.size() && m_bones[i].PosX < start; ++i) m_bones[i].PosX = start;
    }
    if (decayFar > 0) {
        // Grow has already lengthened the beam in this frame, so the end retreats from there.
        // Bones past the new end are drawn back to it, for TrimFar to thin out.
        m_currentBeamDistance -= decayFar * OrvikTime::DeltaTime();
        for (size_t i = m_bones.size(); i-- > 0 && m_bones[i].PosX >= m_currentBeamDistance;)
            m_bones[i].PosX = m_currentBeamDistance;
    }
}

// Of the bones gathered at the start one remains, and the beam never falls below two, which the
// advancing code relies on.
void BasicBeamController::TrimNear() {
    const float start = m_bones.front().PosX;
    while (m_bones.size() >= 3 && m_bones[1].PosX <= start) m_bones.pop_front();
}
void BasicBeamController::TrimFar() {
    while (m_bones.size() >= 3 && m_bones[m_bones.size() - 2].PosX >= m_currentBeamDistance) m_bones.pop_back();
}

// --- Straight ones that bend: they home or follow a motion module ---

void BasicBeamController::RebuildStraight(float aimAngle) {
    constexpr float kUsualSpeed = 40;
    // A beam that stands at once has no usable speed, and the step time below needs a positive
    // one. At 40 units a second, a quad of 0.25 takes 0.00625 seconds.
    const float speed = BoneSpeed() > 0 ? BoneSpeed() : kUsualSpeed;
    const float stepTime = m_beamQuadUnitWidth / speed;
    auto* orbit = As<OrbitProjectileMotionModule>(ProjectileAndBeamMotionModule.Get());
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    Vector2 position = Origin;
    float angle = aimAngle;
    // The whole path is traced anew in each frame, so nothing stored in the bones survives,
    // targets included; only the beam distance carries over.
    m_bones.clear();
    m_bones.emplace_back(0, position, DegreesToVector(angle, speed));
    while (m_bones.back().PosX < m_currentBeamDistance) {
        BeamBone& bone =
            m_bones.emplace_back(std::min(m_bones.back().PosX + m_beamQuadUnitWidth, m_currentBeamDistance), position,
                                 DegreesToVector(angle, speed));
        bone.HomingRadius = HomingRadius();
        bone.HomingAngularVelocity = HomingAngularVelocity();
        // Each bone stands for a moment of flight, so it turns by the step time and not by the
        // frame's.
        bone.ApplyHoming(nullptr, stepTime);
        bone.Position += bone.Velocity * stepTime;
        position = bone.Position;
        // The offset moves the start of the next bone, so offsets add up along the beam.
        if (orbit) position += orbit->GetBoneOffset(bone, this, projectile()->Inverted);
        angle = ToAngle(bone.Velocity);
        int x = Mathf::TruncateToInt(position.x), y = Mathf::TruncateToInt(position.y);
        if (dungeon && bone.PosX > IgnoreTilesDistance && dungeon->data->isWall(x, y) &&
            !dungeon->data->isAnyFaceWall(x, y))
            m_currentBeamDistance = bone.PosX;
    }
}

void BasicBeamController::TurnBones() {
    for (size_t i = 0; i < m_bones.size(); ++i) {
        // Adding the unit directions of the pieces before and after gives the angle halfway
        // between them: one going right and one going up make 45 degrees. An end bone has just one
        // piece to follow, and when the sum is zero the angle falls back to 0.
        Vector2 sum;
        if (i + 1 < m_bones.size()) sum += (m_bones[i + 1].Position - m_bones[i].Position).Normalized();
        if (i > 0) sum += (m_bones[i].Position - m_bones[i - 1].Position).Normalized();
        m_bones[i].RotationAngle = sum == Vector2() ? 0 : OrvikMathCollege::Atan2Degrees(sum);
    }
}
