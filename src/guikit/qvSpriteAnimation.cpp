#include "guikit/qvSpriteAnimation.h"

#include "guikit/qvAnimationClip.h"

CLASS(qvSpriteAnimation, qvTweenPlayableBase, animationName, clip, alternativeLoopClip, percentChanceToPlayAlternative,
      memberInfo, loopType, LoopSectionFrameTarget, LoopSectionFirstLength, LoopDelayMin, LoopDelayMax,
      maxOneFrameDelta, length, autoStart, skipToEndOnStop, playDirection);

void qvSpriteAnimation::PlayForward() {
    playDirection = qvPlayDirection::Forward;
    Play();
}

void qvSpriteAnimation::PlayReverse() {
    playDirection = qvPlayDirection::Reverse;
    Play();
}

void qvSpriteAnimation::SetClip(qvAnimationClip* value) { clip = value; }

void qvSpriteAnimation::SetDirection(qvPlayDirection value) {
    playDirection = value;
    if (m_isRunning) Play();
}

void qvSpriteAnimation::Play() { NotBuiltYet(); }
void qvSpriteAnimation::Stop() { NotBuiltYet(); }
void qvSpriteAnimation::Reset() { NotBuiltYet(); }
void qvSpriteAnimation::Pause() { NotBuiltYet(); }
void qvSpriteAnimation::Resume() { NotBuiltYet(); }
void qvSpriteAnimation::SetFrameExternal(int index) { NotBuiltYet(); }
