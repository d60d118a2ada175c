#include "online/UILoginOfflineContinueStrategies.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/ProcedureModeSelect.h"
#include "app/SettingComponent.h"
#include "app/SettingDataKey.h"
#include "app/UIComponent.h"
#include "dungeon/Dungeon.h"
#include "online/UIContinueConfirmWindow.h"
#include "render/Pixelator.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"

// --- Alone ---

void UILoginOfflineContinueStrategySingleStory::IsNeedOfflineContinue(std::function<void(bool)> callback) {
    bool wasTutorial = GameEntry::Setting()->GetBool(SettingDataKey::LastGameIsTutorial);
    Log::Message("断线重进检测，是否上次在新手引导：{0}", wasTutorial);
    callback(!wasTutorial && GameManager::HasValidMidGameSave());
}

void UILoginOfflineContinueStrategySingleStory::HandleOfflineContinue() {
    auto offer = New<UIContinueConfirmData>();
    offer->Mode = static_cast<int>(NetGameModeEnum::SingleStory);
    offer->ContinueAction = TryContinue;
    offer->LeaveAction = OpenModeSelect;
    GameEntry::UI()->OpenWindow(UIWindowId::ContinueConfirm, {offer});
}

void UILoginOfflineContinueStrategySingleStory::TryContinue() {
    GameStatsManager::netMode = 1;
    GameEntry::DataCenter()->SetNetGameMode(NetGameModeEnum::SingleStory);
    HandleContinue();
}

void UILoginOfflineContinueStrategySingleStory::HandleContinue() {
    Ref<MidGameSaveData> save;
    if (!GameManager::VerifyAndLoadMidgameSave(save)) return OpenModeSelect();
    GameManager* game = GameManager::Instance();
    GameEntry::DataCenter()->IsNeedApplySingleContinueGameSave = true;
    game->SetCurrentGameMode(save->savedGameMode);
    game->SetCurrentRunSeed(save->randomSeed);
    Dungeon::ShouldAttemptToLoadFromMidgameSave = true;
    Pixelator::Instance()->FadeToBlack(0.15f, false, 0.05f);
    game->FlushAudio();
    game->SetNextLevelIndex(GameManager::GetTargetLevelIndexFromSavedTileset(save->levelSaved));
    game->GeneratePlayersFromMidGameSave(save);
    game->SetIsFoyer(false);
    Foyer::DoIntroSequence = false;
    Foyer::SetDoMainMenu(false);
    game->IsSelectingCharacter = false;
    game->DelayedLoadMidgameSave(0.25f, save);
    GameEntry::UI()->CloseWindow(UIWindowId::ContinueConfirm);
}

void UILoginOfflineContinueStrategySingleStory::OpenModeSelect() {
    HandleLeave();
    GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();
}

void UILoginOfflineContinueStrategySingleStory::HandleLeave() { GameManager::Instance()->DeleteMidGameData(); }

// --- With others ---

void UILoginOfflineContinueStrategyDoubleStory::Init() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyDoubleStory::Clear() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyDoubleStory::IsNeedOfflineContinue(std::function<void(bool)> callback) {
    callback(NotBuiltYet());
}
void UILoginOfflineContinueStrategyDoubleStory::HandleOfflineContinue() { NotBuiltYet(); }
void UILoginOfflineContinueStrategyWeekChallenge::HandleOfflineContinue() { NotBuiltYet(); }
