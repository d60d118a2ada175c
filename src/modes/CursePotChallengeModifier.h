#pragma once
#include "modes/ChallengeModifier.h"

class DungeonPlaceable;

// Scatters cursed pots over the room, and over each that the players enter while it lasts.
class CursePotChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> CursePot;
    int RoughAreaPerCursePot = 50;  // cells

    void WhenStarted() override;
    void EachFrame() override;

private:
    void VisitRoom();
    void PlacePots(RoomHandler* room) const;

    std::vector<Ref<RoomHandler>> m_rooms;  // that have their pots
};
