#pragma once

struct BloodthirstSettings {
    int NumKillsForHealRequiredBase = 5;
    int NumKillsAddedPerHealthGained = 5;
    int NumKillsRequiredCap = 50;
    float Radius = 5;
    float DamagePerSecond = 30;
    float PercentAffected = 0.5f;  // the chance that an enemy is marked
};
