/*
 * Steers the hero through a past, one call of Go per frame. A hole to jump into comes first, then
 * an open archway, and both end the call early. Otherwise he walks to m_goal, which lasts from
 * call to call: the car once it can be reached, or else a cell drawn at random. Go drops the goal
 * and returns true when he arrives or has walked for too long.
 */
#include "playtest/PlaytestStroll.h"

#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/pasts/BulletPastRoomController.h"
#include "world/pasts/ConvictPastController.h"

bool PlaytestStroll::IsInPast() {
    return GameManager::HasInstance() &&
           GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST;
}

bool PlaytestStroll::Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kPatience = 900;
    if (std::optional<Vector2> hole = PlaceToJumpInto(sight)) {
        pad.Walk((*hole - sight.feet).Normalized());
        return false;
    }
    if (std::optional<Vector2> archway = OpenArchway(sight)) {
        way.Walk(sight, pad, *archway);
        return false;
    }
    way.Search(sight);
    // The car replaces a goal he is already walking to, while m_frames keeps its count.
    if (std::optional<Vector2> car = PlaceToLeaveFrom()) m_goal = car;
    if (!m_goal) m_goal = ChoosePlace(sight, way);
    if (!m_goal) return false;
    // Frames count only while Walk returns false; the 900th gives the goal up, and that also
    // returns true.
    if (!way.Walk(sight, pad, *m_goal) && ++m_frames < kPatience) return false;
    m_goal.reset();
    m_frames = 0;
    return true;
}

std::optional<Vector2> PlaytestStroll::PlaceToJumpInto(const PlaytestSight& sight) {
    const auto* lair = BulletPastRoomController::Find(BulletPastRoomController::BulletRoomCategory::ROOM_C);
    const std::optional<Vector2> hole = lair ? lair->WayDown() : std::nullopt;
    return hole && sight.room && sight.room->ContainsPosition(IntVector2(*hole)) ? hole : std::nullopt;
}

std::optional<Vector2> PlaytestStroll::OpenArchway(const PlaytestSight& sight) {
    const auto* hall = BulletPastRoomController::Find(BulletPastRoomController::BulletRoomCategory::ROOM_B);
    if (!hall || hall->ExitWarp->DISABLED_TEMPORARILY || !sight.room) return std::nullopt;
    const Vector2 archway = hall->ExitWarp->specRigidbody()->UnitCenter();
    // The room is matched against the hall's own position, though he is sent to the middle of the
    // warp.
    return sight.room->ContainsPosition(IntVector2(Vector2(hall->transform()->Position()))) ? std::optional(archway)
                                                                                            : std::nullopt;
}

std::optional<Vector2> PlaytestStroll::PlaceToLeaveFrom() {
    constexpr Vector2 kFeet(0, -0.6f);
    const auto* convict = FindFirst<ConvictPastController>();
    if (!convict || convict->ExitDoorRigidbody->IsEnabled()) return std::nullopt;
    return convict->Car->sprite()->WorldCenter() + kFeet;
}

// Far away, so that he comes around.
std::optional<Vector2> PlaytestStroll::ChoosePlace(const PlaytestSight& sight, const PlaytestWay& way) {
    // The longest way of eight draws wins: of 5, 12 and 9 it is 12. A length of 0 or less never
    // wins, so there may be no place at all, and Go tries again in the next frame.
    constexpr int kDraws = 8;
    std::optional<Vector2> best;
    int longest = 0;
    for (int i = 0; sight.room && i < kDraws; ++i) {
        const std::vector<IntVector2>& cells = sight.room->roomCellsWithoutExits;
        const IntVector2 cell = cells.at(static_cast<size_t>(m_random.Next(0, static_cast<int>(cells.size()))));
        if (way.LengthTo(cell) <= longest) continue;
        longest = way.LengthTo(cell);
        best = cell.ToCenterVector2();
    }
    return best;
}
