#include "ui/FinalIntroSequenceCard.h"

CLASS(FinalIntroSequenceCard, Component, StartCameraTransform, EndCameraTransform, BGRenderer, SpriteRenderers,
      GunRenderer, StartHoldTime, PanTime, EndHoldTime, GunFadeDelay, GunFadeTime, CustomTextFadeInTime,
      CustomTextFadeOutTime, AssociatedKeys, AssociatedKeyTimes, borderSprite, additionalOrvikLights,
      LightingFadeInDuration, LightingFadeOutDuration, LightingReturnToNeutralGray, clockhand1, clockhand2);
