/*
 * Gives the user stronger or weaker stats by how much spice he has had, and turns that count into
 * a loot weight.
 */
#include "items/active/SpiceItem.h"

#include "actors/StatModifier.h"
#include "engine/audio/Audio.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

CLASS(SpiceItem, PlayerItem, FirstTimeStatModifiers, SecondTimeStatModifiers, ThirdTimeStatModifiers,
      FourthAndBeyondStatModifiers);

void SpiceItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_power_up_01", gameObject());
    const std::vector<Ref<StatModifier>>* const lists[] = {&FirstTimeStatModifiers, &SecondTimeStatModifiers,
                                                           &ThirdTimeStatModifiers, &FourthAndBeyondStatModifiers};
    // The count is read before it goes up: the first use has 0 and takes the first list, the fifth
    // has 4 and is held to 3.
    for (const Ref<StatModifier>& modifier : *lists[std::clamp(user->spiceCount, 0, 3)])
        user->ownerlessStatModifiers.push_back(modifier);
    user->stats->RecalculateStats(user);
    ++user->spiceCount;
}

float SpiceItem::GetSpiceWeight(int spiceCount) {
    const float weights[] = {0, ONE_SPICE_WEIGHT, TWO_SPICE_WEIGHT, THREE_SPICE_WEIGHT, FOUR_PLUS_SPICE_WEIGHT};
    // A count of 2 gives 0.3; 7 is held to 4 and gives 0.8.
    return weights[std::clamp(spiceCount, 0, 4)];
}
