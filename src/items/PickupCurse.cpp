/*
 * Adds curse to a single thing and works out how much of its curse is its own. Add appends an
 * additive modifier to the thing's list, and Of compares the sum over that list with the sum for
 * the database entry of the same id.
 */
#include "items/PickupCurse.h"

#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/passive/CursedItemModifier.h"
#include "run/PickupObjectDatabase.h"

// Null for what nobody holds.
static std::vector<Ref<StatModifier>>* ModifiersOf(PickupObject* thing) {
    if (auto* gun = As<Gun>(thing)) return &gun->passiveStatModifiers;
    if (auto* item = As<PassiveItem>(thing)) return &item->passiveStatModifiers;
    if (auto* item = As<PlayerItem>(thing)) return &item->passiveStatModifiers;
    return nullptr;
}

// A null thing counts as 0, so an id without a database entry takes nothing away.
static float CurseOf(PickupObject* thing) {
    float sum = 0;
    if (const auto* modifiers = thing ? ModifiersOf(thing) : nullptr)
        for (const StatModifier* modifier : *modifiers)
            if (modifier->statToBoost == PlayerStatsStatType::Curse) sum += modifier->amount;
    return sum;
}

void PickupCurse::Add(PickupObject& thing, float amount) {
    if (auto* modifiers = ModifiersOf(&thing))
        modifiers->push_back(
            StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, amount));
}

float PickupCurse::Of(const PickupObject& thing) {
    if (thing.GetComponent<CursedItemModifier>()) return 0;  // which curses it by itself
    // If the kind has a curse of 1 and 2 were added to this thing, its list sums to 3, and 3 - 1
    // gives back 2.
    return CurseOf(const_cast<PickupObject*>(&thing)) - CurseOf(PickupObjectDatabase::GetById(thing.PickupObjectId));
}
