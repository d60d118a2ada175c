/*
 * Runs a duel between two players in three acts, driven by a check in every frame. Begin notes how
 * strong both are and how the lamps look; EachFrame then compares the weaker one's remaining share
 * with a threshold and moves on through EndAct and BeginAct, which start the routines for light,
 * tables and fire. Online the host decides and sends number, place and radius, while each peer
 * lays and burns the fire on its own side. KeepFireBurning does nothing until SpreadFire has
 * finished. Clearing PVP_ENABLED from outside stops it all, by way of End.
 */
#include "world/pasts/CoopDuel.h"

#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Material.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"
#include "world/breakables/FlippableCover.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/pasts/HuntingFlame.h"
#include "world/pasts/PastStage.h"

CLASS(CoopDuel, Component, View, Table, TablePlaces, Fire, Flame, Candles);

static const WorldEvent<int, Vector2, float> s_act("CoopDuelAct", EventPath::FromHost, &CoopDuel::BeginAct);

static constexpr int kActs = 3;

// Armour counts like health, so hits that cost only armour bring the next act closer, too.
static float StrengthOf(const PlayerController& player) {
    return player.healthHaver()->GetCurrentHealth() + player.healthHaver()->Armor();
}

// --- The acts ---

void CoopDuel::Begin(PlayerController* first, PlayerController* second) {
    if (!first || !second) return;
    constexpr Color kPurple(0.8f, 0.36f, 1), kTeal(0.25f, 0.95f, 0.8f);
    m_duellists = {{first, StrengthOf(*first), kPurple}, {second, StrengthOf(*second), kTeal}};
    m_lamps.clear();
    // Noted before ShineFrom adds lights of its own below this object, so these are the hall's
    // lamps in their untinted colours.
    for (Light* light : gameObject()->GetComponentsInChildren<Light>()) m_lamps.push_back({light, light->color});
    m_act = InTheOpen;
    m_actTime = 0;
    ShowHall(true);
}

// So that each sees the other one, and nobody on one device is fetched back into the fire.
void CoopDuel::ShowHall(bool isWhole) const {
    constexpr float kWhole = 0.8f;
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera) return;
    camera->HoldZoom(this, isWhole ? kWhole : 1);
    camera->SetManualControl(this, isWhole);
    if (isWhole) camera->OverridePosition = View->Position();
}

// A share of the beginning, 1 at most. Whoever began with 0 is left out, as he would be divided by
// 0. Starts of 6 and 4 with 3 left for each give min(0.5, 0.75) = 0.5.
float CoopDuel::StrengthOfWeaker() const {
    float least = 1;
    for (const Duellist& each : m_duellists)
        if (each.player && each.strength > 0) least = std::min(least, StrengthOf(*each.player) / each.strength);
    return least;
}

void CoopDuel::EachFrame() {
    constexpr float kLongestAct = 16, kRounding = 0.01f;
    if (m_act == None) return;
    // End sets the act to None, so the next frame returns above and this happens once a duel.
    if (!GameManager::PVP_ENABLED) return End();
    RimShots();
    m_actTime += OrvikTime::DeltaTime();
    if (m_act == InTheFire) return KeepFireBurning();
    if (GameNetPortal::IsViceClient()) return;
    // 2/3 in the open, 1/3 between tables. The margin lets somebody with exactly 4 of 6 left end
    // the first act: 0.667 is not above 0.677.
    const float untilNext = 1 - float(m_act) / kActs;
    if (m_actTime < kLongestAct && StrengthOfWeaker() > untilNext + kRounding) return;
    EndAct();
}

// Where the walls cut off as little of it as possible.
Vector2 CoopDuel::FindPlaceForRing(float radius) const {
    // The midpoint of the two, kept so far inside that a ring of this radius stays in the hall.
    // Radius 8 leaves 5.5 sideways and nothing up or down: a midpoint 7 to the right and 3 up
    // becomes 5.5 and 0. Both players must exist.
    constexpr Vector2 kHalfHall(13.5f, 8);
    const PlayerController *first = m_duellists.front().player, *second = m_duellists.back().player;
    const Vector2 between = (first->CenterPosition() + second->CenterPosition()) / 2 - Middle();
    const Vector2 room(std::max(0.0f, kHalfHall.x - radius), std::max(0.0f, kHalfHall.y - radius));
    return Middle() + Vector2(std::clamp(between.x, -room.x, room.x), std::clamp(between.y, -room.y, room.y));
}

// The next one begins, around both.
void CoopDuel::EndAct() {
    constexpr float kAround = 2, kLeast = 8;
    if (!m_duellists.front().player || !m_duellists.back().player) return;
    float radius = kLeast;
    // The place is chosen for the least radius; then the ring grows until both stand at least 2
    // inside it. Somebody 9 away makes it 11.
    const Vector2 place = FindPlaceForRing(radius);
    for (const Duellist& each : m_duellists)
        radius = std::max(radius, Vector2::Distance(each.player->CenterPosition(), place) + kAround);
    const int next = m_act + 1;
    BeginAct(next, place, radius);
    s_act.Tell(next, place, radius);
}

void CoopDuel::BeginAct(int number, Vector2 place, float radius) {
    constexpr float kWidestOfAll = 16;
    constexpr float kTimeToSay = 2, kTimeToLay = 2.4f, kTimeToBurn = 3.6f;
    constexpr Vector2 kAboveHead(0.5f, 1.5f);
    // Drops a repeated or late message, so that within a duel the acts go forward, and none starts
    // before Begin or after End.
    if (m_act == None || number <= m_act || number > kActs) return;
    m_act = static_cast<Act>(number);
    m_actTime = 0;
    m_fireMiddle = place;
    m_widest = std::min(radius, kWidestOfAll);
    Audio::Post("Play_OBJ_duel_bell_01", gameObject());
    const bool isFire = m_act == InTheFire;
    // Long enough for what is coming: the ring of fire is closed after 1.2 + 0.8 + 1.6 = 3.6
    // seconds, and tables take 1.2 plus 0.2 for each, so 2.4 covers six.
    for (const Duellist& each : m_duellists)
        if (each.player) each.player->healthHaver()->TriggerInvulnerabilityPeriod(isFire ? kTimeToBurn : kTimeToLay);
    if (const PlayerController* speaker = isFire ? m_duellists.back().player : m_duellists.front().player)
        PastStage::Say(speaker->transform(), kAboveHead, isFire ? "#COOPPAST_FIRE" : "#COOPPAST_TABLES", kTimeToSay);
    StartRoutine(isFire ? ChangeLight({0.95f, 0.78f, 0.76f, 1}, {1, 0.8f, 0.7f, 1})
                        : ChangeLight({0.92f, 0.76f, 0.5f, 1}, {1, 1.18f, 1.19f, 1}));
    StartRoutine(isFire ? SpreadFire() : LayTables());
}

void CoopDuel::End() {
    constexpr float kEverywhere = 25;
    m_act = None;
    ShowHall(false);
    // Before the light is put back, as a ChangeLight or SpreadFire still under way would go on
    // painting and laying fire afterwards.
    StopAllRoutines();
    GameManager::Instance()->Dungeon()->OverrideAmbientLight = false;
    for (const Lamp& lamp : m_lamps)
        if (lamp.light) lamp.light->color = lamp.color;
    for (GameObject* light : m_shine)
        if (light) light->Destroy();
    m_shine.clear();
    for (HuntingFlame* flame : gameObject()->GetComponentsInChildren<HuntingFlame>()) flame->gameObject()->Destroy();
    // Covers the largest ring: its middle is at most 5.5 from that of the hall and it reaches 16 +
    // 1 from there, 22.5 in all.
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Fire)->RemoveGoopCircle(Middle(), kEverywhere);
    for (const Duellist& each : m_duellists) {
        if (!each.player) continue;
        each.player->SetIsOnFire(false);
        each.player->CurrentFireMeterValue = 0;
    }
}

// Fades from whatever is lit now. A lamp's goal is the tint times its colour from Begin, not times
// the present one, so tints don't pile up: in the fire green goes to 0.8 of the beginning, not to
// 0.8 of 1.18.
Routine CoopDuel::ChangeLight(Color hall, Color tintOfLamps) {
    constexpr float kTime = 1.2f;
    Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
    const Color before = AmbientLight::GetColor();
    std::vector<Color> lit;
    // One entry for each lamp, even for one that is gone, since lit and m_lamps share their index.
    for (const Lamp& lamp : m_lamps) lit.push_back(lamp.light ? lamp.light->color : lamp.color);
    floor->OverrideAmbientLight = true;
    co_await Over(kTime, [&](float part) {
        floor->OverrideAmbientColor = Color::Lerp(before, hall, part);
        for (size_t i = 0; i < m_lamps.size(); ++i)
            if (m_lamps[i].light) m_lamps[i].light->color = Color::Lerp(lit[i], m_lamps[i].color * tintOfLamps, part);
    });
}

// Also of those that he has sent back. A shot loses its rim with its life.
void CoopDuel::RimShots() const {
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles())
        for (const Duellist& each : m_duellists) {
            if (!each.player || shot->Owner() != each.player || !shot->sprite()) continue;
            // Asked in every frame because a shot can change its owner in flight; the comparison
            // spares a new outline where the rim is already right.
            const Material* rim = SpriteOutlineManager::GetOutlineMaterial(shot->sprite());
            if (!rim || rim->GetColor("_OverrideColor") != each.rim)
                SpriteOutlineManager::AddOutlineToSprite(shot->sprite(), each.rim);
        }
}

// --- Tables, one after the other ---

Routine CoopDuel::LayTables() {
    constexpr float kWarning = 1.2f, kBetween = 0.2f;
    co_await Seconds(kWarning);
    for (const Vector2 place : TablePlaces) {
        LayTable(place);
        co_await Seconds(kBetween);
    }
}

// Never on somebody. Online the host's table comes to the partner, too.
void CoopDuel::LayTable(Vector2 place) const {
    constexpr float kSpace = 2;
    constexpr Vector2 kMiddleOfTable(1, 0.6f);
    const Vector2 corner = Middle() + place;
    for (const Duellist& each : m_duellists)
        if (each.player && Vector2::Distance(each.player->CenterPosition(), corner + kMiddleOfTable) < kSpace) return;
    LootEngine::DoDefaultItemPoof(corner + kMiddleOfTable);
    if (GameNetPortal::IsViceClient()) return;
    RoomHandler* room = GetAbsoluteRoom(Middle());
    // The position is in whole cells from the room's corner: (20.7, 8.2) in a room based at (12,
    // 2) gives (8, 6).
    GameObject* made = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        Table, room, ToIntVector2(corner, VectorConversions::Floor) - room->area->basePosition, false, {}, false, false,
        -1, -1);
    if (auto* table = made ? made->GetComponent<FlippableCover>() : nullptr) room->RegisterInteractable(table);
}

// --- Fire: from the candles to a ring around both, which closes and drives them to the middle ---

static constexpr float kWidth = 1;

static DeadlyDeadlyGoopManager& Burning(GoopDefinition* fire) {
    return *DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(fire);
}

// Fire runs from each candle straight to the ring and from there both ways around. As each way is
// half a circle, one candle is enough to close it; more of them overlap.
Routine CoopDuel::SpreadFire() {
    constexpr float kWarning = 1.2f, kRunTime = 0.8f, kCloseTime = 1.6f, kThin = 0.4f, kHalfCircle = 180;
    co_await Seconds(kWarning);
    std::vector<Vector2> ways;
    for (const Transform* candle : Candles) ways.push_back(Vector2(candle->Position()) - m_fireMiddle);
    co_await Over(kRunTime, [&](float part) {
        for (const Vector2 way : ways)
            Burning(Fire).AddGoopCircle(m_fireMiddle + Vector2::Lerp(way, way.Normalized() * m_widest, part), kThin);
    });
    co_await Over(kCloseTime, [&](float part) {
        for (const Vector2 way : ways)
            for (const float side : {-1, 1}) {
                const float angle = ToAngle(way) + side * kHalfCircle * part;
                // Circles of half a width, half a width further out, cover the band from m_widest
                // to m_widest + 1, where KeepFireBurning lays its first ring.
                const Vector2 end = OrvikMathCollege::DegreesToVector(angle, m_widest + kWidth / 2);
                Burning(Fire).AddGoopCircle(m_fireMiddle + end, kWidth / 2);
            }
    });
    // No longer negative, which lets KeepFireBurning work; the first renewal and the first flame
    // are due at once.
    m_fireTime = m_nextFire = m_nextHunt = 0;
}

// In the end no place is left, so that somebody has to win.
void CoopDuel::KeepFireBurning() {
    constexpr float kClosingTime = 24, kPause = 0.5f, kLastPlace = 3;
    if (m_fireTime < 0) return;
    m_fireTime += OrvikTime::DeltaTime();
    // The ring shrinks and its middle moves to that of the hall at the same pace: with m_widest
    // 12, after 12 seconds the radius is 6 and the middle halfway there.
    const float part = std::min(1.0f, m_fireTime / kClosingTime);
    const float radius = Mathf::Lerp(m_widest, 0, part);
    const Vector2 middle = Vector2::Lerp(m_fireMiddle, Middle(), part);
    ShineFrom(middle, radius);
    BurnOutside(middle, radius + kWidth);
    Hunt(middle, radius);
    if (m_fireTime < m_nextFire) return;
    m_nextFire += kPause;
    // Renewed twice a second. Once the radius is 0, a full disc of radius 3 burns instead of a
    // band.
    Burning(Fire).AddGoopRing(middle, radius, part < 1 ? radius + kWidth : kLastPlace);
}

// Nobody waits there until the ring has closed without him. Online each peer's hero burns on his own side.
void CoopDuel::BurnOutside(Vector2 middle, float radius) const {
    constexpr float kHeat = 1.2f;  // against which no roll helps
    for (const Duellist& each : m_duellists) {
        if (!each.player || each.player->IsRemotePlayer() ||
            Vector2::Distance(each.player->CenterPosition(), middle) <= radius)
            continue;
        each.player->SetIsOnFire(true);
        each.player->IncreaseFire(kHeat * OrvikTime::DeltaTime());
    }
}

// Both in turn, from a side on which they see it come, as long as there is room to step aside.
void CoopDuel::Hunt(Vector2 middle, float radius) {
    constexpr float kPause = 1.3f, kLeastRoom = 2.5f, kAside = 110;
    const PlayerController* prey = m_duellists[m_hunts % m_duellists.size()].player;
    // Without a prey nothing is counted, so the turn stays his. With m_widest 12 the flames stop
    // after 19 seconds, when the radius falls below 2.5.
    if (m_fireTime < m_nextHunt || radius < kLeastRoom || !prey) return;
    m_nextHunt += kPause;
    // The side changes after both have had a flame: hunts 0 and 1 start 110 degrees to one side of
    // the prey, 2 and 3 to the other.
    const float side = m_hunts++ / m_duellists.size() % 2 == 0 ? kAside : -kAside;
    const float angle = ToAngle(prey->CenterPosition() - middle) + side;
    const Vector2 place = middle + OrvikMathCollege::DegreesToVector(angle, radius);
    GameObject::Instantiate(Flame, place, {}, transform())->GetComponent<HuntingFlame>()->Hunt(prey);
}

// The smaller the ring, the closer its lights are to each other.
void CoopDuel::ShineFrom(Vector2 middle, float radius) {
    constexpr int kLights = 10;
    constexpr float kRange = 5, kIntensity = 2.2f, kLeast = 0.4f, kRise = 1;
    while (m_shine.size() < kLights) {
        GameObject* made = GameObject::Create("Shine of the fire");
        made->transform()->SetParent(transform());
        auto* light = made->AddComponent<Light>();
        light->color = {1, 0.5f, 0.2f};
        light->range = kRange;
        m_shine.push_back(made);
    }
    // Rises within a second and then sinks with the ring: 1.3 at half its width, 0.4 at the end.
    // m_widest must be above 0 here; EndAct gives at least 8.
    const float strength = std::min(1.0f, m_fireTime / kRise) * Mathf::Lerp(kLeast, kIntensity, radius / m_widest);
    for (int i = 0; i < kLights; ++i) {
        const float angle = 360.0f * static_cast<float>(i) / kLights;
        m_shine[i]->transform()->SetPosition(middle + OrvikMathCollege::DegreesToVector(angle, radius + kWidth / 2));
        m_shine[i]->GetComponent<Light>()->intensity = strength;
    }
}
