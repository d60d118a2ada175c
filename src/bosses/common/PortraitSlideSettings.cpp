/*
 * Lists the fields of a boss card's settings for the CLASS macro.
 */
#include "bosses/common/PortraitSlideSettings.h"

CLASS(PortraitSlideSettings, Object, bossNameString, bossSubtitleString, bossQuoteString, bossArtSprite,
      bossSpritePxOffset, topLeftTextPxOffset, bottomRightTextPxOffset, bgColor);
