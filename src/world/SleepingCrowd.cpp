/*
 * Surrounds the middle of the entrance room with a crowd, of which only those in view have bodies.
 * At the start points are scattered outside an inner rectangle, thinned out and dealt to one group
 * for each prefix. Late in each frame, sleepers out of view give their bodies to a pool, those
 * coming into view take one from it or get a new copy, and one head turns towards the player. Once
 * RobotsOff is set, the point they look at stays put and a sleeper that turns plays its off clip
 * once.
 */
#include "world/SleepingCrowd.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

CLASS(SleepingCrowd, Component, validPrefixes, directionalAffixes, RobotPrefab, Throne, Margin);

void SleepingCrowd::WhenStarted() {
    constexpr Vector2 kCorner(1, 3), kFrame(3, 8.75f);  // the walls, and more of the one in the north
    constexpr float kLower = 0.75f, kUpper = 0.5f;
    const CellArea* area = GameManager::Instance()->Dungeon()->data->Entrance->area;
    const Vector2 margin(Margin, Margin);
    m_innerRectMin = area->basePosition.ToVector2() + kCorner + margin;
    // A room of 30 by 20 at the origin with no Margin gives a rectangle from (1, 3) to (28,
    // 14.25). Margin counts twice, as the lower corner has already moved in by one.
    m_innerRectMax = m_innerRectMin + area->dimensions.ToVector2() - kFrame - margin * 2;
    m_excludedRect = Rect::FromMinMax(Throne->WorldBottomLeft() - Vector2(kLower, kLower),
                                      Throne->WorldTopRight() + Vector2(kUpper, kUpper));
    // Needs both rectangles from above.
    DistributePoints();
    MakeFadeMaterials();
    // Out of the way, as only its copies are shown, and Appear gives those a place of their own.
    RobotPrefab->transform()->SetPosition({1000, -100, -100});
}

// --- Where they stand ---

void SleepingCrowd::DistributePoints() {
    constexpr int kAttempts = 1500;
    const Vector2 middle = (m_innerRectMin + m_innerRectMax) / 2;
    std::vector<Vector2> points;
    for (int i = 0; i < kAttempts; ++i) {
        const Vector2 way = Random::InsideUnitCircle().Normalized();
        Vector2 point = middle;
        // Walks outwards from the middle and stops at the first point outside, which is at most 5
        // units past the edge along its way.
        while (OrvikMathCollege::AABBContains(m_innerRectMin, m_innerRectMax, point))
            point += way * Random::Range(2.0f, 5.0f);
        if (!m_excludedRect.Contains(point)) points.push_back(point);
    }
    // A group has the index of its prefix, and ClipOf relies on that.
    m_groups.resize(validPrefixes.size());
    for (Vector2 point : ThinnedOut(std::move(points)))
        m_groups[Random::Range(0, static_cast<int>(m_groups.size()))].push_back({point});
}

// An earlier point wins, and only kept ones count: of three in a row at 0, 0.4 and 0.8 the second
// is dropped and the third stays, being 0.8 from the first.
std::vector<Vector2> SleepingCrowd::ThinnedOut(std::vector<Vector2> points) const {
    constexpr float kElbowRoom = 0.5f;
    std::vector<Vector2> kept;
    for (Vector2 point : points)
        if (std::ranges::none_of(kept, [&](Vector2 other) { return Vector2::Distance(point, other) < kElbowRoom; }))
            kept.push_back(point);
    return kept;
}

void SleepingCrowd::MakeFadeMaterials() {
    // From clear to dark, in the order in which Darken picks them by index.
    for (float alpha : {0.0f, 0.5f, 0.7f, 0.9f, 1.0f}) {
        // A copy for each step, so that SetColor leaves the prefab's shared material as it is.
        Ref<Material> material =
            As<Material>(CopyOf(RobotPrefab->GetComponent<spkSprite>()->renderer()->SharedMaterial()));
        material->SetColor("_OverrideColor", Color(0.05f, 0.05f, 0.05f, alpha));
        m_fadeMaterials.push_back(material);
    }
}

// --- Those in view ---

void SleepingCrowd::EachFrameLate() {
    constexpr float kBeyondView = 2;
    if (!GameManager::HasInstance()) return;
    const PlayerController* player = LeadingPlayer();
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // Without groups the modulo below would divide by zero.
    if (!player || !camera || m_groups.empty()) return;
    // Left alone once the robots are off, so that ClipOf goes on naming the same clip for a
    // sleeper.
    if (!RobotsOff) m_centerPoint = player->CenterPosition();
    const Vector2 margin(kBeyondView, kBeyondView);
    const Rect view = Rect::FromMinMax(camera->MinVisiblePoint() - margin, camera->MaxVisiblePoint() + margin);
    for (size_t group = 0; group < m_groups.size(); ++group) {
        std::vector<Sleeper*> awake;
        for (Sleeper& sleeper : m_groups[group]) {
            const bool isSeen = view.Contains(sleeper.place);
            // Done before Appear, so a body given up here can serve a later sleeper in the same
            // frame.
            if (sleeper.body && !isSeen) Disappear(sleeper);
            if (!sleeper.body && isSeen) Appear(sleeper, group);
            if (sleeper.body) awake.push_back(&sleeper);
        }
        // One head at a time, in the group whose second it is.
        if (!awake.empty() && static_cast<size_t>(Time::UnscaledTime()) % m_groups.size() == group)
            TurnHead(*awake[static_cast<size_t>(Time::FrameCount()) % awake.size()], group);
    }
}

// True inside the inner rectangle, where DistributePoints puts no one.
bool SleepingCrowd::LeavesOpen(Vector2 place) const {
    return OrvikMathCollege::AABBContains(m_innerRectMin, m_innerRectMax, place);
}

// Only sleepers with a body that are still on and close to the rectangle count. The result may be
// shorter than count, which must be above zero as it is a divisor.
std::vector<Vector2> SleepingCrowd::FacesNear(Vector2 point, int count) const {
    constexpr float kFrontRows = 1.5f;
    constexpr Vector2 kFace(0, 1.2f);
    std::vector<Vector2> faces;
    for (const Group& group : m_groups)
        for (const Sleeper& sleeper : group)
            if (sleeper.body && !sleeper.isOff &&
                OrvikMathCollege::DistToRectangle(sleeper.place, m_innerRectMin, m_innerRectMax - m_innerRectMin) <
                    kFrontRows)
                faces.push_back(sleeper.place + kFace);
    std::ranges::sort(faces, {}, [point](Vector2 face) { return Vector2::Distance(face, point); });
    // Not those beside each other.
    std::vector<Vector2> chosen;
    // 40 faces and a count of 5 give a step of 4; starting at 0 to 3, the last pick is at most
    // index 19, in the nearer half. With few faces the step is 1.
    const size_t step = std::max<size_t>(1, faces.size() / static_cast<size_t>(2 * count));
    for (size_t i = Random::Range(0, static_cast<int>(step)); i < faces.size() && std::ssize(chosen) < count; i += step)
        chosen.push_back(faces[i]);
    return chosen;
}

// directionalAffixes needs an entry for each sextant, in the order of VectorToSextant, as at()
// throws for a missing one.
std::string SleepingCrowd::ClipOf(const Sleeper& sleeper, size_t group) const {
    const std::string& affix =
        directionalAffixes.at(static_cast<size_t>(OrvikMathCollege::VectorToSextant(sleeper.place - m_centerPoint)));
    return validPrefixes[group] + (RobotsOff ? "_off" : "") + affix;
}

void SleepingCrowd::TurnHead(Sleeper& sleeper, size_t group) const {
    const std::string clip = ClipOf(sleeper, group);
    // A sleeper that is off never turns again, and a clip that is playing isn't started anew.
    if (sleeper.isOff || sleeper.body->IsPlaying(clip)) return;
    sleeper.isOff = RobotsOff;
    sleeper.body->Play(clip);
}

void SleepingCrowd::Appear(Sleeper& sleeper, size_t group) {
    if (m_unusedRobots.empty()) {
        GameObject* copy = GameObject::Instantiate(RobotPrefab, ToVector3ZUp(sleeper.place));
        sleeper.body = copy->GetComponent<spkSpriteAnimator>();
    } else {
        sleeper.body = m_unusedRobots.front();
        m_unusedRobots.erase(m_unusedRobots.begin());
        sleeper.body->gameObject()->SetActive(true);
        sleeper.body->transform()->SetPosition(ToVector3ZUp(sleeper.place));
    }
    if (sleeper.isOff) {  // long since
        const spkSpriteAnimationClip* clip = sleeper.body->GetClipByName(ClipOf(sleeper, group));
        const auto& last = clip->frames.back();
        // Stopped first, so that a clip from the body's last sleeper doesn't replace the sprite
        // set next.
        sleeper.body->Stop();
        sleeper.body->sprite()->SetSprite(last.spriteCollection, last.spriteId);
    } else {
        TurnHead(sleeper, group);
    }
    // Needed for reused bodies too, which still wear the material of their last place.
    Darken(sleeper);
}

void SleepingCrowd::Disappear(Sleeper& sleeper) {
    // Switched off first, as the exchange below empties sleeper.body, which marks the sleeper as
    // unseen.
    sleeper.body->gameObject()->SetActive(false);
    m_unusedRobots.push_back(std::exchange(sleeper.body, nullptr));
}

// The back rows stand in the dark.
void SleepingCrowd::Darken(const Sleeper& sleeper) const {
    constexpr float kStepsPerUnit = 1.5f;
    const float distance =
        OrvikMathCollege::DistToRectangle(sleeper.place, m_innerRectMin, m_innerRectMax - m_innerRectMin);
    // At distance 1 this is 1.5 less a random 0 to 1, so step 0 or 1, and the rows blend into each
    // other. The clamp below lifts -1 at the very edge to 0 and holds far ones at the darkest.
    const int step = Mathf::FloorToInt(distance * kStepsPerUnit - Random::Value());
    const int last = static_cast<int>(m_fadeMaterials.size()) - 1;
    spkBaseSprite* picture = sleeper.body->sprite();
    picture->SetUsesOverrideMaterial(true);
    picture->renderer()->SetSharedMaterial(m_fadeMaterials[static_cast<size_t>(std::clamp(step, 0, last))]);
    picture->UpdateZDepth();
}
