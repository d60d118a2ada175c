/*
 * Sends trails of light over the floor for as long as the component lives. One endless routine
 * starts a wave every 0.5 to 1.25 seconds, with a trail for each player who is no ghost and stands
 * in a room of a fitting subtype. Each trail is a routine of its own that walks from cell to cell,
 * leaves a light at each, turns at random and now and then starts a branch, which runs by the same
 * rules. Trails share no state, so they may cross and end independently.
 */
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/SpawnManager.h"

namespace {
using Direction = DungeonDataDirection;

// Lets streaks of light race along the floor around the players.
class FuturevrelGroundLightDoer : public Component {
public:
    Ref<GameObject> lightNorthVFX;
    Ref<GameObject> lightEastVFX;
    Ref<GameObject> lightSouthVFX;
    Ref<GameObject> lightWestVFX;

    void WhenStarted() override { StartRoutine(HandleLightningTrails()); }

private:
    // A new heading, and the shift that lines the corner pieces up.
    struct Turn {
        Direction direction;
        IntVector2 shift;
    };
    struct Turns {
        Turn first, second;  // at a fork the trail takes the second and a branch the first
    };

    // Both turns are at right angles to the heading, so a trail never doubles back on the spot. A
    // trail heading north at cell (10, 5) goes on west from (10, 5) or east from (11, 5). The
    // default stands for west.
    static Turns TurnsFrom(Direction heading) {
        switch (heading) {
            case Direction::NORTH: return {{Direction::WEST, {0, 0}}, {Direction::EAST, {1, 0}}};
            case Direction::EAST: return {{Direction::SOUTH, {-1, -1}}, {Direction::NORTH, {-1, 0}}};
            case Direction::SOUTH: return {{Direction::WEST, {0, 1}}, {Direction::EAST, {1, 1}}};
            default: return {{Direction::SOUTH, {0, -1}}, {Direction::NORTH, {0, 0}}};
        }
    }

    static bool ShowsTrails() {
        using Quality = GameOptions::GenericHighMedLowOption;
        const Quality quality = GameManager::Options()->m_shaderQuality;
        return !Dungeon::IsGenerating && quality != Quality::LOW && quality != Quality::VERY_LOW;
    }

    static bool IsInLitRoom(const PlayerController* player) {
        const RoomHandler* room = player->CurrentRoom();
        return room && (room->RoomVisualSubtype == 7 || room->RoomVisualSubtype == 8);
    }

    Routine HandleLightningTrails() {
        while (true) {
            // Asked again before each wave, so a changed quality setting takes effect without a
            // restart. Trails already under way run on to their end.
            if (!ShowsTrails()) {
                co_await Seconds(1);
                continue;
            }
            for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers())
                if (player && !player->IsGhost && IsInLitRoom(player))
                    StartRoutine(HandleLightingLightTrail(DungeonData::GetRandomCardinalDirection(),
                                                          ToIntVector2(player->CenterPosition()), false));
            co_await Seconds(Random::Range(0.5f, 1.25f));
        }
    }

    Routine HandleLightingLightTrail(Direction direction, IntVector2 cell, bool isBranch) {
        constexpr int kMostSteps = 200;
        PlaceLight(direction, cell);
        int numIterations = 0, tilesSinceTurn = 0;
        // A trail from a player rests 0.25 seconds on its first light, while a branch moves on at
        // once. After that it takes one step a frame, at most 201 of them, as the count runs from
        // 0 to 200.
        for (float delay = isBranch ? 0 : 0.25f; numIterations <= kMostSteps; co_await NextFrame()) {
            if (delay > 0) delay -= OrvikTime::DeltaTime();
            if (delay > 0) continue;
            ++tilesSinceTurn;
            cell += DungeonData::GetIntVector2FromDirection(direction);
            if (!CanPass(cell)) co_return;
            // From the second cell after a turn on, each step has a chance of one in four to turn.
            // Of these turns one in twenty forks, once more than three steps are done.
            if (Random::Value() > 0.75f && tilesSinceTurn >= 2) {
                tilesSinceTurn = 0;
                const Turns turns = TurnsFrom(direction);
                const bool forks = Random::Value() > 0.95f && numIterations > 3;
                if (forks)
                    StartRoutine(HandleLightingLightTrail(turns.first.direction, cell + turns.first.shift, true));
                const Turn& turn = forks || Random::Value() > 0.5f ? turns.second : turns.first;
                direction = turn.direction;
                cell += turn.shift;
            }
            PlaceLight(direction, cell);
            ++numIterations;
        }
    }

    static bool CanPass(IntVector2 cell) {
        const ::Dungeon* floor = GameManager::Instance()->Dungeon();
        // Without a floor nothing can be passed, which ends the trails still running when the
        // level goes away.
        if (!floor || !floor->data) return false;
        const CellType type = floor->data->GetCellTypeSafe(cell);
        return type != CellType::WALL && type != CellType::PIT;
    }

    void PlaceLight(Direction direction, IntVector2 cell) const {
        // A direction without a light, or an effect that did not spawn, leaves a gap and the trail
        // goes on.
        if (GameObject* light = InstantiateVFXFromDirection(direction))
            light->transform()->SetPosition(ToVector3ZisY(Vector2(cell), 1.5f));
    }

    GameObject* InstantiateVFXFromDirection(Direction direction) const {
        switch (direction) {
            case Direction::NORTH: return SpawnManager::SpawnVFX(lightNorthVFX);
            case Direction::EAST: return SpawnManager::SpawnVFX(lightEastVFX);
            case Direction::SOUTH: return SpawnManager::SpawnVFX(lightSouthVFX);
            case Direction::WEST: return SpawnManager::SpawnVFX(lightWestVFX);
            default: return nullptr;
        }
    }
};
CLASS(FuturevrelGroundLightDoer, Component, lightNorthVFX, lightEastVFX, lightSouthVFX, lightWestVFX);
}  // namespace
