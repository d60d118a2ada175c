#include "ui/DezavazovivDeathPageController.h"

CLASS(DezavazovivDeathPageController, Component, isRightPage, isVictoryPage, youDiedLabel, tombreleerTitle,
      tombreleerLabel, areaTitle, areaLabel, timeTitle, timeLabel, moneyTitle, moneyLabel, killsTitle, killsLabel,
      deathNumberLabel, coopDeathNumberLabel, coopIndividualDeathsNumberLabel, hauntingLabel, quickRestartButton,
      mainMenuButton, killedByHeaderLabel, killedByLabel, killedByNode, photoSprite, ChallengeModeRibbon,
      RatDeathDrawings, RewardNode, maxRewardIcon, rewardCount, rightQuitBtn, rightSaveShareBtn, spriteRender, HideList,
      ShowList);

void DezavazovivDeathPageController::DoInitialize() { NotBuiltYet(); }
void DezavazovivDeathPageController::SetTextShowLeft(float time) { NotBuiltYet(); }
void DezavazovivDeathPageController::SetTextShowRight(float time) { NotBuiltYet(); }
void DezavazovivDeathPageController::DoMainMenuForNet(float time) { NotBuiltYet(); }
void DezavazovivDeathPageController::OrvikOnLevelWasLoaded() { NotBuiltYet(); }
