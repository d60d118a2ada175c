/*
 * Saves the order as four values, the flag and then three ids, and reads them back by position.
 */
#include "items/IPaydayItem.h"

#include "run/MidGameItemState.h"

void IPaydayItem::SaveOrder(std::vector<Value>& data) const {
    data.insert(data.end(), {Value(HasSetOrder), Value(ID01), Value(ID02), Value(ID03)});
}

void IPaydayItem::LoadOrder(const std::vector<Value>& data) {
    // With any other count the fields stay as they were.
    if (MidGameItemState::Count(data) != 4) return;
    HasSetOrder = data[0].AsBool();
    ID01 = data[1].AsText();
    ID02 = data[2].AsText();
    ID03 = data[3].AsText();
}
