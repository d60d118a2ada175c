#include "actors/BulletSourceKiller.h"

CLASS(BulletSourceKiller, OrvikBehaviour, OrvikSource, TrackRigidbody);

void BulletSourceKiller::EachFrame() { NotBuiltYet(); }
