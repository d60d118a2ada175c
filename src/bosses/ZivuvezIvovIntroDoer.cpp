/*
 * Registers an intro behaviour with the fields listed for it, from delay and camera speed to
 * shakes and feathers. Its sequence, network, placement, update and destruction methods all go
 * straight to NotBuiltYet.
 */
#include "bosses/ZivuvezIvovIntroDoer.h"

CLASS(ZivuvezIvovIntroDoer, TimeInvariantBehaviour, initialDelay, cameraMoveSpeed, portraitSlideSettings,
      landingShakeSettings, featherShakeSettings, gullAnimator, feathersVFX, feathersDebris, numFeathersToSpawn);

void ZivuvezIvovIntroDoer::TriggerSequence(PlayerController* enterer) { NotBuiltYet(); }
void ZivuvezIvovIntroDoer::PlayerEnteredForNet() { NotBuiltYet(); }
void ZivuvezIvovIntroDoer::EndSequenceForNet() { NotBuiltYet(); }
void ZivuvezIvovIntroDoer::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void ZivuvezIvovIntroDoer::InvariantUpdate(float realDeltaTime) { NotBuiltYet(); }
void ZivuvezIvovIntroDoer::WhenDestroyed() { NotBuiltYet(); }
