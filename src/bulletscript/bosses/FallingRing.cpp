/*
 * Lays a ring of still bullets around the player, which hang for 40 ticks and then gather speed
 * towards the point where he stood.
 */
#include "bulletscript/bosses/FallingRing.h"

#include "core/OrvikMathCollege.h"

using namespace Orvik::BulletScript;

namespace {
class FallingBullet : public Bullet {
public:
    using Bullet::Bullet;
    Routine Top() override {
        co_await Wait(40);
        ChangeSpeed(9, 30);
    }
};
}  // namespace

void FallingRing::ShowRing(const std::string& bullet, int count, float distance) {
    const Vector2 player = BulletManager->PlayerPosition();
    const float start = RandomAngle();
    for (int i = 0; i < count; ++i) {
        const float angle = SubdivideCircle(start, count, i);
        const Vector2 place = player + OrvikMathCollege::DegreesToVector(angle, distance);
        // Places inside a tile stay empty, so the ring can have gaps. Turned by 180, the rest face
        // the centre.
        if (!IsPointInTile(place))
            Fire(Offset::OverridePosition(place), Absolute(angle + 180), 0, New<FallingBullet>(bullet));
    }
}
