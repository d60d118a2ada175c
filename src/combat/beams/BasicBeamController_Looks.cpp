/*
 * Gives a beam its looks: a strip of textured quads, particles shed along its length, and a
 * distortion of the screen. RedrawSprite sets the length of the tiled sprite in pixels, and
 * SetTiledSpriteGeom fills the vertices through a Strip that lives for one call. The Strip goes
 * tile by tile and quad by quad with running cursors for vertex, bone, distance and texture, so
 * quads have to be built in order from the start of the beam. Particles and distortion read the
 * same distance and direction but touch no vertices.
 */
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/GlobalDispersalParticleManager.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "render/ShaderCache.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

// The length is given in pixels, sixteen to a unit, so 5.5 units make 88, and a negative distance
// counts as 0. When the size is unchanged the build is forced, because bones and direction may
// have changed although the length has not.
void BasicBeamController::RedrawSprite() {
    Vector2 size(std::max(0.0f, m_currentBeamDistance) * 16, m_beamSprite->dimensions().y);
    if (size == m_beamSprite->dimensions())
        m_beamSprite->ForceBuild();
    else
        m_beamSprite->SetDimensions(size);
    m_beamSprite->UpdateZDepth();
}

// --- The strip: quads side by side, as many as fit into a tile of the texture and then from its beginning again ---

struct BasicBeamController::Strip {
    // The spans and the definition are borrowed, so a Strip must not outlive the call that made
    // it.
    const BasicBeamController& beam;
    std::span<Vector3> positions;
    std::span<Vector2> uvs;
    const spkSpriteDefinition* definition;
    Vector3 scale;

    int quadsPerTile, quads, tiles;
    float length, quadLength;

    size_t bone = 0, vertex = 0;
    float x = 0;  // along the beam
    float u = 0;  // in the tile

    Strip(const BasicBeamController& beam, std::span<Vector3> positions, std::span<Vector2> uvs,
          const spkSpriteDefinition* definition, Vector3 scale, float pixels)
        : beam(beam), positions(positions), uvs(uvs), definition(definition), scale(scale) {
        const int quadPixels = beam.m_beamQuadPixelWidth;
        const float texel = definition->texelSize.x;
        // Whole quads only: a picture 70 pixels wide with quads of 16 gives 4. The lower limit of
        // 1 keeps the divisions by this number valid when a quad is wider than the picture.
        quadsPerTile = std::max(1, Mathf::RoundToInt(definition->untrimmedBoundsDataExtents.x / texel) / quadPixels);
        quads = static_cast<int>(positions.size()) / 4;
        // Rounded up, so 10 quads at 4 to a tile need 3 tiles, one of them partly filled.
        tiles = (quads + quadsPerTile - 1) / quadsPerTile;
        if (IsFlowing() && quads > 0) tiles = CountFlowingTiles();
        length = scale.x * pixels * texel;
        quadLength = scale.x * texel * static_cast<float>(quadPixels);
    }

    bool IsFlowing() const { return beam.TileType == BeamTileType::Flowing; }
    // A tile begins with each bone of number 0, and with the first one.
    int CountFlowingTiles() const {
        // The last bone only closes the last quad and is not looked at. Bones numbered 2, 3, 0, 1,
        // 2, 3, 0 give two tiles, not three.
        int count = 1;
        for (size_t i = 1; i + 1 < beam.m_bones.size(); ++i) count += beam.m_bones[i].SubtileNum == 0;
        return count;
    }

    void Build() {
        for (int tile = 0; tile < tiles; ++tile) BuildTile(tile);
    }

    void BuildTile(int tile) {
        const bool isFirst = tile == 0, isLast = tile == tiles - 1;
        const int partial = quads % quadsPerTile;
        int start = 0, end = quadsPerTile;
        u = 0;
        if (IsFlowing()) {
            // The first tile takes up the picture at the number of the first bone, and the last
            // one stops after the last bone that begins a quad. With bones 2, 3, 0, 1, 2, 3, 0 and
            // 4 quads to a tile, that makes 2 quads and then 4. At least two bones are needed
            // here.
            if (isFirst) {
                start = beam.m_bones.front().SubtileNum;
                u = beam.m_uvOffset;
            }
            if (isLast) end = beam.m_bones[beam.m_bones.size() - 2].SubtileNum + 1;
        } else if (beam.TileType == BeamTileType::GrowAtEnd) {
            // The incomplete tile comes last: 10 quads at 4 to a tile are laid as 4, 4, 2.
            if (isLast && partial != 0) end = partial;
        } else if (isFirst) {
            // Here the incomplete tile comes first, so 10 quads are laid as 2, 4, 4 and the far
            // end keeps a whole picture.
            if (partial != 0) start = quadsPerTile - partial;
            float tileLength = quadLength * static_cast<float>(quadsPerTile);
            float rest = std::abs(std::fmod(length, tileLength)) / tileLength;
            // The texture starts as far in as the first tile is short. With a length of 9.5 quads
            // and 4 to a tile, 1.5 quads are left over, rest is 0.375 and u starts at 0.625.
            u = rest > 0 ? 1 - rest : 0;
        }
        const spkSpriteDefinition& picture = PictureOf(isFirst, isLast);
        // The check on the vertex keeps the writing inside the spans if the tiles ask for more
        // quads than there is room for.
        for (int i = start; i < end && vertex + 4 <= positions.size(); ++i) BuildQuad(picture, isLast);
    }

    const spkSpriteDefinition& PictureOf(bool isFirst, bool isLast) const {
        // The end goes before the start, so a beam of a single tile shows its end animation if it
        // has one. Tiles in between get an empty name and with it the plain definition.
        const std::string& name = isLast && !beam.CurrentBeamEndAnimation().empty() ? beam.CurrentBeamEndAnimation()
                                  : isFirst                                         ? beam.CurrentBeamStartAnimation()
                                                                                    : std::string();
        const spkSpriteAnimator* animator = beam.spriteAnimator();
        const spkSpriteAnimationClip* clip = name.empty() ? nullptr : animator->GetClipByName(name);
        if (!clip || clip->Empty()) return *definition;
        // The clip follows the frame of the beam's own animator and may be shorter: at frame 5, a
        // clip of 3 frames stays on its last, 2.
        int frame = std::min(static_cast<int>(clip->frames.size()) - 1, animator->CurrentFrame());
        return beam.m_beamSprite->Collection()->inst()->spriteDefinitions[clip->GetFrame(frame).spriteId];
    }

    // How much of the quad the beam fills.
    float Share(bool isLastTile) const {
        const bool isFirst = vertex == 0;
        if (IsFlowing()) {
            // Only the first and the last pair of bones can lie closer together than a full quad.
            // A gap of 0.25 at a quad width of 1 gives a share of 0.25.
            const bool isEnd = isLastTile && bone + 2 == beam.m_bones.size();
            if (!isFirst && !isEnd) return 1;
            return (beam.m_bones[bone + 1].PosX - beam.m_bones[bone].PosX) / beam.m_beamQuadUnitWidth;
        }
        // A tenth of a texel of tolerance, so that rounding does not make a quad that just fits
        // count as cut off, which would leave it a share near 0.
        const float edge = std::abs(length) + 0.1f * scale.x * definition->texelSize.x;
        if (beam.TileType == BeamTileType::GrowAtEnd)
            return std::abs(x + quadLength) > edge ? std::fmod(length, quadLength) / quadLength : 1;
        // The first quad takes what the full ones leave: a length of 9.5 quads with 10 quads gives
        // 9.5 - 9 = 0.5.
        return isFirst && quadLength * static_cast<float>(quads) >= edge
                   ? std::abs(length / quadLength) - static_cast<float>(quads - 1)
                   : 1;
    }

    void BuildQuad(const spkSpriteDefinition& picture, bool isLastTile) {
        constexpr float kRampLength = 5;
        const float share = Share(isLastTile);
        // The offset in depth is full at the start and fades out over the first 5 units; at x =
        // 2.5 half of it is left.
        const float ramp = x < kRampLength ? scale.z * -(1 - x / kRampLength) * beam.RampHeightOffset : 0;
        const float width = scale.y * beam.m_projectileScale;
        const std::array edges = {picture.position0.y * width, picture.position1.y * width, picture.position2.y * width,
                                  picture.position3.y * width};
        if (beam.UsesBones())
            PlaceBetweenBones(edges, ramp);
        else
            PlaceOnLine(edges, ramp, share);
        SetUVs(picture, share);
        // The cursors move on only after placing and texturing, since Share, both placing methods
        // and SetUVs read them for the current quad.
        ++bone;
        vertex += 4;
        x += quadLength * share;
        u += share / static_cast<float>(beam.m_beamSpriteSubtileWidth);
    }

    void PlaceOnLine(const std::array<float, 4>& edges, float ramp, float share) {
        const Quaternion turn = Quaternion::AroundZ(ToAngle(beam.Direction));
        const float end = x + quadLength * share;
        // Even corners lie at the near end of the quad and odd ones at the far end;
        // PlaceBetweenBones and SetUVs count on the same order.
        for (int i = 0; i < 4; ++i) positions[vertex + i] = turn * Vector3(i % 2 == 0 ? x : end, edges[i], ramp);
    }

    void PlaceBetweenBones(const std::array<float, 4>& edges, float ramp) {
        using OrvikMathCollege::ClampAngle180, OrvikMathCollege::ClampAngle360;
        const size_t last = beam.m_bones.size() - 1;
        // Both indices stop at the last bone, so surplus quads shrink to a line there and do not
        // read past the list.
        const BeamBone &from = beam.m_bones[std::min(bone, last)], &to = beam.m_bones[std::min(bone + 1, last)];
        const float startAngle = from.RotationAngle;
        float endAngle = to.RotationAngle;
        // Angles more than 90 degrees apart would swap the two edges and twist the quad. From 10
        // to 200 degrees the end is turned to 20, which is the same line across the beam.
        if (std::abs(ClampAngle180(endAngle - startAngle)) > 90) endAngle = ClampAngle360(endAngle + 180);
        const Vector2 object = beam.transform()->Position();
        // Bone positions are in the world, vertices relative to the object.
        const Vector2 start = beam.GetBonePosition(from) - object, end = beam.GetBonePosition(to) - object;
        for (int i = 0; i < 4; ++i)
            positions[vertex + i] =
                Quaternion::AroundZ(i % 2 == 0 ? startAngle : endAngle) * Vector3(0, edges[i], ramp) +
                Vector3(i % 2 == 0 ? start : end);
    }

    void SetUVs(const spkSpriteDefinition& picture, float share) {
        // Clamped so that a quad never reads beyond the picture into its neighbours in the
        // texture.
        const float from = Mathf::Clamp01(u), to = Mathf::Clamp01(u + share / static_cast<float>(quadsPerTile));
        const Vector2 p = picture.uvs[0] + (picture.uvs[1] - picture.uvs[0]) * from;
        const Vector2 q = picture.uvs[2] + (picture.uvs[3] - picture.uvs[2]) * to;
        // Swapping the two heights keeps the picture upright when the beam points left.
        const bool isMirrored = beam.FlipBeamSpriteLocal && beam.Direction.x < 0;
        const float low = isMirrored ? q.y : p.y, high = isMirrored ? p.y : q.y;
        uvs[vertex] = {p.x, low};
        uvs[vertex + 3] = {q.x, high};
        // In a picture stored turned, the length of the beam runs along the texture's y, so the
        // two middle corners change places.
        const bool isTurned = picture.flipped == spkSpriteDefinition::FlipMode::Spk;
        uvs[vertex + 1] = isTurned ? Vector2(p.x, high) : Vector2(q.x, low);
        uvs[vertex + 2] = isTurned ? Vector2(q.x, low) : Vector2(p.x, high);
    }
};

void BasicBeamController::SetTiledSpriteGeom(std::span<Vector3> positions, std::span<Vector2> uvs,
                                             Vector3& boundsCenter, Vector3& boundsExtents,
                                             const spkSpriteDefinition* spriteDef, Vector3 scale, Vector2 dimensions) {
    boundsCenter = boundsExtents = {};
    if (positions.empty()) return;
    Strip(*this, positions, uvs, spriteDef, scale, dimensions.x).Build();
    // Measured from the finished vertices, because bones can bend the beam far off its straight
    // line. Starting from the first vertex keeps the origin out of the box unless the beam touches
    // it.
    Vector3 min = positions[0], max = positions[0];
    for (Vector3 position : positions) {
        min = Vector3::Min(min, position);
        max = Vector3::Max(max, position);
    }
    boundsCenter = (min + max) * 0.5f;
    boundsExtents = (max - min) * 0.5f;
}

// --- Particles that come off it ---

void BasicBeamController::DoDispersalParticles(bool didImpact) {
    if (!m_dispersalParticles || m_bones.empty()) return;
    auto emit = [this](Vector2 start, Vector2 end, float t) {
        Vector2 position = start + (end - start) * Mathf::Clamp01(t);
        GlobalDispersalParticleManager::Emit(*m_dispersalParticles, ToVector3ZisY(position), DispersalMinCoherency,
                                             DispersalMaxCoherency);
    };
    if (boneType == BeamBoneType::Straight) {
        Vector2 start = GetBonePosition(m_bones.front());
        // Rounded up and at least 1: 7.5 units at a density of 3 give 23 particles, spread evenly
        // from the start.
        int count = std::max(1, Mathf::CeilToInt(m_currentBeamDistance * DispersalDensity));
        for (int i = 0; i < count; ++i)
            emit(start, start + Direction.Normalized() * m_currentBeamDistance, static_cast<float>(i) / count);
        return;
    }
    for (size_t bone = 0; bone + 1 < m_bones.size(); ++bone) {
        constexpr float kMoreAtEnds = 3;
        Vector2 start = GetBonePosition(m_bones[bone]), end = GetBonePosition(m_bones[bone + 1]);
        bool isFirst = bone == 0, isImpact = didImpact && bone + 2 == m_bones.size();
        // At a density of 3, a piece 2 units long gets 6 particles in the middle of the beam and
        // 18 at its start.
        float density = DispersalDensity * (isFirst || isImpact ? kMoreAtEnds : 1);
        int count = std::max(1, Mathf::CeilToInt(density * Vector2::Distance(start, end)));
        if (isImpact) count = Mathf::CeilToInt(DispersalExtraImpactFactor * static_cast<float>(count));
        for (int i = 0; i < count; ++i) {
            float t = static_cast<float>(i) / static_cast<float>(count);
            // The extra particles crowd into the outer half of their piece, towards the muzzle or
            // the point of impact.
            if (isFirst) t = Mathf::Lerp(0, 0.5f, t);
            if (isImpact) t = Mathf::Lerp(0.5f, 1, t);
            emit(start, end, t);
        }
    }
}

// --- Distortion ---

void BasicBeamController::DistortScreen() {
    if (!Pixelator::HasInstance()) return;
    // Made on first use and kept, so later calls only set new values on it.
    if (!m_distortionMaterial)
        m_distortionMaterial = New<Material>(ShaderCache::Acquire("Orvik/Internal/DistortionLine"));
    Pixelator::Instance()->RegisterAdditionalRenderPass(m_distortionMaterial);
    const CameraController* controller = GameManager::Instance()->MainCameraController();
    if (!controller) return;
    auto pointOnScreen = [controller](Vector2 position, float radius, float power) {
        Vector3 point = controller->Camera()->WorldToViewport(ToVector3ZUp(position));
        return Vector4(point.x, point.y, radius, power);
    };
    Vector2 end = Origin + Direction.Normalized() * m_currentBeamDistance;
    m_distortionMaterial->SetVector("_WavePoint1", pointOnScreen(Origin, startDistortionRadius, startDistortionPower));
    m_distortionMaterial->SetVector("_WavePoint2", pointOnScreen(end, endDistortionRadius, endDistortionPower));
    // The sine plus 1 runs from 0 to 2, so the value swings between the minimum and the minimum
    // plus twice the increase. Unscaled time keeps it pulsing when the game is slowed.
    m_distortionMaterial->SetFloat(
        "_DistortProgress",
        minDistortionOffset + distortionOffsetIncrease * (Mathf::Sin(Time::UnscaledTime() * distortionPulseSpeed) + 1));
}
