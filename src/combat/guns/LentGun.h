#pragma once

class Gun;
class GunInventory;

// A gun that somebody has for a while, whatever takes it back.
namespace LentGun {
// It has a place however full the hands are, can't be dropped or sold, and isn't saved with the run. Null for whoever
// has such a gun of his own, which he keeps.
Gun* Give(GunInventory& inventory, Gun* prototype);
}  // namespace LentGun
