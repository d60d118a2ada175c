/*
 * Tells whether a cell itself is switched on, and logs callbacks that nobody bound.
 */
#include "app/UICellViewBase.h"

CLASS(UICellViewBase, ScrollCell);

bool UICellViewBase::IsShow() const { return gameObject()->IsActiveSelf(); }

void UICellViewBase::Check(const std::string& key, bool wasBound) const {
    if (!wasBound) Log::Error("Nothing is bound to {0} of the cell {1}.", key, Name());
}
