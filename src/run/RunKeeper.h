#pragma once
#include "items/IUsableOnce.h"
#include "run/MidGameFloorData.h"

class AIActor;
class DebrisObject;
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

    // The room's boss is beaten, though he still dies, or its doors stay shut.
    void NoteVictory(RoomHandler* room);
    // The way on leads down the pits.
    void LeadDownPits();
    // These rooms were dug only now, with all that stands in them. A run that goes on digs them again.
    void Include(std::span<RoomHandler* const> rooms);
    // Those of this room have come back, and must be beaten once more.
    void MeetAgain(const RoomHandler& room);
    // To the end of the story it is all one fight.
    void BeginLastFight() { m_isLastFight = true; }

    // It has lain there since the floor was made, and will when it is made anew.
    bool WasLyingThere(const Component* thing) const;

    // What the run has left on the floor as it is now.
    Ref<MidGameFloorData> LookAtFloor();
    // Once the floor is ready. What nobody has taken waits where the players arrive.
    void GoOnWith(MidGameFloorData* floor) { m_resumed = floor; }

    void EachFrame() override;
    void WhenPaused(bool isPaused) override;
    void WhenQuitting() override;

private:
    struct Thing {
        InterfaceRef<IUsableOnce> thing;
        Vector2 place;
    };
    struct LyingThing {
        Ref<Component> thing;  // debris, or a pickup that was placed there
        Vector2 place;
    };
    struct RememberingThing {
        Ref<Component> thing;
        std::string kind;
        Vector2 place;
        int number;
        std::vector<Value> atFirst;
    };
    struct Enemy {
        Ref<AIActor> enemy;
        Ref<RoomHandler> room;
        Vector2 place;

        bool IsBeaten() const;
    };

    void Begin();
    void NoteThings(std::span<RoomHandler* const> rooms);
    void Resume(const MidGameFloorData& floor);
    void UseUpAgain(const std::vector<Vector2>& places);
    void RemindThings(const std::vector<MidGameThingData>& things);
    void TakeAwayTheBeaten(const MidGameFloorData& floor);
    void OpenWays(const MidGameFloorData& floor);
    static void LeavePiles(const MidGameFloorData& floor);
    bool WasLaidOut(const IUsableOnce* thing) const;
    bool MayTouchRun() const;
    bool IsDoneForNow();
    void SaveIfChanged();
    std::vector<int> LookAtRun();

    bool m_hasBegun = false;
    // Of the floor as it was made.
    std::vector<Thing> m_things;
    std::vector<LyingThing> m_lyingThings;
    std::vector<RememberingThing> m_rememberingThings;
    // What a run that goes on knows of rooms that aren't dug yet.
    std::vector<Vector2> m_usedUpBelow;
    std::vector<MidGameThingData> m_thingsBelow;
    std::vector<Enemy> m_enemies;
    bool m_leadsDownPits = false;
    Ref<RoomHandler> m_wonRoom;
    bool m_isLastFight = false;
    Ref<MidGameFloorData> m_resumed;
    bool m_isInFight = false;
    float m_timeToLook = 0;
    int m_looksSinceChange = 0;
    std::vector<int> m_seen, m_saved;  // in numbers, to be compared
};
