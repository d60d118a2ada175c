/*
 * Turns separate rooms into one maze by moving the player whenever he leaves one. Initialize
 * gathers the rooms in m_centralRoomSeries, and EachFrame waits until the player is in the first
 * before it watches his exits. JudgeExit compares the way he took with the current step of the
 * solution and hands over to one of the Handle methods, which shift him with MoveTo. On the host
 * they end in TellPartner, whose s_step runs the matching method on the guest. A return to the
 * floor's entrance calls ResetMaze, and the maze can begin again.
 */
#include "world/secrets/RedudizaruzIvuMazeSystemController.h"

#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/secrets/RatsRooms.h"

CLASS(RedudizaruzIvuMazeSystemController, DungeonPlaceableBehaviour);

// The trap and the last room are larger, and have no doors where he comes in.
static constexpr IntVector2 kInwards(3, 3);
// Indexes into m_centralRoomSeries: 0 to 5 belong to the six steps, 6 and 7 to the first and the
// second mistake.
static constexpr int kRoomCount = 8, kFirstWrongRoom = 6, kSecondWrongRoom = 7;
// The numbers travel between the peers as plain ints, so both must agree on them; s_step ignores a
// number that isn't listed here.
enum Outcome { Continues = 1, Fails = 2, Wins = 3 };

// Before, the host calls the other player to his own one's place.
static const PlayerEvent<int, int> s_step({3559908049, 2496316203}, [](int newLivingRoomIndex, int outcome) {
    PlayerController* player = OwnPlayer();
    auto* maze = FindFirst<RedudizaruzIvuMazeSystemController>(true);
    if (!player || !maze) return;
    // A temporary failure has no outcome of its own: it reaches the guest as Continues with room 6
    // or 7.
    if (outcome == Continues) maze->HandleContinuance(player, newLivingRoomIndex);
    if (outcome == Fails) maze->HandleFailure(player);
    if (outcome == Wins) maze->HandleVictory(player);
});

static GameManager& Game() { return *GameManager::Instance(); }
static const DungeonData& Floor() { return *Game().Dungeon()->data; }

// --- Its rooms ---

Routine RedudizaruzIvuMazeSystemController::Begin() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    transform()->SetParent(nullptr);  // it goes on while the first room sleeps
    // EachFrame may have done it already, and a second run would add the rooms twice.
    if (!m_isInitialized) Initialize();
}

void RedudizaruzIvuMazeSystemController::Initialize() {
    // Set before the room is looked for, so a maze without one isn't tried again in each frame and
    // stays inactive.
    m_isInitialized = true;
    RoomHandler* first = GetAbsoluteParentRoom();
    if (!first) return;
    first->OverrideVisibility = RoomHandler::VisibilityStatus::CURRENT;
    Pixelator::Instance()->ProcessOcclusionChange({}, 1, first, false);
    m_currentSolution = GameManager::GetRedudizaruzIvuSolution();
    if (GameStatsManager::Instance()->GetFlag(TombrelFlags::THIEVING_RAT_NOTE_06)) {
        std::string way;
        for (DungeonDataDirection direction : m_currentSolution) way += ToText(direction) + " ";
        Log::Message("<color=#FF0000>{0}</color>", "Rat Solution: " + way);
    }
    AddLivingRoom(first);
    for (RoomHandler* room : Floor().rooms) {
        // A room joined to nothing but the floor's entrance gets the maze's first room as the goal
        // of its pitfall.
        if (room->connectedRooms.size() == 1 && room->connectedRooms.front() == Floor().Entrance) {
            room->TargetPitfallRoom = first;
            room->ForcePitfallForFliers = true;
        }
        // The first room is in the series already and must not come twice. The others follow in
        // the order of the floor's list, which settles which of them become the wrong rooms 6 and
        // 7.
        if (room != first &&
            room->area->PrototypeRoomSpecialSubcategory == PrototypeDungeonRoomRoomSpecialSubCategory::NPC_STORY)
            AddLivingRoom(room);
    }
    // JudgeExit and its helpers use fixed indexes up to 7, so with fewer than eight rooms the maze
    // stays off.
    m_mazeIsActive = std::ssize(m_centralRoomSeries) >= kRoomCount;
    if (!m_mazeIsActive) Log::Warning("The maze has only {0} rooms.", m_centralRoomSeries.size());
}

// Those around it are never seen: who comes there is moved on.
void RedudizaruzIvuMazeSystemController::AddLivingRoom(RoomHandler* room) {
    m_centralRoomSeries.emplace_back(room);
    for (RoomHandler* connected : room->connectedRooms) connected->PreventRevealEver = true;
}

// --- The way through it ---

void RedudizaruzIvuMazeSystemController::ResetMaze() {
    Log::Warning("resetting the maze!!!!");
    // Cleared so that EachFrame doesn't come back here in each frame that the player spends in the
    // entrance. The counters below describe one position on the way and have to go back together.
    m_playerHasLeftEntrance = false;
    m_currentTargetDirectionIndex = m_currentLivingRoomIndex = m_errors = 0;
    m_mazeIsActive = std::ssize(m_centralRoomSeries) >= kRoomCount;
}

// Of two peers both follow the host's player, and his partner while he is a ghost.
PlayerController* RedudizaruzIvuMazeSystemController::TrackedPlayer() {
    if (!GameNetPortal::IsMultiplayerMode()) return Game().BestActivePlayer();
    // OwnPlayer is someone else on each peer, so the guest swaps the pair and both look at the
    // same person. The guest's player is chosen only if he plays on and the host's doesn't. The
    // result may be null, which EachFrame checks.
    PlayerController *hosts = OwnPlayer(), *guests = Game().SecondaryPlayer();
    if (GameNetPortal::IsViceClient()) std::swap(hosts, guests);
    return PlaysOn(hosts) || !PlaysOn(guests) ? hosts : guests;
}

void RedudizaruzIvuMazeSystemController::EachFrame() {
    if (Dungeon::IsGenerating || !GameManager::HasInstance() || !Game().Dungeon()) return;
    if (!m_isInitialized) Initialize();
    PlayerController* player = TrackedPlayer();
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    // Stands before the check for an active maze: after the trap or a victory m_mazeIsActive is
    // false, and this is the way to turn it on again.
    if (m_playerHasLeftEntrance && room && room == Floor().Entrance) return ResetMaze();
    if (!player || player->IsGhost || player->healthHaver()->IsDead() || !m_mazeIsActive) return;
    if (!m_playerHasLeftEntrance) {
        m_playerHasLeftEntrance = room && room == m_centralRoomSeries.front();
        return;
    }
    const RoomHandler* living = m_centralRoomSeries[m_currentLivingRoomIndex];
    if (room == living && player->InExitCell) HandleNearestExitOcclusion(player);  // he doesn't walk into the dark
    // He must be out of the doorway as well, so a step into it and back costs nothing. The guest
    // leaves the verdict to the host and waits for s_step.
    if (room && room != living && !player->InExitCell && !GameNetPortal::IsViceClient()) JudgeExit(player);
}

void RedudizaruzIvuMazeSystemController::JudgeExit(PlayerController* player) {
    constexpr int kPatience = 2;
    constexpr float kTimeToFollow = 1;  // until a partner's own peer has brought him where the last exit leads
    // Holds for a remote player only: after a judgement at 12.0 the next comes at 13.0 at the
    // earliest. Without the pause his old position could pass for another exit.
    if (player->IsRemotePlayer() && Time::GameTime() < m_lastJudgement + kTimeToFollow) return;
    m_lastJudgement = Time::GameTime();
    const IntVector2 middle = m_centralRoomSeries[m_currentLivingRoomIndex]->Epicenter;
    // The larger part of the offset from the room's middle gives the way: with the middle at (20,
    // 20) and the player at (34, 23) the offset is (14, 3), so he went EAST.
    const DungeonDataDirection way =
        DungeonData::GetDirectionFromVector2(OrvikUtility::GetMajorAxis(player->CenterPosition() - middle.ToVector2()));
    if (m_errors >= kPatience) {
        HandleFailure(player);
    } else if (way != m_currentSolution[m_currentTargetDirectionIndex]) {
        HandleTemporaryFailure(player);
        // Counted after the call, because HandleTemporaryFailure picks its room by the earlier
        // mistakes: none gives 6, one gives 7.
        ++m_errors;
    } else if (m_currentTargetDirectionIndex == std::ssize(m_currentSolution) - 1) {
        // The last step was right. The index stays at 5, so it doesn't run past the solution's
        // end.
        HandleVictory(player);
    } else {
        HandleContinuance(player, NextRoom());
        ++m_currentTargetDirectionIndex;
    }
}

// Room and step rise together: in room 2 the step is 2 as well. Room 6 stands in for room 0, since
// the way begins anew there; a right first step leads from it to room 1, and both match again.
int RedudizaruzIvuMazeSystemController::NextRoom() const {
    if (m_currentLivingRoomIndex < kFirstWrongRoom - 1) return m_currentLivingRoomIndex + 1;
    return m_currentLivingRoomIndex == kFirstWrongRoom ? 1 : 0;
}

std::optional<DungeonDataDirection> RedudizaruzIvuMazeSystemController::RightWay() const {
    if (!m_mazeIsActive || !m_playerHasLeftEntrance) return {};
    return m_currentSolution[m_currentTargetDirectionIndex];
}

// --- What comes of it ---

void RedudizaruzIvuMazeSystemController::MoveTo(PlayerController* player, RoomHandler* target, IntVector2 offset) {
    const RoomHandler* from = player->CurrentRoom();
    // Read before the warp, because the camera is given the old place too.
    const Vector3 before = player->transform()->Position();
    const bool isBrought = GameNetPortal::IsViceClient();  // by the host, who has told him his place already
    if (from && !isBrought) {
        // Keeps his place relative to the room's base, shifted by offset. From base (10, 10) to
        // base (50, 30) with kInwards the way is (43, 23), so a player at (14, 12) comes out at
        // (57, 35).
        const IntVector2 way = target->area->basePosition + offset - from->area->basePosition;
        player->WarpToPointAndBringCoopPartner(XY(before) + way.ToVector2(), false, true);
    }
    // Makes the target his current room at once: HandleNearestExitOcclusion reads it right
    // afterwards, and EachFrame would take the old room for a new exit.
    player->ForceChangeRoom(target);
    if (player->IsRemotePlayer())
        Game().MainCameraController()->ForceToPlayerPosition(OwnPlayer());  // a ghost, who comes along
    else if (isBrought)
        Game().MainCameraController()->ForceToPlayerPosition(player);
    else
        Game().MainCameraController()->ForceToPlayerPosition(player, before);
}

// The host's player is there; the other one comes to him.
static void TellPartner(const PlayerController& player, int newLivingRoomIndex, Outcome outcome) {
    if (!GameNetPortal::IsHostClient()) return;
    // Has to go out before s_step, because MoveTo on the guest leaves out the warp and counts on a
    // player who is in place.
    NetPlayerFiringSyncProcess::Bring(player.transform()->Position(), true);
    s_step.Tell(newLivingRoomIndex, outcome);
}

void RedudizaruzIvuMazeSystemController::HandleContinuance(PlayerController* cp, int newLivingRoomIndex) {
    // The index may have come from the other peer, so it is checked before it is used.
    if (newLivingRoomIndex < 0 || newLivingRoomIndex >= std::ssize(m_centralRoomSeries)) return;
    m_currentLivingRoomIndex = newLivingRoomIndex;
    // The move comes before the occlusion, which is worked out from the player's new room and
    // position.
    MoveTo(cp, m_centralRoomSeries[newLivingRoomIndex]);
    HandleNearestExitOcclusion(cp);
    const Vector3 place = cp->transform()->Position();
    if (GameNetPortal::IsHostClient()) Log::Message("[老鼠房 HandleContinuance] 主机 ({0}, {1})", place.x, place.y);
    TellPartner(*cp, newLivingRoomIndex, Continues);
}

void RedudizaruzIvuMazeSystemController::HandleTemporaryFailure(PlayerController* cp) {
    m_currentTargetDirectionIndex = 0;
    HandleContinuance(cp, m_errors ? kSecondWrongRoom : kFirstWrongRoom);
}

void RedudizaruzIvuMazeSystemController::HandleFailure(PlayerController* cp) {
    // Switched off first, so the judging ends even if the floor has no trap.
    m_mazeIsActive = false;
    RoomHandler* trap = RatsRooms::FindTrap();
    if (!trap) return;
    MoveTo(cp, trap, kInwards);
    HandleNearestExitOcclusion(cp);
    // The 0 is only a filler: s_step reads the room index for Continues alone.
    TellPartner(*cp, 0, Fails);
}

void RedudizaruzIvuMazeSystemController::HandleVictory(PlayerController* cp) {
    m_mazeIsActive = false;
    RoomHandler* target = RatsRooms::FindBeforeBoss(2);
    if (!target) return;
    MoveTo(cp, target, kInwards);
    TellPartner(*cp, 0, Wins);
}

// --- What can be seen of the way back ---

void RedudizaruzIvuMazeSystemController::HandleNearestExitOcclusion(PlayerController* cp) {
    RoomHandler* room = cp->CurrentRoom();
    if (!room) return;
    const RuntimeExitDefinition* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (PrototypeRoomExit* exit : room->area->instanceUsedExits) {
        const Ref<RuntimeRoomExitData>& data = room->area->exitToLocalDataMap[exit];
        const Ref<RuntimeExitDefinition>* definition = room->exitDefinitionsByExit.Find(data);
        // An exit without a runtime definition has no cells to uncover and is passed over.
        if (!definition) continue;
        const IntVector2 cell = room->area->basePosition + data->ExitOrigin() - IntVector2::One();
        const float distance = Vector2::Distance(cell.ToCenterVector2(), cp->CenterPosition());
        if (distance >= nearestDistance) continue;
        nearestDistance = distance;
        nearest = *definition;
    }
    if (!nearest) return;

    // The box starts inside out, so the first cell sets both corners. If it is still inside out
    // after the loop, no cell was found and there is nothing to redraw.
    IntVector2 min = IntVector2::MaxValue(), max = IntVector2::MinValue();
    for (const RuntimeExitDefinition::Cells* cells :
         {nearest->GetCellsForRoom(nearest->downstreamRoom), nearest->GetCellsForRoom(nearest->upstreamRoom),
          &nearest->IntermediaryCells}) {
        if (!cells) continue;
        for (IntVector2 cell : *cells) {
            ProcessCell(Floor(), cell);
            min = IntVector2::Min(min, cell);
            // ProcessCell reaches two cells above its own, and the box has to cover them: cell
            // (24, 29) alone gives (24, 29) to (24, 31).
            max = IntVector2::Max(max, cell + IntVector2(0, 2));
        }
    }
    if (min.x > max.x) return;
    Pixelator::Instance()->ProcessModifiedRanges(min, max);
    Pixelator::Instance()->MarkOcclusionDirty();
}

// Uncovers a cell and the two above it, skipping places where the floor has none. The present
// occlusion is set to the visible target of 0 as well, so nothing is left to fade.
void RedudizaruzIvuMazeSystemController::ProcessCell(const DungeonData& data, IntVector2 pos) {
    for (int height = 0; height < 3; ++height) {
        CellData* cell = data.GetCellSafe(pos + IntVector2(0, height));
        if (!cell) continue;
        CellOcclusionData& light = cell->occlusionData;
        light.cellRoomVisiblityCount = light.cellRoomVisitedCount = 1;
        light.overrideOcclusion = true;
        light.cellVisibleTargetOcclusion = 0;
        light.cellVisitedTargetOcclusion = 0.7f;
        light.cellOcclusion = 0;
    }
}
