#pragma once

enum class ChallengeModeType : int;

// How a run begins that is started again at once.
struct QuickRestartOptions {
    bool GunGame = false;  // everybody has random guns
    ChallengeModeType ChallengeMode{};
    bool BossRush = false;
    int NumMetas = 0;  // what it costs
};
