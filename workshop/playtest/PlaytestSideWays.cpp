/*
 * Tries the side ways of a floor one after another. Go stays with the way at m_next until it is
 * missing, blocked or too slow, then moves on, while Hurry takes pressing ways out of turn and on
 * a time limit of its own. The questions about sparing are put to all ways, even those already
 * given up. BeginFloor has to come first on each floor; the notes for Summary outlast it.
 */
#include "playtest/PlaytestSideWays.h"

#include "dungeon/rooms/RoomHandler.h"
#include "playtest/PlaytestWay.h"
#include "run/GameManager.h"

void PlaytestSideWays::BeginFloor() {
    constexpr const char* kSideFloors[] = {"tt_sewer", "tt_cathedral", "ss_redudizaruzivu", "tt_zivirovi"};
    m_next = 0;
    m_frames = m_framesInHurry = 0;
    if (std::ranges::count(kSideFloors, GameManager::CurrentLevelName) > 0)
        m_reached.push_back(GameManager::CurrentLevelName);
}

bool PlaytestSideWays::Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const {
    return std::ranges::any_of(m_ways, [&](const auto& way) { return way->Spares(sight, thing); });
}

bool PlaytestSideWays::IsReadingMap() const {
    return std::ranges::any_of(m_ways, [](const auto& way) { return way->IsReadingMap(); });
}

bool PlaytestSideWays::SparesBlanks() const {
    return std::ranges::any_of(m_ways, [](const auto& way) { return way->SparesBlanks(); });
}

bool PlaytestSideWays::SparesRoom(const PlaytestSight& sight) const {
    return std::ranges::any_of(m_ways, [&](const auto& way) { return way->SparesRoom(sight); });
}

bool PlaytestSideWays::Hurry(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kPatience = 3 * 3600;
    // All pressing ways share these 10800 frames. The frame after them still plays but notes the
    // obstacle; from then on this line returns, so it is noted only once a floor.
    if (m_framesInHurry > kPatience) return false;
    for (const auto& sideWay : m_ways) {
        // A pressing way that fails here leaves no note and loses no turn, as Go has its own place
        // in the list.
        if (!sideWay->IsPressing(sight) || !sideWay->Take(sight, pad, way)) continue;
        if (++m_framesInHurry > kPatience) NoteObstacle(*sideWay, "it takes too long", way, sight);
        return true;
    }
    return false;
}

void PlaytestSideWays::NoteObstacle(const PlaytestSideWay& sideWay, const std::string& obstacle, const PlaytestWay& way,
                                    const PlaytestSight& sight) {
    m_obstacles.push_back(Format("not {0}: {1}", sideWay.Name(), obstacle));
    Log::Message("Playtest: {0}\n{1}", m_obstacles.back(), way.Sketch(sight));
}

bool PlaytestSideWays::Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kPatience = 5 * 3600, kMoment = 300;       // in which doors open
    // Returns before anything is counted, so a long fight takes no time from the present way.
    if (sight.room && sight.room->IsSealed()) return false;  // the boss comes first
    for (; m_next < m_ways.size(); ++m_next, m_frames = m_framesHeldUp = 0) {
        PlaytestSideWay& sideWay = *m_ways[m_next];
        // The way has 17999 frames; the 18000th gives it up without another try.
        const bool hasTime = ++m_frames < kPatience;
        if (hasTime && sideWay.Take(sight, pad, way)) {
            m_framesHeldUp = 0;
            return true;
        }
        // Otherwise the gentleness that a way has asked for could last into the next one.
        way.SetIsGentle(false);
        const std::string obstacle = hasTime ? sideWay.Obstacle() : "it takes too long";
        // The floor has no such way, so the next is tried in this same frame, without a note.
        if (obstacle.empty()) continue;
        // A blocked way is held for 299 frames in a row, which count as played; the 300th gives it
        // up. One frame that succeeds starts the count again.
        if (hasTime && ++m_framesHeldUp < kMoment) return true;
        NoteObstacle(sideWay, obstacle, way, sight);
    }
    return false;
}

std::string PlaytestSideWays::Summary() const {
    std::string text;
    for (const std::string& floor : m_reached) text += ", reached " + floor;
    for (const std::string& obstacle : m_obstacles) text += ", " + obstacle;
    return text;
}
