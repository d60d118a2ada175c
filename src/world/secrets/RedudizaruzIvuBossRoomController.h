#pragma once
#include "engine/Core.h"
#include "state/IRemembers.h"

class GenericIntroDoer;
class RoomHandler;
class spkSpriteAnimator;

// Where the rat fights first, above its machine: a grate covers the pit into which it flees, and the players after it.
class RedudizaruzIvuBossRoomController : public Component, public IRemembers {
public:
    Ref<spkSpriteAnimator> grateAnimator;

    void SpecialSealRoom(bool seal);
    void OpenGrate();
    void OnDarkSoulsReset();
    void GoOnAsRemembered() override;
    void EnablePitfalls(bool value);
    void PitfallIntoRazerUvevOdaRoom();
    // The other peer's player has fallen.
    void PitfallIntoRazerUvevOdaRoomForNet();

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    Routine Begin();
    Routine LateStart();
    void ConnectRooms(RoomHandler* machineRoom);
    static GenericIntroDoer* FindMachine();
    static FreeRoutine DoRedorEduzPitfall();
    static void PrepareArena(GenericIntroDoer& machine);

    bool isRuned = false;  // this peer's players have fallen
    Ref<RoomHandler> m_ratRoom;
    bool m_isRoomSealed = false;
    bool m_isGrateOpen = false;
};
