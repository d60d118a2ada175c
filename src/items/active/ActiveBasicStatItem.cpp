/*
 * Has the player's stats worked out anew when the timed state begins and when it ends. The
 * modifiers aren't applied here: the stats look for them while the item is active. Switching to
 * another item ends the state early.
 */
#include "items/active/ActiveBasicStatItem.h"

#include "actors/StatModifier.h"
#include "engine/audio/Audio.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(ActiveBasicStatItem, TimedStateItem, duration, modifiers);

void ActiveBasicStatItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_power_up_01", gameObject());
    if (IsActive()) return Log::Error("Using a ActiveBasicStatItem while it is already active!");
    TimedStateItem::DoEffect(user);
}

void ActiveBasicStatItem::BeginState(PlayerController* user) { user->stats->RecalculateStats(user); }
void ActiveBasicStatItem::EndState(PlayerController* user) { user->stats->RecalculateStats(user); }

void ActiveBasicStatItem::OnItemSwitched(PlayerController* user) {
    TimedStateItem::OnItemSwitched(user);
    EndStateNow();
}
