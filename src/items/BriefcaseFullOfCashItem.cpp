#include "items/BriefcaseFullOfCashItem.h"

CLASS(BriefcaseFullOfCashItem, PassiveItem, CurrencyAmount, MetaCurrencyAmount);

void BriefcaseFullOfCashItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void BriefcaseFullOfCashItem::MidGameSerialize(std::vector<Value>& data) { NotBuiltYet(); }
void BriefcaseFullOfCashItem::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
