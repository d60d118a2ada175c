/*
 * Lists the trapdoor's rooms, materials, lock and reveal settings for the class, and holds the
 * bodies of its reactions to explosions and blanks, the reveal, the opening and the placement. The
 * private m_revealing and m_hasCreatedRoom stay off the list.
 */
#include "world/RedudizaruzIvuMinesHiddenTrapdoor.h"

CLASS(RedudizaruzIvuMinesHiddenTrapdoor, DungeonPlaceableBehaviour, TargetMinecartRoom, FirstSecretRoom,
      SecondSecretRoom, OverridePitGrid, BlendMaterial, LockBlendMaterial, Lock, StoneFloorTex, DirtFloorTex,
      ExplosionReactDistance, FlightCollider, RevealPercentage, MinimapIcon);

void RedudizaruzIvuMinesHiddenTrapdoor::OnNearbyExplosion(Vector3 center) { NotBuiltYet(); }
void RedudizaruzIvuMinesHiddenTrapdoor::OnBlank() { NotBuiltYet(); }
Routine RedudizaruzIvuMinesHiddenTrapdoor::GraduallyReveal(bool needSync) { return NotBuiltYet(); }
void RedudizaruzIvuMinesHiddenTrapdoor::Open(bool needSync) { NotBuiltYet(); }
void RedudizaruzIvuMinesHiddenTrapdoor::CreateRoom() { NotBuiltYet(); }
void RedudizaruzIvuMinesHiddenTrapdoor::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
