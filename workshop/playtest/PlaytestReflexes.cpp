/*
 * Chooses where the hero walks or rolls so that he is hit as little as possible. Every few frames
 * the things that can hurt him are gathered anew as circles with a velocity, and standing, walking
 * and rolling in twelve directions are weighed against them, the ground and his wishes. The chosen
 * direction is kept and walked in until the next decision. DodgeOnTheWay leaves the way set on the
 * pad alone unless it leads into a hit, and so has to come after whatever sets it.
 */
#include "playtest/PlaytestReflexes.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/BulletArcLightningController.h"
#include "bulletscript/Bullet.h"
#include "bulletscript/BulletScriptBehavior.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/SkyRocket.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "world/traps/ForgeFlamePipeController.h"
#include "world/traps/ForgeHammerController.h"
#include "world/traps/PathingTrapController.h"

static constexpr float kSpeed = 7, kSeen = 0.7f, kAhead = 0.5f, kStep = 0.3f;
static constexpr int kThinkingTime = 6;

void PlaytestReflexes::Dodge(const PlaytestSight& sight, PlaytestPad& pad, Vector2 place, float distance) {
    m_place = place;
    m_distance = distance;
    // In the five frames between two decisions he goes on in the last direction.
    if (PlaytestClock::Now() % kThinkingTime == 0) Decide(sight, pad);
    pad.Walk(m_direction);
}

void PlaytestReflexes::DodgeOnTheWay(const PlaytestSight& sight, PlaytestPad& pad) {
    // Read before Dodge, which overwrites it.
    const Vector2 direction = pad.Walking();
    if (PlaytestClock::Now() % kThinkingTime == 0) FindThreats(sight);
    // Without danger the pad stays as it is. Otherwise the wished place lies half a second ahead
    // on his way, 3.5 tiles at a speed of 7, so that he dodges roughly forward.
    if (DangerOfHits(sight, {.velocity = direction * kSpeed, .from = 0, .to = kSeen, .landing = kStep}) > 0)
        Dodge(sight, pad, sight.feet + direction * kSpeed * kAhead, 0);
}

static constexpr int kDirections = 12;

static Vector2 DirectionOf(int number) {
    const float angle = float(number) * 2 * Mathf::PI / kDirections;
    return {Mathf::Cos(angle), Mathf::Sin(angle)};
}

// Walks are chosen by danger and wishes together, rolls by danger alone. A roll has to beat the
// chosen walk, and is considered only when that walk is dangerous enough.
void PlaytestReflexes::Decide(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kRestless = 100;
    constexpr float kRollSpeed = 8.5f, kRollSafe = 0.35f, kRollTime = 0.65f, kRollSeen = 0.9f;
    constexpr float kRollDanger = 2.5f, kLowHealth = 1.5f, kSteady = 0.2f, kRest = 0.1f, kStandingTime = 0.1f;
    FindThreats(sight);
    const Move stay{.velocity = {}, .from = 0, .to = kSeen, .landing = kStep};
    float danger = DangerOf(sight, stay), leastRollDanger = std::numeric_limits<float>::max();
    // Standing gets a small advantage, so that he doesn't set out for next to nothing.
    float least = danger + CostOf(sight, stay) - kRest;
    // It may only go on as he does, so he keeps moving for a while. Where he can't, he tries one way after the other.
    m_standstill = Time::TimeScale() < kStandingTime ? m_standstill + 1 : 0;
    // From the second decision in a row with time almost at rest, he stays restless for 100
    // decisions, or 600 frames.
    m_restless = m_standstill > 1 ? kRestless : std::max(0, m_restless - 1);
    // With standing priced out, whichever walk is cheapest wins, even a dangerous one.
    if (m_restless > 0) least = std::numeric_limits<float>::max();
    Vector2 rollDirection;
    // No direction means standing, which remains if no walk is cheaper.
    const Vector2 last = std::exchange(m_direction, {});
    for (int i = 0; i < kDirections; ++i) {
        const Vector2 direction = DirectionOf(i);
        const Move walk{.velocity = direction * kSpeed, .from = 0, .to = kSeen, .landing = kStep};
        // He can't be hurt in the first 0.35 seconds, and needs ground where he lands, 8.5 * 0.65
        // or about 5.5 tiles on.
        const Move roll{.velocity = direction * kRollSpeed, .from = kRollSafe, .to = kRollSeen, .landing = kRollTime};
        const float walkDanger = DangerOf(sight, walk), rollDanger = DangerOf(sight, roll);
        // Going on as before takes 0.2 off and turning back adds 0.2, which keeps him from
        // trembling between two equal ways.
        const float cost = walkDanger + CostOf(sight, walk) - kSteady * Vector2::Dot(direction, last);
        if (cost < least) {
            least = cost;
            // Without the wishes, since it is compared with the danger of a roll below.
            danger = walkDanger;
            m_direction = direction;
        }
        if (rollDanger < leastRollDanger) {
            leastRollDanger = rollDanger;
            rollDirection = direction;
        }
    }
    if (m_standstill > 1) {
        // One direction per decision, beginning with 60 degrees at a standstill of 2. What was
        // weighed above doesn't count here, and he neither rolls nor taps.
        m_direction = DirectionOf(m_standstill);
        return;
    }
    // A threat that is upon him now reaches 2.5 when he is within 0.7 of its size: 5 * (1.2 -
    // 0.7).
    if (danger < kRollDanger) return;
    const HealthHaver& health = *sight.hero->healthHaver();
    const bool isCrestInDanger = health.HasCrest && leastRollDanger >= kRollDanger;  // a hit would cost it
    // With little health it is tapped even if a roll would help; for the crest only if no roll
    // does. He may still roll in the same decision.
    if (!sparesBlanks && (isCrestInDanger || health.GetCurrentHealth() + health.Armor() <= kLowHealth))
        pad.Tap(InputControlType::RightStickButton);
    // When both are equally bad he walks.
    if (leastRollDanger >= danger) return;
    m_direction = rollDirection;
    pad.Tap(InputControlType::Action2);
}

Vector2 PlaytestReflexes::SeenVelocity(const Projectile& shot) {
    constexpr int kForgotten = 2 * kThinkingTime;
    constexpr float kFramesPerSecond = 60, kLeap = 30;
    const BulletScriptBehavior* script = shot.orvikBulletScript;
    const Vector2 velocity = shot.specRigidbody()->Velocity;
    // A body that is moved by hand shows no speed, or that of a leap within one frame, and neither
    // tells where it is going.
    const bool isStepping = velocity == Vector2() || velocity.Magnitude() > kLeap;
    if (!isStepping || !script || !script->bullet || !script->bullet->ManualControl) return velocity;
    const int now = PlaytestClock::Now();
    const Vector2 place = shot.specRigidbody()->UnitCenter();
    const auto [seen, isNew] = m_stepping.try_emplace(&shot, Stepping{place, velocity, now});
    Stepping& last = seen->second;
    // An entry older than 12 frames is begun anew rather than measured across the gap, which also
    // serves when another shot has come to the same address. Otherwise 1.2 tiles in 6 frames make
    // a speed of 12. Asked twice in one frame, the velocity stays, as there would be no time to
    // divide by.
    if (isNew || now - last.frame > kForgotten)
        last = {place, velocity, now};
    else if (now > last.frame)
        last = {place, (place - last.place) * (kFramesPerSecond / float(now - last.frame)), now};
    return last.velocity;
}

void PlaytestReflexes::AddThreat(const PlaytestSight& sight, const SpeculativeRigidbody& body, Vector2 velocity,
                                 float space) {
    constexpr float kNear = 8, kHeroSize = 0.3f;
    const Vector2 place = sight.NearestMiddle(body);
    // The hero is treated as a point from here on, so his own size goes into that of the threat. A
    // shot 0.5 thick gets 0.25 + 0.3 + 0.25 = 0.8.
    if (Vector2::Distance(place, sight.feet) < kNear)
        m_threats.push_back({place, velocity, PlaytestSight::Thickness(body) / 2 + kHeroSize + space});
}

// A row of pieces as long as it is wide, since logs are longer.
void PlaytestReflexes::AddArea(const PlaytestSight& sight, Vector2 corner, Vector2 size, Vector2 velocity) {
    constexpr float kNear = 8, kSpace = 0.8f;
    // The least width keeps thin areas from falling into very many pieces and the division below
    // from meeting zero.
    const float width = std::max(0.5f, std::min(size.x, size.y));
    const int pieces = std::max(1, int(std::max(size.x, size.y) / width));
    for (int i = 0; i < pieces; ++i) {
        // An area of 4 by 1 gives four circles with their middles at 0.5, 1.5, 2.5 and 3.5 along
        // it, each with a size of 0.5 + 0.8 = 1.3.
        const float part = (float(i) + 0.5f) / float(pieces);
        const Vector2 along = size.x > size.y ? Vector2(size.x * part, size.y / 2) : Vector2(size.x / 2, size.y * part);
        const Vector2 place = corner + along;
        if (Vector2::Distance(place, sight.feet) < kNear) m_threats.push_back({place, velocity, width / 2 + kSpace});
    }
}

void PlaytestReflexes::AddTrap(const PlaytestSight& sight, const SpeculativeRigidbody& body) {
    AddArea(sight, body.UnitBottomLeft(), body.UnitTopRight() - body.UnitBottomLeft(), body.Velocity);
}

// With all that follows it, which fires, too.
void PlaytestReflexes::AddBody(const PlaytestSight& sight, const AIActor& enemy) {
    constexpr float kAroundBodies = 0.8f;
    const SpeculativeRigidbody& body = *enemy.specRigidbody();
    AddThreat(sight, body, body.Velocity, kAroundBodies);
    if (!enemy.healthHaver()) return;
    // The main body may be in this list, too. Dangers add up, so it would weigh double if it
    // weren't left out.
    for (const SpeculativeRigidbody* part : enemy.healthHaver()->bodyRigidbodies)
        if (part && part != &body && part->IsEnabled()) AddThreat(sight, *part, part->Velocity, kAroundBodies);
}

// From when its mark stands still.
void PlaytestReflexes::AddHammer(const PlaytestSight& sight, const ForgeHammerController& hammer) {
    constexpr Vector2 kHead(1.875f, 1.375f);
    // The head becomes a single piece, since 1.875 / 1.375 is rounded down to 1.
    if (hammer.State() == ForgeHammerController::HammerState::Swing)
        AddArea(sight, hammer.StrikePlace() - kHead / 2, kHead, {});
}

// The fire of a pipe that has burst.
void PlaytestReflexes::AddJet(const PlaytestSight& sight, const ForgeFlamePipeController& pipe) {
    // While no flame is drawn, the pipe is no threat.
    if (std::ranges::none_of(pipe.vfxAnimators, [](const auto& flame) { return flame->renderer()->IsEnabled(); }))
        return;
    const PixelCollider& fire = *pipe.specRigidbody()->PixelColliders[1];
    AddArea(sight, fire.UnitBottomLeft(), fire.UnitDimensions(), {});
}

// Like a row of shots that stand still.
void PlaytestReflexes::AddBeam(const PlaytestSight& sight, const BasicBeamController& beam) {
    constexpr float kNear = 8, kSize = 0.8f;
    const Vector2 way = beam.GetPointOnBeam(1) - beam.Origin;
    // A beam of 3 tiles gives 4 steps and so 5 points 0.75 apart, close enough for their circles
    // to overlap. There is at least one step, so a beam without length is no division by zero.
    const int steps = int(way.Magnitude() / kSize) + 1;
    for (int i = 0; i <= steps; ++i) {
        const Vector2 point = beam.Origin + way * (float(i) / float(steps));
        if (Vector2::Distance(point, sight.feet) < kNear) m_threats.push_back({point, {}, kSize});
    }
}

void PlaytestReflexes::AddLightning(const PlaytestSight& sight, const BulletArcLightningController& arc) {
    constexpr float kNear = 8, kSize = 0.8f;
    for (const auto& [place, velocity] : arc.PlacesAndVelocities())
        if (Vector2::Distance(place, sight.feet) < kNear) m_threats.push_back({place, velocity, kSize});
}

void PlaytestReflexes::AddLandingPlace(const PlaytestSight& sight, const SkyRocket& rocket) {
    constexpr float kNear = 8, kHeroSize = 0.5f;
    const GameObject* mark = rocket.LandingMark();
    if (!mark || !rocket.ExplosionData) return;
    const Vector2 place = mark->transform()->Position();
    // The whole circle of the explosion counts from the moment there is a mark, however long the
    // rocket still takes.
    if (Vector2::Distance(place, sight.feet) < kNear)
        m_threats.push_back({place, {}, rocket.ExplosionData->damageRadius + kHeroSize});
}

void PlaytestReflexes::FindThreats(const PlaytestSight& sight) {
    constexpr float kAroundShots = 0.25f;
    // The list holds places as of this moment, so it is built from nothing each time.
    m_threats.clear();
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles()) {
        // His own shots and those that don't collide with players are left out.
        if (!shot || !shot->gameObject()->IsActive() || !shot->specRigidbody() || !shot->collidesWithPlayer ||
            shot->Owner() == sight.hero)
            continue;  // bodies made of shots put them away
        AddThreat(sight, *shot->specRigidbody(), SeenVelocity(*shot), kAroundShots);
        if (const auto* arc = shot->GetComponent<BulletArcLightningController>()) AddLightning(sight, *arc);
    }
    for (const AIActor* enemy : sight.enemies) AddBody(sight, *enemy);
    for (const ForgeHammerController* hammer : StaticReferenceManager::AllForgeHammers)
        if (hammer) AddHammer(sight, *hammer);
    for (const BasicBeamController* beam : m_dangers.All<BasicBeamController>())
        if (beam && beam->gameObject()->IsActive() && beam->HitsPlayers && beam->Owner != sight.hero)
            AddBeam(sight, *beam);
    for (const SkyRocket* rocket : m_dangers.All<SkyRocket>())
        if (rocket) AddLandingPlace(sight, *rocket);
    for (const PathingTrapController* trap : m_dangers.All<PathingTrapController>())
        if (trap && trap->gameObject()->IsActive()) AddTrap(sight, *trap->specRigidbody());
    for (const ForgeFlamePipeController* pipe : m_dangers.All<ForgeFlamePipeController>())
        if (pipe && pipe->gameObject()->IsActive()) AddJet(sight, *pipe);
}

float PlaytestReflexes::DangerOf(const PlaytestSight& sight, const Move& move) const {
    return DangerOfHits(sight, move) + DangerOfGround(sight, move);
}

float PlaytestReflexes::DangerOfHits(const PlaytestSight& sight, const Move& move) const {
    constexpr float kHit = 5, kSoon = 0.7f;
    float danger = 0;
    for (const Threat& threat : m_threats) {
        // Where the two are nearest to each other.
        const Vector2 apart = threat.place - sight.feet, speed = threat.velocity - move.velocity;
        // Zero when both move alike. Their distance doesn't change then, and any moment will do.
        const float square = Vector2::Dot(speed, speed);
        // A shot 3.5 tiles to the east that flies west at 7 is nearest to a standing hero after
        // 24.5 / 49 = 0.5 seconds.
        const float nearest = square > 0 ? -Vector2::Dot(apart, speed) / square : 0;
        // What has passed already, or passes before a roll can be hurt, is judged at the start of
        // the span; what comes later, at its end.
        const float time = std::clamp(nearest, move.from, move.to);
        const float distance = (apart + speed * time).Magnitude();
        // The middle weighs more than the rim, and soon more than later. A shot that meets him
        // squarely after 0.5 seconds counts 5 * 1.2 * 0.65 = 3.9, one that just touches him now
        // about 1.
        if (distance < threat.size) danger += kHit * (1.2f - distance / threat.size) * (1 - kSoon * time);
    }
    return danger;
}

// It reaches into the cells above the wall, as in a doorway.
static bool IsOnWallEdge(const PlaytestSight& sight, Vector2 feet) {
    constexpr float kWallEdge = 0.5f, kTouch = 0.05f;
    const IntVector2 cell = ToIntVector2(feet);
    const float height = sight.hero->specRigidbody()->PrimaryPixelCollider()->UnitHeight();
    // Judged by the lower edge of his collider: above a wall it has to stay out of the lower half
    // of the cell, but for a touch of 0.05.
    return sight.floor->isWall(cell.x, cell.y - 1) && feet.y - height / 2 + kTouch < float(cell.y) + kWallEdge;
}

// Behind a shut door.
static bool IsOutOfReach(const PlaytestSight& sight, const CellData& cell) {
    return sight.room && sight.room->IsSealed() && cell.parentRoom != sight.room;
}

// Looks at three points up to the landing place, of which the last weighs double because he comes
// down there. For standing all three are the same place, so bad ground counts 3 + 3 + 6 = 12.
float PlaytestReflexes::DangerOfGround(const PlaytestSight& sight, const Move& move) {
    constexpr float kSteps[] = {0.3f, 0.6f, 1};
    constexpr float kOnTheWay = 3, kAtItsEnd = 6, kHarmful = 2.5f;
    float danger = 0;
    for (const float part : kSteps) {
        const Vector2 place = sight.feet + move.velocity * move.landing * part;
        const CellData* under = sight.floor->GetCellSafe(ToIntVector2(place));
        // Outside the floor there is no cell, which is as bad as a pit.
        if (!under || under->type != CellType::FLOOR || under->isOccupied || IsOnWallEdge(sight, place) ||
            IsOutOfReach(sight, *under))
            danger += part < 1 ? kOnTheWay : kAtItsEnd;
        else if (PlaytestSight::IsHarmful(*sight.floor, place))
            danger += kHarmful;
    }
    return danger;
}

// The doorway of a shut door, and the more the deeper he stands in it.
static float CostOfDeadEnd(const PlaytestSight& sight, Vector2 place) {
    constexpr float kAny = 2;
    const CellData* cell = sight.floor->GetCellSafe(ToIntVector2(place));
    if (!cell || !cell->isExitCell || !sight.room || !sight.room->IsSealed()) return 0;
    const Vector2 min = sight.room->area->UnitBottomLeft(), max = sight.room->area->UnitTopRight();
    const Vector2 inside(std::clamp(place.x, min.x, max.x), std::clamp(place.y, min.y, max.y));
    // Someone 1.5 tiles outside the bounds of the room pays 3.5, so that each step back inside is
    // worth it.
    return kAny + Vector2::Distance(place, inside);
}

// Of what he would rather do.
float PlaytestReflexes::CostOf(const PlaytestSight& sight, const Move& move) const {
    constexpr float kWeight = 0.25f;
    const Vector2 place = sight.feet + move.velocity * kAhead;
    // If he would like to be 6 tiles away and would be at 4, that costs 0.5. Wishes are kept small
    // beside a hit.
    return std::abs(Vector2::Distance(m_place, place) - m_distance) * kWeight + CostOfDeadEnd(sight, place);
}
