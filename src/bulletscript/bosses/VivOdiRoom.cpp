#include "bulletscript/bosses/VivOdiRoom.h"

#include <numeric>

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "bosses/VivOdiController.h"
#include "core/OrvikUtility.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"

using Orvik::BulletScript::Bullet;

VivOdiController* VivOdiRoom::DragonOf(const Bullet& pattern) {
    const AIBulletBank* bank = pattern.BulletBank();
    return bank ? bank->GetComponent<VivOdiController>() : nullptr;
}

RoomHandler* VivOdiRoom::RoomOf(const Bullet& pattern) {
    const AIBulletBank* bank = pattern.BulletBank();
    return bank && bank->aiActor() ? bank->aiActor()->parentRoom.Get() : nullptr;
}

Vector2 VivOdiRoom::CornerOf(const Bullet& pattern) {
    const RoomHandler* room = RoomOf(pattern);
    return room ? room->area->UnitBottomLeft() : Vector2();
}

void VivOdiRoom::ScatteredCells::Shuffle(int count) {
    for (std::vector<int>* order : {&columns, &rows}) {
        if (order->empty()) {
            order->resize(count);
            std::iota(order->begin(), order->end(), 0);
        }
        OrvikUtility::RandomizeList(*order);
    }
}

Vector2 VivOdiRoom::ScatteredCells::RandomPointIn(int index, Vector2 cellSize) const {
    const float x = Random::Value(), y = Random::Value();
    return {cellSize.x * (x + columns[index]), cellSize.y * (y + rows[index])};
}

float VivOdiRoom::Wiggle(int tick, float magnitude, float period) {
    return Mathf::SmoothStep(-magnitude, magnitude, Mathf::PingPong(tick / 60.0f * period + 0.5f, 1));
}
