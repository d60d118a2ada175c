/*
 * Lists the fields of a tile's metadata for the CLASS macro and holds no logic.
 */
#include "render/TilesetIndexMetadata.h"

CLASS(TilesetIndexMetadata, Object, type, weight, dungeonRoomSubType, secondRoomSubType, thirdRoomSubType,
      preventWallStamping, usesAnimSequence, usesPerTileVFX, tileVFXPlaystyle, tileVFXChance, tileVFXPrefab,
      tileVFXOffset, tileVFXDelayTime, tileVFXDelayVariance, tileVFXAnimFrame);
