/*
 * Chooses between the item's own Volley and a modified one that others set; the methods for
 * pickup, drop, each frame and destruction hand over to NotBuiltYet().
 */
#include "items/FireVolleyOnRollItem.h"

#include "combat/ProjectileVolleyData.h"

CLASS(FireVolleyOnRollItem, PassiveItem, FireCooldown, Volley, AudioEvent, MetroidCrawlUsesCustomExplosion,
      MetroidCrawlSynergyExplosion);

// Volley stands in while no modified one is set, so SetModVolley(nullptr) brings it back.
ProjectileVolleyData* FireVolleyOnRollItem::ModVolley() const { return m_modVolley ? m_modVolley : Volley; }
void FireVolleyOnRollItem::SetModVolley(ProjectileVolleyData* value) { m_modVolley = value; }

void FireVolleyOnRollItem::Pickup(PlayerController* player) { NotBuiltYet(); }
DebrisObject* FireVolleyOnRollItem::Drop(PlayerController* player) { return NotBuiltYet(); }
void FireVolleyOnRollItem::EachFrame() { NotBuiltYet(); }
void FireVolleyOnRollItem::WhenDestroyed() { NotBuiltYet(); }
