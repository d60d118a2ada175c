#pragma once
#include "engine/Core.h"

class DebrisObject;
class HealthHaver;
class OrvikBehaviour;

// What comes from a dying boss is drawn before it.
void ShowOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place, float height = 0.8f);
// The same with a burst's sound. Those right before the last blast are only seen: it comes out of half a second of
// silence.
void ExplodeOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place, float untilLastBlast,
                   float height = 0.8f);
// One of these effects, anywhere on its body but for the margin; nothing when there are none.
void ExplodeSomewhereOnBoss(const OrvikBehaviour& boss, const std::vector<Ref<GameObject>>& effects, float margin,
                            float untilLastBlast, float height = 0.8f);
// The blow after which nothing more comes, the loudest on the floor. Of several bosses it is the last one's.
void SoundLastBlast(const OrvikBehaviour& boss);
// The tune of the victory waits with its beginning until nothing more comes of the boss: until his last blast, or until
// his death is over or he is gone.
void HoldVictoryTune(HealthHaver& boss);
void LetVictoryTuneBegin(HealthHaver& boss);
// The same for one that breaks without an explosion: the floor shakes, and the air.
void ShakeByLastBlast(const OrvikBehaviour& boss);

// A piece of it, as loose debris that is yet to be thrown. Null when there is none.
DebrisObject* BreakOffBoss(const OrvikBehaviour& boss, const std::vector<Ref<GameObject>>& pieces, Vector2 place);
