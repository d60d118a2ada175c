/*
 * Lets the player choose a hero among the figures of the hall. ChooseHero arranges the HUD and the
 * camera, hands the characters to a FoyerCharacterCursor and updates it once a frame until a
 * choice is made. A second routine looks after the encyclopedia's label and lives as long as
 * IsSelectingCharacter is set. When the hero has arrived, a listener brings the core UI back and
 * shows the keys a moment later.
 */
#include "ui/hall/HeroChoice.h"

#include "core/GameWindows.h"
#include "core/Listen.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/InputScript.h"
#include "engine/math/Mathf.h"
#include "guikit/qvLabel.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/hall/FoyerCharacterCursor.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"

static GameManager& Game() { return *GameManager::Instance(); }

// Meanwhile he may open the encyclopedia.
static FreeRoutine HandleDezavazovivLabel() {
    constexpr int kPatience = 15;
    constexpr float kFadeTime = 0.5f;
    Ref<qvLabel> label = GameUIRoot::Instance() ? GameUIRoot::Instance()->FoyerDezavazovivLabel : nullptr;
    if (!label) co_return;
    float elapsed = 0;
    // The label is tested in each round because it may go away while the routine sleeps.
    while (Game().IsSelectingCharacter && label) {
        elapsed += OrvikTime::DeltaTime();
        // Waits up to 15 frames for the controller, then goes on without it. As long as it is
        // missing, each round therefore takes 16 frames instead of one.
        for (int i = 0; i < kPatience && !DezavazovivController::HasInstance(); ++i) co_await NextFrame();
        label->SetIsVisible(false);  // the touch screen has a button for it
        // Grows with the summed time and stays at 1 from then on: a sum of 0.4 gives an opacity of
        // 0.4.
        label->SetOpacity(Mathf::Clamp01(elapsed));
        label->SetTabSize(1);
        label->SetProcessMarkup(true);
        // Written anew in each round, so a changed binding or language shows without further
        // notice.
        label->ModifyLocalizedText(
            Format("{0} ({1}\t)", StringTableManager::GetString("#OPTIONS_INVENTORY"),
                   StringTableManager::GetBindingText(TombrelActions::TombrelActionType::EquipmentMenu)));
        co_await NextFrame();
    }
    co_await During(kFadeTime, [&](float part) {
        if (label) label->SetOpacity(1 - part);
    });
}

FreeRoutine ChooseHero(Ref<Foyer> hall) {
    constexpr Vector3 kBeforeCharacters(27, 25, 0);
    constexpr float kSettlingTime = 15;
    // Must be set before the label's routine starts, whose loop would otherwise end at its first
    // test.
    Game().IsSelectingCharacter = true;
    hall->StartRoutine(HandleDezavazovivLabel());
    hall->ShowEntrance();
    co_await NextFrame();
    hall->ShowEntrance();
    if (GameUIRoot* hud = GameUIRoot::Instance()) {
        hud->HideCoreUI();
        hud->ToggleLowerPanels(false);
    }
    CameraController* camera = Game().MainCameraController();
    camera->SetManualControl(hall, true, false);
    camera->OverridePosition = kBeforeCharacters;
    co_await NextFrame();

    if (Pixelator* picture = Pixelator::Instance()) picture->MarkOcclusionDirty();
    Game().Dungeon()->data->Entrance->OnBecameVisible(nullptr);
    // A copy of the list: the co-op figures taken out below vanish from the cursor's walk, not
    // from the hall.
    std::vector<FoyerCharacterSelectFlag*> characters = hall->SetUpCharacterCallbacks();
    // On one device he waits for the second player, who couldn't join without him.
    if (!GameNetPortal::IsMultiplayerMode())
        std::erase_if(characters, [](const auto* character) { return character->IsCoopCharacter; });
    Ref<FoyerCharacterCursor> cursor = New<FoyerCharacterCursor>(hall, characters);
    co_await Seconds(0.25f);

    cursor->ShowFirst();
    // Open has set this to false. It becomes true only when the first character is shown and the
    // cursor can take input.
    hall->IsWaitingSelect = true;
    InputScript::NoteState("heroes wait");
    GameWindows::Open(UIWindowId::TempPausePanel, {});
    // Two things end the wait: the cursor's own choice, or a selection that the hall is already
    // playing.
    while (!cursor->HasSelected() && !Foyer::IsCurrentlyPlayingCharacterSelect) {
        cursor->Update();
        // The lights of the hall come one after another.
        if (Time::TimeSinceLevelLoad() < kSettlingTime && Time::FrameCount() % 5 == 0) {
            // Repeated on every fifth frame during the first 15 seconds after the level's load, so
            // that lights which come late are still taken in. Afterwards the loop only updates the
            // cursor.
            hall->ShowEntrance();
            if (Pixelator* picture = Pixelator::Instance()) picture->MarkOcclusionDirty();
        }
        co_await NextFrame();
    }
}

// The first time, what plays the game, and the way.
static FreeRoutine ShowKeys() {
    constexpr float kDelay = 0.33f;
    co_await Seconds(kDelay);
    if (GameUIRoot::Instance()) GameUIRoot::Instance()->TriggerDemoModeTutorialScreens();
}

// The counterpart to ChooseHero, which has hidden the core UI. The delay runs in its own routine,
// so the other listeners needn't wait.
LISTEN(Foyer::OnHeroArrived, [](Foyer* hall) {
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->ShowCoreUI();
    hall->StartRoutine(ShowKeys());
});
