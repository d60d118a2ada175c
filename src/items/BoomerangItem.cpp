#include "items/PlayerItem.h"

namespace {
// What these do when they are used is up to the components beside them.
class BoomerangItem : public PlayerItem {};
CLASS(BoomerangItem, PlayerItem);

class BoomerangActiveItem : public PlayerItem {};
CLASS(BoomerangActiveItem, PlayerItem);
}  // namespace
