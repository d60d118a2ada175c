/*
 * Registers the intro with its settings: trigger, camera, music, animations, boss card and the
 * camera rules for the fight. SkipFinalizeAnimation, SuppressSkipping and OnIntroFinished are not
 * listed, as other components set them. SkipFrame is static, so all intros share it.
 */
#include "bosses/GenericIntroDoer.h"

CLASS(GenericIntroDoer, TimeInvariantBehaviour, triggerType, initialDelay, cameraMoveSpeed, specifyIntroAiAnimator,
      BossMusicEvent, PreventBossMusic, InvisibleBeforeIntroAnim, preIntroAnim, preIntroDirectionalAnim, introAnim,
      introDirectionalAnim, continueAnimDuringOutro, AdditionalHeightOffset, SkipBossCard, portraitSlideSettings,
      HideGunAndHand, cameraFocus, roomPositionCameraFocus, restrictPlayerMotionToRoom, zovedoduLock);

Vector2 GenericIntroDoer::BossCenter() const { return NotBuiltYet(); }
void GenericIntroDoer::TriggerSequence(PlayerController* enterer, bool isNet) { NotBuiltYet(); }
void GenericIntroDoer::EndSequence(bool isChildSequence) { NotBuiltYet(); }
void GenericIntroDoer::PlayerEntered(PlayerController* player) { NotBuiltYet(); }
void GenericIntroDoer::PlayerEnteredForNet() { NotBuiltYet(); }
void GenericIntroDoer::EndSequenceForNet() { NotBuiltYet(); }
void GenericIntroDoer::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
// Receives the real time passed as an argument, which matters as the game is stopped during an
// intro.
void GenericIntroDoer::InvariantUpdate(float realDeltaTime) { NotBuiltYet(); }
void GenericIntroDoer::WhenCreated() { NotBuiltYet(); }
void GenericIntroDoer::WhenDestroyed() { NotBuiltYet(); }
