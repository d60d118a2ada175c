#pragma once
#include "actors/StatModifier.h"

class PlayerController;

// A change of a player's stats that whoever made it takes back. Saved runs don't keep it.
class TemporaryStat {
public:
    TemporaryStat(PlayerController* player, Ref<StatModifier> modifier);
    void End();

private:
    Ref<PlayerController> m_player;
    Ref<StatModifier> m_modifier;
};
