/*
 * Picks places for shots in or around a room and starts bullet scripts there. A caller chooses a
 * point first, then hands it to Shoot with a source from CreateSource. Nothing is kept between
 * calls, so the caller holds any source that it wants to use again.
 */
#include "bosses/priest/MergoPoints.h"

#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"

std::optional<Vector2> MergoPoints::OnCircle(const RoomHandler& room, float radius, float variance) {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // Drawn once for the whole circle: radius 16 and variance 3 give one distance from 13 to 19
    // for all 36 angles.
    const float distance = radius + Random::Range(-variance, variance);
    std::vector<Vector2> free;
    for (int angle = 0; angle < 360; angle += 10) {
        const Vector2 place = room.area->UnitCenter() + OrvikMathCollege::DegreesToVector(angle, distance);
        const IntVector2 cell(place);
        if (!floor.isWall(cell) && !floor.isTopWall(cell.x, cell.y)) free.push_back(place);
    }
    // Walls may cover the whole circle, so callers must check for an empty result.
    if (free.empty()) return {};
    return OrvikUtility::RandomElement(free);
}

MergoPoints::WallPoint MergoPoints::BehindWall(const RoomHandler& room) {
    constexpr float c_wallBuffer = 5;  // to the corners
    const Vector2 min = room.area->UnitBottomLeft() + Vector2(0.5f, 1.5f);
    const Vector2 max = room.area->UnitTopRight() - Vector2(0.5f, 0.5f);
    const bool isFirst = OrvikUtility::RandomBool();
    // Two even draws, one for the pair of walls and one for the side, give each wall a quarter of
    // the shots.
    if (OrvikUtility::RandomBool()) {
        const float x = Random::Range(min.x + c_wallBuffer, max.x - c_wallBuffer);
        return isFirst ? WallPoint{{x, max.y + 6}, -90} : WallPoint{{x, min.y - 4}, 90};
    }
    const float y = Random::Range(min.y + c_wallBuffer, max.y - c_wallBuffer);
    return isFirst ? WallPoint{{min.x - 4, y}, 0} : WallPoint{{max.x + 4, y}, 180};
}

BulletScriptSource* MergoPoints::CreateSource(const char* name) {
    return GameObject::Create(name)->AddComponent<BulletScriptSource>();
}

void MergoPoints::Shoot(BulletScriptSource& source, Vector2 place, float direction, AIBulletBank* bank,
                        const BulletScriptSelector& script) {
    // Place and angle are set before the script runs, so that it starts from them.
    source.transform()->SetPosition(Vector3(place.x, place.y, 0));
    source.transform()->SetEulerAngles({0, 0, direction});
    BulletScriptSource::Run(source.gameObject(), bank, script);
}
