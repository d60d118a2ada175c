#include "app/GameEntry.h"
#include "app/PlayerManager.h"
#include "app/UIComponent.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "engine/input/InputScript.h"
#include "engine/input/TouchManager.h"
#include "engine/math/Mathf.h"
#include "engine/net/Network.h"
#include "engine/scene/Scene.h"
#include "guikit/qvLabel.h"
#include "input/TombrelActions.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/PhysicsEngine.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/Foyer.h"
#include "run/FoyerCharacterCursor.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/SecondPlayer.h"
#include "text/StringTableManager.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "ui/DezavazovivController.h"
#include "ui/FoyerCharacterSelectFlag.h"
#include "ui/GameUIRoot.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

// How the player chooses whom to play, and who comes of it.

static GameManager& Game() { return *GameManager::Instance(); }

// --- The characters in the hall ---

static std::vector<FoyerCharacterSelectFlag*> CharactersFromLeft() {
    std::vector<FoyerCharacterSelectFlag*> characters = FindAll<FoyerCharacterSelectFlag>();
    std::ranges::stable_sort(characters, {},
                             [](const auto* character) { return character->transform()->Position().x; });
    return characters;
}

std::vector<FoyerCharacterSelectFlag*> Foyer::SetUpCharacterCallbacks() {
    std::vector<FoyerCharacterSelectFlag*> characters = CharactersFromLeft();
    for (FoyerCharacterSelectFlag*& character : characters) {
        OnCoopModeChanged.Add<&FoyerCharacterSelectFlag::OnCoopChangedCallback>(character);
        if (!character->PrerequisitesFulfilled()) {
            character->gameObject()->Destroy();
            character = nullptr;
            continue;
        }
        OnPlayerCharacterChanged.Add<&FoyerCharacterSelectFlag::OnSelectedCharacterCallback>(character);
        character->sprite()->SetUsesOverrideMaterial(true);
        character->GetComponent<Renderer>()->OwnMaterial()->shader =
            ShaderCache::Acquire("Orvik/LitSpkCustomFalloffTiltedCutout");
    }
    std::erase(characters, nullptr);
    return characters;
}

void Foyer::DisableActiveCharacterSelectCharacter() {
    for (FoyerCharacterSelectFlag* character : CharactersFromLeft())
        if (!character->IsCoopCharacter && character->PrerequisitesFulfilled())
            character->OnSelectedCharacterCallback(Game().PrimaryPlayer());
}

// --- The choice ---

void Foyer::ShowEntrance() {
    RoomHandler* entrance = Game().Dungeon()->data->Entrance;
    entrance->SetVisibility(RoomHandler::VisibilityStatus::CURRENT);
    if (Pixelator* picture = Pixelator::Instance())
        picture->ProcessOcclusionChange(IntVector2::Zero(), 1, entrance, false);
}

Routine Foyer::HandleCharacterSelect() {
    constexpr Vector3 kBeforeCharacters(27, 25, 0);
    constexpr float kSettlingTime = 15;
    Game().IsSelectingCharacter = true;
    StartRoutine(HandleDezavazovivLabel());
    ShowEntrance();
    co_await NextFrame();
    ShowEntrance();
    if (GameUIRoot* hud = GameUIRoot::Instance()) {
        hud->HideCoreUI();
        hud->ToggleLowerPanels(false);
    }
    CameraController* camera = Game().MainCameraController();
    camera->SetManualControl(this, true, false);
    camera->OverridePosition = kBeforeCharacters;
    co_await NextFrame();

    if (Pixelator* picture = Pixelator::Instance()) picture->MarkOcclusionDirty();
    Game().Dungeon()->data->Entrance->OnBecameVisible(nullptr);
    std::vector<FoyerCharacterSelectFlag*> characters = SetUpCharacterCallbacks();
    // On one device he waits for the second player, who couldn't join without him.
    if (!GameNetPortal::IsMultiplayerMode())
        std::erase_if(characters, [](const auto* character) { return character->IsCoopCharacter; });
    Ref<FoyerCharacterCursor> cursor = New<FoyerCharacterCursor>(this, characters);
    co_await Seconds(0.25f);

    if (!characters.empty()) characters.front()->CreateOverheadElement();
    UIComponent* ui = GameEntry::UI();
    IsWaitingSelect = true;
    InputScript::NoteState("heroes wait");
    if (ui) ui->OpenWindow(UIWindowId::TempPausePanel);
    while (!cursor->HasSelected() && !IsCurrentlyPlayingCharacterSelect) {
        cursor->Update();
        // The lights of the hall come one after another.
        if (Time::TimeSinceLevelLoad() < kSettlingTime && Time::FrameCount() % 5 == 0) {
            ShowEntrance();
            if (Pixelator* picture = Pixelator::Instance()) picture->MarkOcclusionDirty();
        }
        co_await NextFrame();
    }
}

namespace {
// Also when the hall is left meanwhile.
struct OnItsWay {
    OnItsWay() { Foyer::IsCurrentlyPlayingCharacterSelect = true; }
    ~OnItsWay() { Foyer::IsCurrentlyPlayingCharacterSelect = false; }
    OnItsWay(const OnItsWay&) = delete;
};
}  // namespace

Routine Foyer::OnSelectedCharacter(float delayTime, std::string characterPrefabPath, Vector3 bornPos) {
    constexpr float kRecoverySpeed = 3, kInputDelay = 0.33f;
    std::optional<OnItsWay> way(std::in_place);
    CameraController* camera = Game().MainCameraController();
    camera->OverrideRecoverySpeed = kRecoverySpeed;
    if (GameEntry::UI()) GameEntry::UI()->CloseWindow(UIWindowId::TempPausePanel);
    const Vector2 start = XY(camera->OverridePosition);
    co_await Over(delayTime, InvariantTime, [&](float part) {
        const float way = Mathf::SmoothStep(0, 1, part);
        camera->OverridePosition = start + (XY(bornPos) - start) * way;
    });

    GameManager::SetPlayerPrefabForNewGame(OrvikResources::Load(characterPrefabPath));
    GameStatsManager::Instance()->BeginNewSession(
        GameManager::PlayerPrefabForNewGame()->GetComponent<PlayerController>());
    GameManager::SetPlayerPrefabForNewGame(nullptr);
    Ref<PlayerController> player =
        GameManager::PlayerManager->CreatePlayer(characterPrefabPath, bornPos, Network::LocalClientId(), -1);
    player->PlayerIDX = 0;
    Game().SetPrimaryPlayer(player);
    PlayerCharacterChanged(player, false);

    way.reset();
    Game().IsSelectingCharacter = false;
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->ShowCoreUI();
    camera->OverrideRecoverySpeed = kRecoverySpeed;
    camera->SetManualControl(this, false);
    StartRoutine(HandleInputDelay(player, kInputDelay));
    co_await NextFrame();
    if (player && player->specRigidbody())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(player->specRigidbody());
    if (GameNetPortal::IsViceClient()) SetExoticPlayerFlag::AskForGunGame();
    if (player) StartRoutine(SecondPlayer::ComeBack(player));
}

void Foyer::PlayerCharacterChanged(PlayerController* newCharacter, bool isSwap) {
    OnPlayerCharacterChanged(newCharacter);
    NotifyServerCreatePlayer(newCharacter, isSwap);
}

void Foyer::NotifyServerCreatePlayer(PlayerController* player, bool isSwap) {
    NetProcessMgr* net = GameNetPortal::Instance() ? GameNetPortal::Instance()->NetProcessMgr.Get() : nullptr;
    if (!net || !player->IsPrimaryPlayer()) return;
    if (isSwap) net->SendDespawnPlayer();
    net->SendSpawnPlayer(player, Game().GetCurrentSceneId(), player->transform()->Position(),
                         player->CharacterPrefabPath, player->randomStartingEquipmentSeed);
}

Routine Foyer::HandleInputDelay(Ref<PlayerController> player, float seconds) {
    static constexpr const char* kReason = "extra foyer delay";
    player->SetInputOverride(kReason);
    co_await Seconds(seconds);
    if (player) player->ClearInputOverride(kReason);
    // The first time, the keys and the way, to those who play with some.
    if (GameUIRoot::Instance() && !TouchManager::Instance()) GameUIRoot::Instance()->TriggerDemoModeTutorialScreens();
}

// --- What opens the encyclopedia meanwhile ---

Routine Foyer::HandleDezavazovivLabel() {
    constexpr int kPatience = 15;
    constexpr float kFadeTime = 0.5f;
    Ref<qvLabel> label = GameUIRoot::Instance() ? GameUIRoot::Instance()->FoyerDezavazovivLabel : nullptr;
    if (!label) co_return;
    float elapsed = 0;
    while (Game().IsSelectingCharacter && label) {
        elapsed += OrvikTime::DeltaTime();
        for (int i = 0; i < kPatience && !DezavazovivController::HasInstance(); ++i) co_await NextFrame();
        label->SetIsVisible(false);  // the touch screen has a button for it
        label->SetOpacity(Mathf::Clamp01(elapsed));
        label->SetTabSize(1);
        label->SetProcessMarkup(true);
        label->ModifyLocalizedText(
            Format("{0} ({1}\t)", StringTableManager::GetString("#OPTIONS_INVENTORY"),
                   StringTableManager::GetBindingText(TombrelActions::TombrelActionType::EquipmentMenu)));
        co_await NextFrame();
    }
    co_await During(kFadeTime, [&](float part) {
        if (label) label->SetOpacity(1 - part);
    });
}
