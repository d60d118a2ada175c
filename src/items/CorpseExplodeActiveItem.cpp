/*
 * Registers a player item with its settings: a screen shake, the data of an explosion, and a flag
 * and a shield for one synergy.
 */
#include "items/CorpseExplodeActiveItem.h"

#include "combat/ExplosionData.h"

CLASS(CorpseExplodeActiveItem, PlayerItem, ScreenShake, CorpseExplosionData, UsesCrisisStoneSynergy,
      ShieldForCrisisStoneSynergy);

void CorpseExplodeActiveItem::Pickup(PlayerController* player) { NotBuiltYet(); }
void CorpseExplodeActiveItem::WhenDestroyed() { NotBuiltYet(); }
void CorpseExplodeActiveItem::DoEffect(PlayerController* user) { NotBuiltYet(); }
void CorpseExplodeActiveItem::OnPreDrop(PlayerController* user) { NotBuiltYet(); }
