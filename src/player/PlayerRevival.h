#pragma once

class PlayerController;

// How ghosts come back to life in a session.
struct PlayerRevival {
    // Whether a player is a ghost whom somebody can bring back. In the past of two nobody can.
    static bool IsAwaited(const PlayerController& player);
    // On both peers.
    static void Tell(const PlayerController* player);
    // What the partner is, as his peer says all the time. Deaths and revivals that cross on the line may leave his copy
    // as something else.
    static void MatchCopy(PlayerController* copy, bool isAlive);
    // He has fallen with what leads both back to the beginning once the partner falls as well.
    static bool& WaitsForClone(PlayerController& player);
    // The partner has left, and nobody else could bring this peer's player back.
    static void GoOnAlone(bool wasPartnerDead);
};
