#pragma once
#include "items/FloorThings.h"

class MidGameFloorData;
class PlayerController;
class RoomHandler;

// Sees to it that what players win, buy, use up or give away stays so when the run goes on later: saves it soon
// afterwards and whenever the game is left, but never in a fight, which begins anew then, from the state before it.
// Belongs to the floor, and also knows what waits there to be taken.
class RunKeeper : public Component {
public:
    // Null when this floor has none.
    static RunKeeper* OfFloor();
    // Somebody fights on this floor. Whoever arrives in a fight has a run all the same.
    bool IsInFight() const;
    // He talks, falls, or has paid for a game of the shooting gallery: that is over soon, and may give something.
    static bool IsBusy(const PlayerController& player);
    // Nobody is left to be fought there.
    static bool IsAtPeace(const RoomHandler& room);
    // Likewise, but for a mimic that players have left alone.
    static bool IsWon(const RoomHandler& room);

    // The room's boss is beaten, though he still dies, or its doors stay shut.
    void NoteVictory(RoomHandler* room);
    // The way on leads down the pits.
    void LeadDownPits();
    bool LeadsDownPits() const { return m_leadsDownPits; }
    // These were dug only now, with all that stands in them. A run that goes on digs them again.
    void NoteDugRooms(std::span<RoomHandler* const> rooms);
    // The room begins anew: its enemies have come back.
    void NoteEnemiesAgain(const RoomHandler& room);
    // To the end of the story it is all one fight.
    void BeginLastFight() { m_isLastFight = true; }

    // It has stood or lain there since the floor was made, and will when it is made anew.
    bool IsOfFloor(const Component* thing) const { return m_things.Has(thing); }

    // Online: what was his own lies there for both now. His partner must know at once, else he would have it twice.
    void NoteOffered();

    // All that has changed on the floor, and what waits there.
    Ref<MidGameFloorData> TakeFloor(FloorThings::Whose whose = FloorThings::Whose::Alls);
    // Once the floor is ready, it gets as it was left.
    void RestoreFloor(MidGameFloorData* floor);
    // Online: what both players have changed, for whoever comes back to the host's floor.
    FloorState TakeShared() const { return m_things.Take(FloorThings::Whose::Shared); }
    void RestoreShared(FloorState state);

    void EachFrame() override;
    void WhenPaused(bool isPaused) override;
    void WhenQuitting() override;

private:
    void Begin();
    void Restore(MidGameFloorData& floor);
    void RestoreOlder();
    void OpenWays(const MidGameFloorData& floor);
    void KeepWithPartner();
    bool MayTouchRun() const;
    bool IsDoneForNow();
    void SaveIfChanged();
    std::vector<int> LookAtRun();

    bool m_hasBegun = false;
    FloorThings m_things;
    bool m_leadsDownPits = false;
    Ref<RoomHandler> m_wonRoom;
    bool m_isLastFight = false;
    Ref<MidGameFloorData> m_toRestore;
    Ref<MidGameFloorData> m_older;  // of a run that goes on: what is known only by its place
    FloorState m_shared;            // to be restored
    bool m_isInFight = false;
    bool m_hasFought = false;  // and nothing was saved since
    float m_timeToLook = 0;
    int m_looksSinceChange = 0;
    std::vector<int> m_seen, m_saved, m_kept;  // in numbers, to be compared
    float m_timeToKeep = 0;
    int m_keptThings = 0;  // of the player, by their numbers
};
