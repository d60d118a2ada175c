#include "world/pasts/CoopDuel.h"

#include "actors/HealthHaver.h"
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
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/pasts/PastStage.h"

CLASS(CoopDuel, Component, Table, TablePlaces, Fire, Candles);

static const WorldEvent<int> s_act("CoopDuelAct", EventPath::FromHost, &CoopDuel::BeginAct);

static constexpr int kActs = 3;

static float StrengthOf(const PlayerController& player) {
    return player.healthHaver()->GetCurrentHealth() + player.healthHaver()->Armor();
}

// --- The acts ---

void CoopDuel::Begin(PlayerController* first, PlayerController* second) {
    for (PlayerController* player : {first, second})
        if (player) m_duellists.push_back({player, StrengthOf(*player)});
    m_act = InTheOpen;
    m_actTime = 0;
}

float CoopDuel::StrengthOfWeaker() const {
    float least = 1;
    for (const Duellist& each : m_duellists)
        if (each.player && each.strength > 0) least = std::min(least, StrengthOf(*each.player) / each.strength);
    return least;
}

void CoopDuel::EachFrame() {
    constexpr float kLongestAct = 18, kRounding = 0.01f;
    if (m_act == None) return;
    if (!GameManager::PVP_ENABLED) return End();
    m_actTime += OrvikTime::DeltaTime();
    if (m_act == InTheFire) return KeepFireBurning();
    if (GameNetPortal::IsViceClient()) return;
    const float untilNext = 1 - float(m_act) / kActs;
    if (m_actTime < kLongestAct && StrengthOfWeaker() > untilNext + kRounding) return;
    const int next = m_act + 1;
    BeginAct(next);
    s_act.Tell(next);
}

void CoopDuel::BeginAct(int number) {
    constexpr float kTimeToSay = 2;
    constexpr Vector2 kAboveHead(0.5f, 1.5f);
    if (m_act == None || number <= m_act || number > kActs) return;
    m_act = static_cast<Act>(number);
    m_actTime = 0;
    Audio::Post("Play_OBJ_duel_bell_01", gameObject());
    const bool isFire = m_act == InTheFire;
    const PlayerController* speaker =
        m_duellists.empty() ? nullptr : m_duellists[isFire ? m_duellists.size() - 1 : 0].player.Get();
    if (speaker)
        PastStage::Say(speaker->transform(), kAboveHead, isFire ? "#COOPPAST_FIRE" : "#COOPPAST_TABLES", kTimeToSay);
    StartRoutine(isFire ? ChangeLight({0.8f, 0.4f, 0.36f, 1}, {1, 0.35f, 0.15f, 1})
                        : ChangeLight({0.92f, 0.76f, 0.5f, 1}, {1, 0.85f, 0.5f, 1}));
    StartRoutine(isFire ? SpreadFire() : LayTables());
}

void CoopDuel::End() {
    constexpr float kEverywhere = 20;
    m_act = None;
    StopAllRoutines();
    GameManager::Instance()->Dungeon()->OverrideAmbientLight = false;
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Fire)->RemoveGoopCircle(Middle(), kEverywhere);
    for (const Duellist& each : m_duellists) {
        if (!each.player) continue;
        each.player->SetIsOnFire(false);
        each.player->CurrentFireMeterValue = 0;
    }
}

Routine CoopDuel::ChangeLight(Color hall, Color candles) {
    constexpr float kTime = 1.2f;
    Ref<Dungeon> floor = GameManager::Instance()->Dungeon();
    const std::vector<Light*> lamps = gameObject()->GetComponentsInChildren<Light>();
    const Color before = AmbientLight::GetColor();
    const Color lit = lamps.empty() ? candles : lamps.front()->color;
    floor->OverrideAmbientLight = true;
    co_await Over(kTime, [&](float part) {
        floor->OverrideAmbientColor = Color::Lerp(before, hall, part);
        for (Light* lamp : lamps) lamp->color = Color::Lerp(lit, candles, part);
    });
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
    constexpr Vector2 kMiddleOfTable(2, 1.2f);
    const Vector2 corner = Middle() + place;
    for (const Duellist& each : m_duellists)
        if (each.player && Vector2::Distance(each.player->CenterPosition(), corner + kMiddleOfTable) < kSpace) return;
    LootEngine::DoDefaultItemPoof(corner + kMiddleOfTable);
    if (GameNetPortal::IsViceClient()) return;
    RoomHandler* room = GetAbsoluteRoom(Middle());
    GameObject* made = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        Table, room, ToIntVector2(corner, VectorConversions::Floor) - room->area->basePosition, false, {}, false, false,
        -1, -1);
    if (auto* table = made ? made->GetComponent<FlippableCover>() : nullptr) room->RegisterInteractable(table);
}

// --- Fire: from the candles to a ring, which closes ---

static constexpr float kWidest = 8, kWidth = 1;

static DeadlyDeadlyGoopManager& Burning(GoopDefinition* fire) {
    return *DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(fire);
}

Routine CoopDuel::SpreadFire() {
    constexpr float kWarning = 1.2f, kRunTime = 0.8f, kCloseTime = 1.4f, kThin = 0.4f, kHalfGap = 65;
    co_await Seconds(kWarning);
    std::vector<Vector2> ways;
    for (const Transform* candle : Candles) ways.push_back(Vector2(candle->Position()) - Middle());
    co_await Over(kRunTime, [&](float part) {
        for (const Vector2 way : ways)
            Burning(Fire).AddGoopCircle(Middle() + Vector2::Lerp(way, way.Normalized() * kWidest, part), kThin);
    });
    co_await Over(kCloseTime, [&](float part) {
        for (const Vector2 way : ways)
            for (const float side : {-1, 1})
                Burning(Fire).AddGoopCircle(Middle() + OrvikMathCollege::DegreesToVector(
                                                           ToAngle(way) + side * kHalfGap * part, kWidest + kWidth / 2),
                                            kWidth / 2);
    });
    m_fireTime = m_nextFire = 0;
}

void CoopDuel::KeepFireBurning() {
    constexpr float kNarrowest = 5, kClosingTime = 30, kPause = 0.5f;
    if (m_fireTime < 0) return;
    m_fireTime += OrvikTime::DeltaTime();
    if (m_fireTime < m_nextFire) return;
    m_nextFire += kPause;
    const float radius = Mathf::Lerp(kWidest, kNarrowest, m_fireTime / kClosingTime);
    Burning(Fire).AddGoopRing(Middle(), radius, radius + kWidth);
}
