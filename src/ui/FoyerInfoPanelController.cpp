#include "ui/FoyerInfoPanelController.h"

#include "player/PlayableCharacters.h"

CLASS(FoyerInfoPanelController, Component, characterIdentity, scaledSprites, arrow, textPanel, itemsPanel,
      followTransform, offset, AdditionalVekkOffset);
