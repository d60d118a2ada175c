/*
 * Changes what players may flip or drop, how many items appear and what shops charge. The price
 * rules build on one another through the same factor.
 */
#include "combat/guns/Gun.h"
#include "items/PickupObject.h"
#include "modes/week/ChallengeInfo.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekLevel.h"
#include "modes/week/WeekRule.h"

namespace {
struct FixedTables : WeekRule<Word::禁止掀桌> {
    static void Refuse(bool& may) { may = false; }
};
HEARS(FixedTables, Refuse, Rules::MayFlipTable);

struct BoundThings : WeekRule<Word::毛装备> {
    static void Refuse(bool& may) { may = false; }
};
HEARS(BoundThings, Refuse, Rules::MayDrop);

// All but guns, and nothing that somebody drops.
struct DoubleGifts : WeekRule<Word::双份礼物> {
    static void Double(const GameObject& item, int& count) {
        if (item.IsTemplate() && item.GetComponent<PickupObject>() && !item.GetComponent<Gun>()) count *= 2;
    }
};
HEARS(DoubleGifts, Double, Rules::ItemSpawned);

// The level's own ones, whatever the floor is otherwise.
struct LevelPrices : WeekLevel {
    // This assigns the factor while DearShops multiplies it, so it has to come first: 2 for the
    // level and 0.5 more make 3. In the other order the surcharge would be lost.
    static void Set(float& factor) { factor = Info() ? Info()->pirceMultiple : 1; }
};
HEARS(LevelPrices, Set, Rules::Prices);

struct DearShops : WeekRule<Word::黑公鸡> {
    static void Raise(float& factor) { factor *= 1 + Parameter(0); }
};
HEARS(DearShops, Raise, Rules::Prices);
}  // namespace
