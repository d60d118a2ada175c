#include "items/passive/ArcaneGunpowderItem.h"

CLASS(ArcaneGunpowderItem, PlayerItem);

namespace {
// Something to be used for its own sake.
class DoNothingActiveItem : public PlayerItem {};
CLASS(DoNothingActiveItem, PlayerItem);
}  // namespace
