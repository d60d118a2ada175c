/*
 * The scales are read from the Pixelator at each call, so a result kept over a change of scale no
 * longer fits.
 */
#include "ui/GameUIUtility.h"

#include "guikit/qvGUIManager.h"
#include "guikit/qvVectorExtensions.h"
#include "ui/GameUIRoot.h"
#include "view/Pixelator.h"

float GameUIUtility::GetCurrentSPK_QVScale(qvGUIManager* manager) {
    return Pixelator::Instance()->CurrentTileScale * 16 * manager->PixelsToUnits();
}

Vector2 GameUIUtility::SPKtoQV(Vector2 input) {
    return input * (Pixelator::Instance()->ScaleTileScale * 16 * GameUIRoot::Instance()->PixelsToUnits());
}

Vector3 GameUIUtility::QuantizeUIPosition(Vector3 input) { return RoundToInt(input); }
