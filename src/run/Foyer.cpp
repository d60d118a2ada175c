/*
 * Runs the hub from its creation until the players depart. WhenCreated makes sure of the game
 * manager and the stats and makes this hall the known instance; WhenStarted raises OnOpened, from
 * which listeners take over. The tutorial blocker follows the current player through the events
 * that ListenToPlayers hooks up, while the statue follows the saved flags. Guns are put away in
 * ProcessPlayerEnteredFoyer and brought out again in OnDepartedFoyer, so a change to one needs its
 * counterpart in the other.
 */
#include "run/Foyer.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerService.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/HostsChoices.h"
#include "text/TalkDoerLite.h"
#include "view/TitleDioramaController.h"
#include "world/FoyerCharacterSelectFlag.h"
#include "world/debris/DebrisObject.h"

CLASS(Foyer, Component, TutorialBlocker, PrimerSprite, PowderSprite, SlugSprite, CasingSprite, StatueSprite);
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
    // The first call, and no later one, registers a handler that puts the flag back to true when
    // the frame loop resets. The comma gives the static its value.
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
    // The manager comes first because Game() dereferences it. Stats that are already there are
    // kept.
    GameManager::EnsureExistence();
    if (!GameStatsManager::HasInstance()) GameStatsManager::Load(GameStatsManager::netMode);
    Game().SetIsFoyer(true);
    m_instance = this;
}

void Foyer::WhenStarted() { OnOpened(this); }

// They belong to no room.
void Foyer::AddInteractables() {
    for (auto* interactable : gameObject()->GetComponentsInChildren<IPlayerInteractable>())
        if (!dynamic_cast<PickupObject*>(interactable))
            RoomHandler::unassignedInteractableObjects.emplace_back(interactable);
    // Those under the hall's own transform are skipped, as the search above has already been
    // through its children.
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
    // Without a player, as after a change of coop mode, the way is shut. A Pilot on his own opens
    // it; the same Pilot online or in local coop does not.
    bool isOpen = player && std::ranges::find(kPupils, player->characterIdentity) != std::end(kPupils) &&
                  !GameNetPortal::IsMultiplayerMode() && !GameManager::IsLocalCoop();
    TutorialBlocker->SetEnabled(!isOpen);
    TutorialBlocker->gameObject()->SetActive(!isOpen);
}

void Foyer::ListenToPlayers() {
    OnPlayerCharacterChanged.Add<&Foyer::ToggleTutorialBlocker>(this);
    OnCoopModeChanged.Add<&Foyer::HandleCoopModeChanged>(this);
}

static void ChangeSprite(Component* part, const char* name) {
    if (auto* sprite = part->GetComponent<spkBaseSprite>()) sprite->SetSprite(name);
}

// A part appears by its own flag and turns golden only if the boss flag is set too. With the boss
// flag and BLACKSMITH_ELEMENT1 but not BLACKSMITH_ELEMENT2, PrimerSprite shows in gold and
// PowderSprite stays hidden. SlugSprite has no golden sprite and keeps the one it has. Nothing
// here changes a sprite back.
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
    // A cell is marked if its centre lies in a body. For an area at (10, 4) of 3 by 2 cells, the
    // centres of x 10 to 12 and y 4 to 5 are tried. A null body ends the x loop at once. No mark
    // is taken back here.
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
    // While a level loads for a midgame save, the player keeps his direction, shader and gun as
    // they are.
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
    // Online, the net's players join the local ones and doubles aren't filtered out, so the steps
    // in the loop must bear being done twice to one player.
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
    // Half a unit leads from a cell's corner to its centre: a spot of (12, 7) puts him at (12.5,
    // 7.5). He is moved first, so that Reinitialize finds him in his new place.
    player->transform()->SetPosition({spot.x + 0.5f, spot.y + 0.5f, -0.1f});
    player->Reinitialize();
}
