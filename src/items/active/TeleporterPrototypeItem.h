/*
 * Declares an active item that sends its user to a randomly drawn destination. The public fields
 * are its tuning data; the overridden hooks choose and carry out the trip, and the private helpers
 * split it into finding a room, going there and leaving the floor.
 */
#pragma once
#include "items/active/PlayerItem.h"

class RoomHandler;

// Sends the player to some room of the floor, or farther.
class TeleporterPrototypeItem : public PlayerItem {
public:
    // Shares of one draw between 0 and 1, tested in sequence, so raising one shifts the ranges of
    // those after it.
    float ChanceToGoToNextFloor = 0.01f;
    float ChanceToGoToEyeballRoom = 0.01f;
    float ChanceToGoToSpecialRoom = 0.1f;
    float ChanceToGoToBossFoyer = 0.01f;
    float ChanceToGoToSecretFloor = 0.01f;
    Ref<GameObject> TelefragVFXPrefab;

    bool CanBeUsed(PlayerController* user) override;

protected:
    void DoEffect(PlayerController* user) override;
    void DoOwnersEffect(PlayerController* user) override;
    void AfterCooldownApplied(PlayerController* user) override;

private:
    static void PlayTeleporterEffect(const PlayerController* player);
    void GoToNextFloor(const PlayerController* user);
    static void GoToSecretFloor(const PlayerController* user);
    static Routine HandleCreepyEyeWarp(Ref<PlayerController> player);
    static RoomHandler* FindRoom(const std::function<bool(RoomHandler* room)>& isWanted);
    static RoomHandler* FindSpecialRoom();
    static RoomHandler* FindOrdinaryRoom();
    void GoTo(RoomHandler* room, PlayerController* user);
    static FreeRoutine HandleTelefragDelay(Ref<RoomHandler> room, Ref<GameObject> effect, bool allEnemies);

    float m_lastCooldownModifier = 1;  // the part of the cooldown that the last use left
};
