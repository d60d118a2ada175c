#pragma once

class PlayerController;

// What the last page counts of a player.
struct RunScore {
    int foes = 0;  // all that died near him, whoever felled them
    int coins = 0;
    int felled = 0;  // by himself

    // Online, a partner's is what he has told.
    static RunScore Of(const PlayerController& player);
    static void HearOf(PlayerController& partner, const RunScore& told);
    // To whoever comes back to a run, and begins to count anew.
    void GiveBack() const;
};
