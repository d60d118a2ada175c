/*
 * Throws a lost item out of the ring in an arc, lets it bounce once, then slides it down behind
 * the scene and destroys it. Init picks the landing place and starts MoveCR, which uses Fly for
 * both arcs. Landing places come from a shuffled order shared by all items, so items thrown in a
 * row spread out.
 */
#include "modes/PunchoutDroppedItem.h"

#include <numeric>

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "render/spkSprite.h"

CLASS(PunchoutDroppedItem, OrvikBehaviour, targetOffsets, airTime, airHeight, airTime2, airHeight2, motionStartPercent,
      motionMultiplier, gravityMultiplier);
WORLD_STATIC(PunchoutDroppedItem::s_randomIndices);
WORLD_STATIC(PunchoutDroppedItem::s_indicesIndex);

// The sine adds nothing at either end and the full height at t = 0.5.
static Vector2 PointOfArc(Vector2 from, Vector2 to, float t, float height) {
    return Vector2::Lerp(from, to, t) + Vector2(0, Mathf::Sin(t * Mathf::PI) * height);
}

static void SetHeight(spkBaseSprite* sprite, float height) {
    sprite->HeightOffGround = height;
    sprite->UpdateZDepth();
}

// Call once the item stands where the flight begins, as the start is read from its transform.
// targetOffsets needs at least one entry.
void PunchoutDroppedItem::Init(bool isLeft) {
    const int places = static_cast<int>(targetOffsets.size());
    // Shuffled only when the number of places changes; after that the same order repeats. With 4
    // places, index 3 is followed by (3 + 1) % 4 = 0.
    if (static_cast<int>(s_randomIndices.size()) != places) {
        s_randomIndices.resize(places);
        std::iota(s_randomIndices.begin(), s_randomIndices.end(), 0);
        OrvikUtility::RandomizeList(s_randomIndices);
        s_indicesIndex = 0;
    }
    m_startPosition = transform()->Position();
    // Lets MoveTo take positions for the bottom centre of the picture, wherever its pivot lies.
    m_offset = m_startPosition - sprite()->WorldBottomCenter();
    Vector2 flight = targetOffsets[s_randomIndices[s_indicesIndex]];
    if (isLeft) flight.x = -flight.x;
    m_targetPosition = m_startPosition + flight;
    s_indicesIndex = (s_indicesIndex + 1) % places;
    StartRoutine(MoveCR());
    Audio::Post("Play_OBJ_coin_spill_01", gameObject());
}

void PunchoutDroppedItem::MoveTo(Vector2 position) {
    transform()->SetPosition(position + m_offset);
    sprite()->UpdateZDepth();
}

Routine PunchoutDroppedItem::Fly(float seconds, float height) {
    for (float timer = 0; timer < seconds;) {
        co_await NextFrame();
        timer += OrvikTime::DeltaTime();
        // The cap at 1 makes the last frame land exactly on the target, even when the timer
        // overshoots.
        MoveTo(PointOfArc(m_startPosition, m_targetPosition, std::min(1.0f, timer / seconds), height));
    }
}

Routine PunchoutDroppedItem::MoveCR() {
    SetHeight(sprite(), 8);
    co_await Fly(airTime, airHeight);

    constexpr float kBounce = 2;
    const Vector2 bounce = (m_targetPosition - m_startPosition).Normalized() * kBounce;
    // The old target becomes the new start. From (0, 0) to (3, 4) the bounce is (1.2, 1.6), so the
    // second arc runs from (3, 4) to (4.2, 5.6).
    m_startPosition = std::exchange(m_targetPosition, m_targetPosition + bounce);
    co_await Fly(airTime2, airHeight2);

    sprite()->GetComponent<Renderer>()->sortingLayer = SortingLayer::Background;
    sprite()->SetSortingOrder(1);
    SetHeight(sprite(), -2);
    // The point of the bounce from which the slide takes its direction. At 0.75 it lies three
    // quarters along and about 0.71 of airHeight2 up, so the slide carries on downwards.
    const Vector2 before = Vector2::Lerp(m_startPosition, m_targetPosition, std::min(1.0f, motionStartPercent)) +
                           Vector2(0, Mathf::Sin(motionStartPercent * Mathf::PI) * airHeight2);
    const Vector2 velocity = (m_targetPosition - before).Normalized() * motionMultiplier;
    constexpr float kSlideTime = 1.25f;
    for (float timer = 0; timer < kSlideTime;) {
        co_await NextFrame();
        timer += OrvikTime::DeltaTime();
        // The drop grows for one second and then holds. With a multiplier of 6 it is about 4.2 at
        // half a second and 6 from one second on.
        const float fall = Mathf::Sin(std::min(timer / 2, 0.5f) * Mathf::PI) * gravityMultiplier;
        MoveTo(m_targetPosition + velocity * timer - Vector2(0, fall));
    }
    gameObject()->Destroy();
}
