#pragma once

class Gun;
class GunInventory;

// A gun that somebody has for a while, whatever takes it back.
namespace LentGun {
// It comes to hand however full that is, also out of a mimic's grip, can't be dropped or sold, and isn't saved with the
// run. Null for whoever has such a gun of his own, which he keeps.
Gun* Give(GunInventory& inventory, Gun* prototype);
}  // namespace LentGun
