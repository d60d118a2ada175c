#pragma once
#include "state/FloorState.h"

class AIActor;
class RoomHandler;

// All on a floor that can be used up, taken or beaten, or remembers something: by its name, and as it was at first. So
// it knows what has changed there, and makes a floor that was laid out anew as it was left.
class FloorThings {
public:
    enum class End { None, UsedUp, Taken, Beaten };
    // Online some things are there for each player, others for both; and enemies are the host's.
    enum class Whose { Alls, Own, Shared };

    struct Thing {
        Ref<Component> thing;
        ThingId id;
        std::string kind;
        End end = End::None;  // how it can come to one
        bool remembers = false;
        bool isShared = false;
        std::vector<Value> atFirst;  // what it remembered
        Ref<RoomHandler> room;
        Vector2 place;  // by which older runs know it
    };

    // The whole floor, once it is made.
    void Note();
    // They were dug only now. What is known of things there comes true.
    void NoteDugRooms(std::span<RoomHandler* const> rooms);
    // Its enemies have come back, and must be beaten once more.
    void NoteEnemiesAgain(const RoomHandler& room);

    const std::vector<Thing>& All() const { return m_things; }
    // It stands or lies there since the floor was made.
    bool Has(const Component* thing) const;

    // Or nobody. Chests turn out to be mimics in rooms that are won already.
    static bool HasOnlyMimics(const RoomHandler& room);

    FloorState Take(Whose whose = Whose::Alls) const;
    void Restore(const FloorState& state);
    // Enemies whom a won room hasn't had before.
    void ClearWonRooms();

private:
    void Add(Component& thing, End end);
    void AddOf(std::span<RoomHandler* const> rooms);
    Thing* Find(const ThingState& state);
    bool IsReplaced(const RoomHandler* room) const;

    std::vector<Thing> m_things;
    std::vector<ThingState> m_notDug;  // of rooms that a run that goes on hasn't dug again yet
};
