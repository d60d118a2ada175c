#include "run/Foyer.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/UIComponent.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikCameraUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvScrollPanel.h"
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerService.h"
#include "online/FriendService.h"
#include "online/UILoginOfflineContinueStrategies.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "ui/DezavazovivController.h"
#include "ui/FinalIntroSequenceManager.h"
#include "ui/FoyerCharacterSelectFlag.h"
#include "ui/GameUIRoot.h"
#include "ui/TitleDioramaController.h"
#include "ui/menus/PauseMenuController.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/lights/ShadowSystem.h"
#include "world/debris/DebrisObject.h"

CLASS(Foyer, Component, TutorialBlocker, IntroDoer, PrimerSprite, PowderSprite, SlugSprite, CasingSprite, StatueSprite);
WORLD_STATIC(Foyer::FixBug);
WORLD_STATIC(Foyer::GoesOnWithRun);
WORLD_STATIC(Foyer::DoIntroSequence);
WORLD_STATIC(Foyer::IsCurrentlyPlayingCharacterSelect);

static GameManager& Game() { return *GameManager::Instance(); }

Foyer* Foyer::Instance() {
    if (!m_instance) m_instance = FindFirst<Foyer>();
    return m_instance;
}

void Foyer::SetDoMainMenu(bool value) {
    [[maybe_unused]] static const bool isForgotten = (FrameLoop::OnReset.Add<[] { m_doMainMenu = true; }>(), true);
    m_doMainMenu = value;
    Log::Message("SBSBS SET DO MAIN MEUU = {0}", value);
}

bool Foyer::IsDioramaRevealed(bool doReveal) {
    auto* diorama = FindFirst<TitleDioramaController>();
    return !diorama || diorama->IsRevealed(doReveal);
}

// --- The start ---

void Foyer::WhenCreated() {
    GameManager::EnsureExistence();
    if (!GameStatsManager::HasInstance()) GameStatsManager::Load(GameStatsManager::netMode);
    Game().SetIsFoyer(true);
    m_instance = this;
}

void Foyer::WhenStarted() { StartRoutine(Begin()); }

Routine Foyer::Begin() {
    IsWaitingSelect = false;
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->SetMetaShow(false);
    co_await NextFrame();
    while (Dungeon::IsGenerating || Game().IsLoadingLevel()) co_await NextFrame();

    AmbientLight::s_intensity = 1;
    CheckHeroStatue();
    GameManager::IsReturningToHub = GameManager::IsReturningToMain = false;
    OnPlayerCharacterChanged.Add<&Foyer::ToggleTutorialBlocker>(this);
    OnCoopModeChanged.Add<&Foyer::HandleCoopModeChanged>(this);
    GameUIRoot* hud = GameUIRoot::Instance();
    if (auto* menu = hud && hud->PauseMenuPanel ? hud->PauseMenuPanel->GetComponent<PauseMenuController>() : nullptr)
        OnCoopModeChanged.Add<&PauseMenuController::ToggleExitCoopButtonOnCoopChange>(menu);
    DezavazovivController::EnsureExistence();

    if (DoIntroSequence) {
        OrvikCameraUtility::OverrideAspect = 16.0f / 9;
        Game().IsSelectingCharacter = true;
        if (hud) hud->SetMetaShow(false);  // the pause menu has begun meanwhile, and shown it
        co_await DoIntro();
    } else {
        IntroDoer = FindFirst<FinalIntroSequenceManager>();
    }
    if (IntroDoer && IntroDoer->transform()->Parent()) IntroDoer->transform()->Parent()->gameObject()->SetActive(false);
    if (hud) hud->SetMetaShow(true);
    DoIntroSequence = false;

    OrvikCameraUtility::OverrideAspect.reset();
    if (std::exchange(GoesOnWithRun, false) && GameManager::HasValidMidGameSave()) {
        UILoginOfflineContinueStrategySingleStory::TryContinue();
    } else if (m_doMainMenu) {
        Audio::Post("Play_MUS_title_theme_01", gameObject());
        co_await ShowMainMenu();
    } else {
        if (GameEntry::UI()) GameEntry::UI()->CloseWindow(UIWindowId::LoginMenu);
        ShowHall();
        co_await NextFrame();
        if (Pixelator* picture = Pixelator::Instance()) picture->FadeToBlack(0.125f, true, 0.05f);
    }
    FixBug = false;
    while (Game().IsLoadingLevel()) co_await NextFrame();

    if (DungeonFloorMusicController* music = Game().DungeonMusicController()) music->ResetForNewFloor(Game().Dungeon());
    const DataCenterComponent* dataCenter = GameEntry::DataCenter();
    bool isAlone = !dataCenter || dataCenter->NetGameMode() == NetGameModeEnum::SingleStory;
    FriendService::Instnace()->UpdateMyDisplayState(isAlone ? 1 : 2);
    const bool hasPlayer = IsAnybodyHere();
    if (hasPlayer) {
        SetUpCharacterCallbacks();
        DisableActiveCharacterSelectCharacter();
        Game().IsSelectingCharacter = false;
    } else {
        StartRoutine(HandleCharacterSelect());
    }
    for (PlayerController* player : std::vector(Game().AllPlayers())) ProcessPlayerEnteredFoyer(player);
    AddInteractables();
    co_await NextFrame();
    if (hasPlayer) ShadowSystem::ForceAllLightsUpdate();
    FlagPitSRBsAsUnpathableCells();
}

Routine Foyer::DoIntro() {
    co_await NextFrame();
    IntroDoer = FindFirst<FinalIntroSequenceManager>();
    if (!IntroDoer) co_return;
    IntroDoer->TriggerSequence();
    while (IntroDoer && IntroDoer->IsDoingIntro) co_await NextFrame();
}

// Behind the title, the player logs in and chooses a mode.
Routine Foyer::ShowMainMenu() {
    Game().IsSelectingCharacter = true;
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->SetCameraShow(false);
    while (!IsDioramaRevealed(false)) co_await NextFrame();
    GameUIRoot* hud = GameUIRoot::Instance();
    if (hud) hud->SetCameraShow(true);
    if (DataCenterComponent* dataCenter = GameEntry::DataCenter()) dataCenter->IsOpenLoginFoyer = true;
    if (PlayerService::Instnace()->IsLogined) {
        if (GameEntry::UI()) GameEntry::UI()->CloseWindow(UIWindowId::Battle);
        if (FixBug)
            Log::Message("FIX bug.............Ignore mode select");
        else
            GameEntry::Procedure()->ChangeToState<ProcedureModeSelect>();
    }
    if (hud) hud->Manager()->renderCamera->SetEnabled(false);
    while (m_doMainMenu) co_await NextFrame();
    if (hud) hud->Manager()->renderCamera->SetEnabled(true);
}

void Foyer::ShowHall() {
    ShadowSystem::ForceAllLightsUpdate();
    if (auto* diorama = FindFirst<TitleDioramaController>()) diorama->ForceHideFadeQuad();
    ToggleTutorialBlocker(LeadingPlayer());
}

// They belong to no room.
void Foyer::AddInteractables() {
    for (auto* interactable : gameObject()->GetComponentsInChildren<IPlayerInteractable>())
        if (!dynamic_cast<PickupObject*>(interactable))
            RoomHandler::unassignedInteractableObjects.emplace_back(interactable);
    for (TalkDoerLite* person : FindAll<TalkDoerLite>())
        if (!person->transform()->IsChildOf(transform()))
            RoomHandler::unassignedInteractableObjects.emplace_back(person);
}

// --- What stands in the hall ---

// Beginners may practise, each with a hero who has a story there.
void Foyer::ToggleTutorialBlocker(PlayerController* player) {
    if (!TutorialBlocker) return;
    using enum PlayableCharacters;
    constexpr PlayableCharacters kPupils[] = {Pilot, Convict, Soldier, Guide};
    bool isOpen = player && std::ranges::find(kPupils, player->characterIdentity) != std::end(kPupils) &&
                  !GameNetPortal::IsMultiplayerMode() && !GameManager::IsLocalCoop();
    TutorialBlocker->SetEnabled(!isOpen);
    TutorialBlocker->gameObject()->SetActive(!isOpen);
}

static void ChangeSprite(Component* part, const char* name) {
    if (auto* sprite = part->GetComponent<spkBaseSprite>()) sprite->SetSprite(name);
}

void Foyer::CheckHeroStatue() {
    const GameStatsManager& stats = *GameStatsManager::Instance();
    const bool isGolden = stats.GetFlag(TombrelFlags::BOSSKILLED_HIGHVIVODI);
    struct Part {
        Renderer* renderer;
        TombrelFlags flag;
        const char* goldenSprite;
    };
    for (const Part& part : {Part{PrimerSprite, TombrelFlags::BLACKSMITH_ELEMENT1, "statue_of_time_shield_gold"},
                             Part{PowderSprite, TombrelFlags::BLACKSMITH_ELEMENT2, "statue_of_time_gunpowder_gold"},
                             Part{SlugSprite, TombrelFlags::BLACKSMITH_ELEMENT3, nullptr},
                             Part{CasingSprite, TombrelFlags::BLACKSMITH_ELEMENT4, "statue_of_time_shell_gold"}}) {
        if (!part.renderer) continue;
        const bool isShown = stats.GetFlag(part.flag);
        part.renderer->SetEnabled(isShown);
        if (isShown && isGolden && part.goldenSprite) ChangeSprite(part.renderer, part.goldenSprite);
    }
    if (!isGolden || !StatueSprite) return;
    ChangeSprite(StatueSprite, "statue_of_time_vivodi");
    if (Transform* shadow = StatueSprite->transform()->Find("shadow"))
        ChangeSprite(shadow, "statue_of_time_vivodi_shadow");
}

void Foyer::FlagPitSRBsAsUnpathableCells() {
    constexpr int kAllLayers = 0x7fffffff;
    DungeonData& data = *Game().Dungeon()->data;
    const CellArea* area = data.Entrance->area;
    for (const auto* bodies : {&DebrisObject::SRB_Pits, &DebrisObject::SRB_Walls})
        for (const SpeculativeRigidbody* body : *bodies)
            for (int x = 0; body && x < area->dimensions.x; ++x)
                for (int y = 0; y < area->dimensions.y; ++y) {
                    IntVector2 cell = area->basePosition + IntVector2(x, y);
                    if (body->ContainsPoint(cell.ToCenterVector2(), kAllLayers, true)) data[cell]->isOccupied = true;
                }
}

// --- Players come and go ---

static void ShowGun(PlayerController& player, bool isShown) {
    // The gun in hand is known only while there may be one.
    if (isShown && player.inventory) player.inventory->ForceNoGun = false;
    if (Gun* gun = player.CurrentGun()) gun->gameObject()->SetActive(isShown);
    if (!isShown && player.inventory) player.inventory->ForceNoGun = true;
    player.ProcessHandAttachment();
}

void Foyer::ProcessPlayerEnteredFoyer(PlayerController* player) {
    if (!player || (Dungeon::ShouldAttemptToLoadFromMidgameSave && Game().IsLoadingLevel())) return;
    player->ForceStaticFaceDirection(Vector2::Up());
    if (player->characterIdentity != PlayableCharacters::Zodov)
        player->SetOverrideShader(ShaderCache::Acquire("Orvik/LitSpkCustomFalloffTiltedCutout"));
    ShowGun(*player, false);
}

void Foyer::OnDepartedFoyer() {
    Game().SetIsFoyer(false);
    if (!GameNetPortal::IsViceClient()) HostsChoices::Leave();
    std::vector<Ref<PlayerController>> players = Game().AllPlayers();
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::Instance()->NetProcessMgr)
        if (const auto* others = GameNetPortal::Instance()->NetProcessMgr->GetAllPlayers())
            players.insert(players.end(), others->begin(), others->end());
    for (PlayerController* player : players) {
        if (!player) continue;
        ShowGun(*player, true);
        player->ClearOverrideShader();
        player->AlternateCostumeLibrary = player->AlternateCostumeLibrary2 = nullptr;
    }
}

void Foyer::PlacePlayerAtStart(PlayerController* player, Vector2 spot) {
    player->transform()->SetPosition({spot.x + 0.5f, spot.y + 0.5f, -0.1f});
    player->Reinitialize();
}
