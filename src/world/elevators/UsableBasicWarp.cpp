/*
 * Takes players from a ladder to another place of the floor while the screen is dark. Interact
 * tells the other peer and starts HandleWarpCooldown for the one who climbs; over there the
 * s_climb handler looks for the ladder nearest to the climber's copy and runs the same routine for
 * that peer's own player. A ladder that the partner leads reports itself as far away and refuses
 * Interact. FindDestination turns the two flags into a place, and m_justWarped bars a second climb
 * until the picture is back.
 */
#include "world/elevators/UsableBasicWarp.h"

#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomVisits.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "world/elevators/FloorWarp.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

CLASS(UsableBasicWarp, OrvikBehaviour, IsRatTrapdoorLadder, IsHelicopterLadder);

void UsableBasicWarp::WhenStarted() {
    if (RoomHandler* room = GetAbsoluteRoom(transform()->Position())) room->RegisterInteractable(this);
}

bool UsableBasicWarp::IsInBlackMarket() const { return IsBlackMarket(GetAbsoluteRoom(transform()->Position())); }

bool UsableBasicWarp::TakesAlong(const PlayerController* player) const {
    // Outside the black market any player who exists will do; inside it he must be in the ladder's
    // own room.
    return player && (!IsInBlackMarket() || player->CurrentRoom() == GetAbsoluteRoom(transform()->Position()));
}

// A ghost climbs nothing, and would leave him down here for good.
bool UsableBasicWarp::IsLedByPartner() const {
    // Only the vice client has a host to wait for; elsewhere this stays null.
    const PlayerController* host = GameNetPortal::IsViceClient() ? GameManager::Instance()->SecondaryPlayer() : nullptr;
    return PlaysOn(host) && (!IsInBlackMarket() || TakesAlong(host));
}

float UsableBasicWarp::GetDistanceToPoint(Vector2 point) {
    constexpr float kFarAway = 1000;
    return IsLedByPartner() ? kFarAway : Vector2::Distance(point, sprite()->WorldBottomCenter());
}

// The other player comes along, by the ladder that is nearest to the one who climbs.
static const PlayerEvent<> s_climb({714915595, 549495570}, [](PlayerController* remotePlayer) {
    GameManager* game = GameManager::Instance();
    const Vector2 place = remotePlayer->CenterPosition();
    auto distanceTo = [place](const UsableBasicWarp* ladder) {
        return Vector2::Distance(place, ladder->sprite()->WorldBottomCenter());
    };
    std::vector<UsableBasicWarp*> ladders = FindAll<UsableBasicWarp>();
    auto nearest = std::ranges::min_element(ladders, {}, distanceTo);
    // This goes straight to the routine, past the checks in Interact, which would refuse on a peer
    // that is being led. With no ladder on the floor the search gives the end, and nothing
    // happens.
    if (nearest != ladders.end() && (*nearest)->TakesAlong(OwnPlayer()))
        game->Dungeon()->StartRoutine(*nearest, (*nearest)->HandleWarpCooldown(OwnPlayer()));
});

void UsableBasicWarp::Interact(PlayerController* interactor) {
    if (m_justWarped || IsLedByPartner()) return;
    s_climb.Tell();
    // The ladder may fall asleep or go before the climb has ended.
    GameManager::Instance()->Dungeon()->StartRoutine(this, HandleWarpCooldown(interactor));
}

// Below its middle, or as near to that as a low room allows.
static Vector2 PlaceIn(const RoomHandler& entrance) {
    // A centre cell of (20, 30) gives (20, 25).
    const Vector2 place = entrance.GetCenterCell().ToVector2() + Vector2(0, -5);
    const std::optional<IntVector2> cell = entrance.GetNearestAvailableCell(place, IntVector2(2, 2), CellTypes::FLOOR);
    // Only a cell that differs from the wish is shifted by one: (18, 26) becomes (19, 27), while
    // the wish itself is returned as it is.
    return !cell || *cell == IntVector2(place) ? place : cell->ToVector2() + Vector2::One();
}

std::optional<Vector2> UsableBasicWarp::FindDestination() const {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    // The rat's flag is asked first and wins if both are set. Of several trapdoors the first in
    // the list counts.
    if (IsRatTrapdoorLadder) {
        const auto& trapdoors = StaticReferenceManager::AllRatTrapdoors;
        if (trapdoors.empty()) return {};
        return XY(trapdoors.front()->transform()->Position()) + Vector2(2, 3.25f);
    }
    if (!IsHelicopterLadder) return PlaceIn(*data.Entrance);
    for (const RoomHandler* room : data.rooms) {
        const CellArea& area = *room->area;
        // A room based at (100, 40) and 30 wide gives (115, 48): the middle of its width, 8 above
        // its lower edge.
        if (area.PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
            area.PrototypeRoomBossSubcategory != PrototypeDungeonRoomRoomBossSubCategory::MINI_BOSS)
            return area.basePosition.ToVector2() + Vector2(area.dimensions.x * 0.5f, 8);
    }
    return {};
}

Routine UsableBasicWarp::HandleWarpCooldown(Ref<PlayerController> player) {
    Ref self = this;
    // Found before the first wait and kept as a copy, so that nothing of the ladder is needed
    // after it.
    std::optional<Vector2> destination = FindDestination();
    // Leaving before the flag and the fade keeps a ladder without a destination from locking
    // itself or darkening the screen.
    if (!destination) co_return;
    m_justWarped = true;
    Audio::Post("Play_CHR_climb_01", gameObject());
    FloorWarp::Fade(false);
    co_await Seconds(FloorWarp::kFadeTime);
    if (player) {
        player->SetInputOverride(FloorWarp::kInputOverride);
        FloorWarp::Move(*player, *destination);
        player->ClearInputOverride(FloorWarp::kInputOverride);
    }
    // Outside the check on the player: the picture has to return even if he went away in the dark.
    FloorWarp::Fade(true);
    co_await Seconds(1);
    if (self) m_justWarped = false;
}
