/*
 * Builds a player, connects him to the running game and takes him out of it again. WhenCreated
 * finds the body and makes his own stats; WhenStarted then runs the steps of PlayerSetUp in a
 * fixed order, from places and stats to inventory, purse, hands and material, and last continues a
 * saved run for two. The parts share their state through m_own. PlayerMemory writes and reads the
 * remembered fields by one table, and WhenDisabled and WhenDestroyed undo the registrations in the
 * player list and the item flags.
 */
#include "player/PlayerController.h"
#include "player/HeroLife.h"
#include "player/PlayerParts.h"
#include "run/RunEvents.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikUtility.h"
#include "core/shown/FloorMap.h"
#include "core/shown/Hud.h"
#include "core/shown/PlayerSignals.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/core/JsonRecords.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "items/loot/CoinBloop.h"
#include "items/passive/BriefcaseFullOfCashItem.h"
#include "net/GameNetPortal.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "net/WorldEvent.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/HeroLife.h"
#include "player/PlayerHandController.h"
#include "player/PlayerMemory.h"
#include "player/PlayerSpaceshipController.h"
#include "player/PlayerStats.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteAttachPoint.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStats.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "run/ReturnToSession.h"
#include "view/Pixelator.h"
#include "world/pasts/CharacterAnimationRandomizer.h"

// Values that change during a run, such as spiceCount, stand in kRemembered instead;
// UsingAlternateStartingGuns is in both.
CLASS(PlayerController, GameActor, PlayerIDX, characterIdentity, characterAudioSpeechTag, uiPortraitName,
      BosscardSprites, BosscardSpriteFPS, CoopBosscardOffset, minimapIconPrefab, PastAccessible, UnderstandsGleepGlorp,
      stats, rollStats, CharacterUsesRandomGuns, gunAttachPoint, downwardAttachPointPosition, primaryHand,
      secondaryHand, ForceHandless, HandsOnAltCostume, SwapHandsOnAltCostume, altHandName, MAX_ITEMS_HELD,
      maxActiveItemsHeld, carriedConsumables, BlankVFXPrefab, startingGunIds, startingAlternateGunIds, finalFightGunIds,
      startingActiveItemIds, startingPassiveItemIds, UsingAlternateStartingGuns, randomStartingEquipmentSettings,
      animationAudioEvents, hasArmorlessAnimations, outlineColor, portalZodovTex, lostAllArmorVFX, lostAllArmorAltVfx,
      CustomBrindlecrestEffect, AlternateCostumeLibrary, AlternateCostumeLibrary2, AlternateCostumeLibraryList,
      AllowZeroHealthState, ForceZeroHealthState, HealthAndArmorSwapped, collisionKnockbackStrength, pitHelpers);

// --- What he remembers of his run ---

namespace {
// The address from find is untyped, so type must describe exactly what it points to. Remember
// keeps the two in step by deriving both from the same Field.
struct Remembered {
    const char* name;
    const FieldType& type;
    void* (*find)(PlayerController& player);
};

// A field of his, or what finds one of his parts.
template <auto Field>
Remembered Remember(const char* name) {
    using T = std::remove_reference_t<std::invoke_result_t<decltype(Field), PlayerController&>>;
    // Field is a template argument, so the lambda captures nothing and can become a plain function
    // pointer. std::invoke takes a member pointer as well as a function that returns a reference.
    return {name, FieldTypeOf<T>, [](PlayerController& player) -> void* { return &std::invoke(Field, player); }};
}
}  // namespace

// The comma at the end belongs to the macro, which is why the entry after a REMEMBERED list
// follows without one.
#define REMEMBERED_FIELD(Type, field) Remember<&Type::field>(#field),
#define REMEMBERED(Type, ...) FOR_EACH(REMEMBERED_FIELD, Type, __VA_ARGS__)

// The names are the keys in the save. For the macro entries they come from the member's name, so
// renaming a member also changes the key under which it is looked for.
static const Remembered kRemembered[] = {
    REMEMBERED(PlayerController, spiceCount, UsingAlternateStartingGuns, HasReceivedNewGunThisFloor,
               HasTakenDamageThisFloor, DeathsThisRun, HasGottenKeyThisRun, IsDarkSoulsHollow, EverHadMap, IsThief,
               reviveCount) Remember<&PlayerShots::KillsOf>("enemiesKilled"),
    Remember<&PlayerLevels::HappenedTo>("happened"), Remember<&PlayerDeath::WaitsForClone>("cloneWaitingForCoopDeath")};

Value PlayerMemory::Of(const PlayerController& player) {
    Value saved = Value::NewMap(std::size(kRemembered));
    // The cast is needed because find takes a player that can be changed: GiveBack writes through
    // the same pointer.
    for (const Remembered& field : kRemembered)
        saved.AddNew(field.name, field.type.Write(field.find(const_cast<PlayerController&>(player))));
    return saved;
}

void PlayerMemory::GiveBack(PlayerController& player, const Value& saved) {
    JsonReader reader;
    // A key that the save lacks leaves the field as it is, so a save with fewer entries can still
    // be read.
    for (const Remembered& field : kRemembered)
        if (const Value* value = saved.Find(field.name)) field.type.Read(field.find(player), *value, reader);
}

bool PlayerMemory::IsFirstTime(PlayerController& player, const std::string& what) {
    // Asking also records the event. The record is the one that the table saves as "happened", so
    // the answer carries over into a continued run.
    return PlayerLevels::HappenedTo(player).Add(what);
}

PlayerController::PlayerController() : m_own(std::make_unique<PlayerOwn>(this)) {}
// Defaulted here and not in the header, since unique_ptr needs the complete PlayerOwn to delete
// it.
PlayerController::~PlayerController() = default;

PlayerController* PlayerController::GetOtherPlayer() {
    for (PlayerController* player : alivePlayerControllers)
        if (player->PlayerIDX != 0) return player;
    return nullptr;
}

bool PlayerController::IsViceClient() const {
    // The remote player belongs to the joined peer just when this peer is the host; the primary
    // one when this peer is itself the one that joined. A second local player gives false.
    if (IsRemotePlayer()) return GameNetPortal::IsHostClient();
    return IsPrimaryPlayer() && GameNetPortal::IsViceClient();
}

std::string PlayerController::CharacterNameString() const {
    switch (characterIdentity) {
        case PlayableCharacters::Pilot: return "#CHAR_ROGUE_SHORT";
        case PlayableCharacters::Convict: return "#CHAR_CONVICT_SHORT";
        case PlayableCharacters::Robot: return "#CHAR_ROBOT_SHORT";
        case PlayableCharacters::Soldier: return "#CHAR_MARINE_SHORT";
        case PlayableCharacters::Guide: return "#CHAR_GUIDE_SHORT";
        case PlayableCharacters::Bullet: return "#CHAR_BULLET_SHORT";
        case PlayableCharacters::Zodov: return "#CHAR_PARADOX_SHORT";
        case PlayableCharacters::Zoruvezade: return "#CHAR_ZORUVEZADE_SHORT";
        case PlayableCharacters::RodIza: return "#RODIZA_NAME";
        // CoopCultist, Ninja and Cosmonaut end here.
        default: return "#CHAR_CULTIST_SHORT";
    }
}

// A ghost keeps his inventory but has no gun in hand, so callers must expect null.
Gun* PlayerController::CurrentGun() const { return inventory && !IsGhost ? inventory->CurrentGun() : nullptr; }

Transform* PlayerController::SecondaryGunPivot() const {
    // Made at the first call, beside the main attach point and at its place of that moment; later
    // calls give the same one back.
    if (!m_own->setUp.secondaryGunAttachPoint) {
        m_own->setUp.secondaryGunAttachPoint =
            GameObject::Create("secondary attach point", gunAttachPoint->Parent())->transform();
        m_own->setUp.secondaryGunAttachPoint->SetLocalPosition(gunAttachPoint->LocalPosition());
    }
    return m_own->setUp.secondaryGunAttachPoint;
}

bool PlayerController::SpriteFlipped() const { return sprite()->FlipX(); }
Vector3 PlayerController::SpriteBottomCenter() const {
    // The position is a lower corner, from which a flipped sprite extends to the left: a width of
    // 1.5 puts the centre at 0.75 to the right, or at -0.75 when flipped. The width is measured in
    // SetUpPlaces.
    float halfWidth = m_own->setUp.spriteDimensions.x / 2;
    return sprite()->transform()->Position() + Vector3(SpriteFlipped() ? -halfWidth : halfWidth, 0, 0);
}

Vector2 PlayerController::SmoothedCameraCenter() const {
    const SpeculativeRigidbody* body = specRigidbody();
    if (!body || !body->HitboxPixelCollider()) return CenterPosition();
    // One unit has 16 pixels of art, each drawn ScaleTileScale pixels wide: at a scale of 3 the
    // centre moves in steps of 1/48 unit, without a Pixelator in steps of 1/16.
    float pixelsPerUnit = 16 * (Pixelator::HasInstance() ? Pixelator::Instance()->ScaleTileScale : 1);
    return OrvikUtility::QuantizeVector(CenterPosition() + body->Position().Remainder(), pixelsPerUnit);
}

PlayerController* PlayerController::Partner() const {
    GameManager* manager = GameManager::Instance();
    bool areTwo = GameManager::IsLocalCoop();
    // Null online, where the other player is on another device.
    return areTwo ? manager->GetOtherPlayer(this) : nullptr;
}

// The body makes it when it is created, after the player.
Renderer* PlayerController::SelfRenderer() const {
    if (!m_own->setUp.renderer && sprite()) m_own->setUp.renderer = sprite()->GetComponent<Renderer>();
    return m_own->setUp.renderer;
}

// --- Life ---

void PlayerController::WhenCreated() {
    GameActor::WhenCreated();
    m_own->setUp.blooper = gameObject()->GetComponentInChildren<CoinBloop>(true);
    Transform* body = transform()->Find("PlayerSprite");
    // Some templates have the body under a pivot for rotation, so that path is tried second.
    if (!body) body = transform()->Find("PlayerRotatePoint/PlayerSprite");
    SetSprite(body->GetComponent<spkSprite>());
    SetSpriteAnimator(body->GetComponent<spkSpriteAnimator>());
    if (healthHaver()) healthHaver()->RegisterBodySprite(sprite());  // which it looks for on its own object

    // Until now stats points to the authored values. He gets a component of his own with a copy,
    // so that recalculating doesn't write into them.
    const PlayerStats* authored = stats;
    stats = gameObject()->AddComponent<PlayerStats>();
    stats->CopyFrom(authored);
    stats->RecalculateStats(this, true);
    // The lists are drawn at creation, so they stand before WhenStarted sets up the inventory.
    if (m_own->setUp.StartsWithRandomEquipment()) m_own->setUp.DrawRandomEquipment();
}

// The paradox does, and who plays beside it.
bool PlayerSetUp::StartsWithRandomEquipment() const {
    auto isParadox = [](const PlayerController* player) {
        return player->characterIdentity == PlayableCharacters::Zodov;
    };
    if (isParadox(m_player)) return true;
    if (m_player->characterIdentity != PlayableCharacters::CoopCultist) return false;
    const PlayerController* primary = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
    // While no primary player is known, any paradox among the existing players decides for the
    // cultist.
    return primary ? isParadox(primary) : std::ranges::any_of(FindAll<PlayerController>(), isParadox);
}

void PlayerSetUp::DrawRandomEquipment() {
    usesRandomStartingEquipment = true;
    // A reference, so a new seed is also kept in the statistics manager for the next draw.
    int& seed = GameStatsManager::Instance()->CurrentZodovEquipSeed;
    // The foyer discards the stored seed and draws anew. Elsewhere a seed of 0 or more is used
    // again, so the same equipment comes out.
    if (GameManager::Instance()->IsFoyer()) seed = -1;
    if (seed < 0) seed = Random::Range(1, 10000000);
    m_player->randomStartingEquipmentSeed = seed;
    m_player->SetUpRandomStartingEquipment();
}

void PlayerController::WhenEnabled() { alivePlayerControllers.push_back(this); }

// The order matters: the inventory has to be there before its first gun is reported, the purse
// before the HUD hears of it, and all of it before a saved run is restored.
void PlayerController::WhenStarted() {
    GameActor::WhenStarted();
    if (GameNetPortal::IsMultiplayerMode()) GameManager::OnNetLevelFullyLoaded.Add<&PlayerController::PitOut>(this);
    // The bare index is there for its effect: it makes his entry, which WhenDestroyed removes.
    PassiveItem::ActiveFlagItems[this];
    m_own->aim.allowMoveAsAim = GameManager::Options()->autofaceMovementDirection;
    Scenes::Move(gameObject(), Scenes::Lasting());
    m_own->setUp.SetUpSound();
    spriteAnimator()->AnimationCompleted.Add<&PlayerController::AnimationCompleteDelegate>(this);
    m_own->setUp.SetUpPlaces();
    m_own->setUp.SetUpStats();
    m_own->setUp.InitializeInventory();
    m_own->setUp.InitializeCallbacks();
    m_own->setUp.SetUpBody();
    // The starting gun is in hand by now, so the change from none to it is reported by hand.
    OnGunChanged(nullptr, CurrentGun(), nullptr, nullptr, true);
    // A player who starts while a session runs joins it instead of beginning another.
    if (GameStatsManager::HasInstance() && !GameStatsManager::Instance()->IsInSession())
        GameStatsManager::Instance()->BeginNewSession(this);
    m_own->setUp.SetUpConsumables();
    m_own->setUp.SetUpHands();
    if (GameManager::Instance()->IsFoyer()) GameManager::Instance()->FrameDelayedEnteredFoyer(this);
    SetLayerRecursively(gameObject(), Layers::FG_Reflection);
    PlayerSignals::OnConsumablesChanged(&carriedConsumables);
    m_own->setUp.SetUpMaterial();
    // A list of up to two entries is replaced by the current library and the two alternates, in
    // this order; a longer one is kept.
    if (AlternateCostumeLibraryList.size() <= 2)
        AlternateCostumeLibraryList = {spriteAnimator()->library, AlternateCostumeLibrary, AlternateCostumeLibrary2};
    // Only the primary player does this, so the save is restored once.
    if (IsPrimaryPlayer()) m_own->setUp.ContinueGameForTwo();
}

void PlayerSetUp::SetUpSound() {
    m_player->SetOverridePlayerSwitchState(m_own.scenes.overridePlayerSwitchState);
    // The listener below belongs to the primary player alone; others get just the switch state.
    if (!m_player->IsPrimaryPlayer()) return;
    if (auto* own = m_player->GetComponent<AudioListener>()) GameObject::Destroy(own);
    GameObject* listener = GameObject::Create("listener", transform());
    // From his position to his feet: with the object at (10, 4) and the feet at (10.5, 4.25), the
    // listener sits at (0.5, 0.25) and 5 deep.
    Vector3 feet = Vector3(specRigidbody()->UnitBottomCenter()) - transform()->Position();
    listener->transform()->SetLocalPosition({feet.x, feet.y, 5});
    listener->AddComponent<AudioListener>();
}

void PlayerSetUp::SetUpPlaces() {
    // Untrimmed bounds include the empty margin of the frame, so the width doesn't depend on how
    // much of this pose is drawn.
    spriteDimensions = sprite()->GetUntrimmedBounds().Size();
    // The exact position is kept before the attach point itself is moved onto the pixel grid.
    m_own.hands.startingAttachPointPosition = m_player->gunAttachPoint->LocalPosition();
    m_player->gunAttachPoint->SetLocalPosition(OrvikUtility::QuantizeVector(m_own.hands.startingAttachPointPosition));
    // Until there is input he aims at a point five units to his right.
    m_player->unadjustedAimPoint = m_player->CenterPosition() + Vector2(5, 0);

    auto* points = GetOrAddComponent<spkSpriteAttachPoint>(sprite()->gameObject());
    for (const char* name : {"jetpack", "center"})
        if (!points->GetAttachPointByName(name)) points->ForceAddAttachPoint(name);
    points->centerUnusedAttachPoints = true;
}

void PlayerSetUp::SetUpStats() {
    m_player->stats->RecalculateStats(m_player);
    // Read after the recalculation above, so the starting speed includes what the stats make of
    // it.
    m_own.frame.startingMovementSpeed = m_player->stats->MovementSpeed();
    HeroLife::CountBlanks(*m_player);
}

void PlayerSetUp::SetUpBody() {
    if (m_player->HasShadow)
        sprite()->AttachRenderer(m_player->GenerateDefaultBlobShadow()->GetComponent<spkBaseSprite>());
    AddOutline();
}

void PlayerSetUp::AddOutline() {
    using OutlineType = SpriteOutlineManager::OutlineType;
    bool isCosmic = m_player->characterIdentity == PlayableCharacters::Zodov;
    SpriteOutlineManager::AddOutlineToSprite(sprite(), m_player->outlineColor, PlayerController::OUTLINE_DEPTH, 0,
                                             isCosmic ? OutlineType::ZODOV : OutlineType::NORMAL);
    const auto* looks = isCosmic ? m_player->GetComponent<CharacterAnimationRandomizer>() : nullptr;
    // Stays null for all but the paradox with a randomizer, and then the outline keeps its
    // texture.
    Material* outline = looks ? SpriteOutlineManager::GetOutlineMaterial(sprite()) : nullptr;
    if (outline) outline->SetTexture("_ZodovTex", looks->CosmicTex);
}

void PlayerSetUp::SetUpConsumables() {
    // Has to come first, since it sets the purse anew. The money of each briefcase is then added:
    // with 0 at the start and one of 20, he has 20. In local co-op SetCurrency gives the sum to
    // both.
    m_player->carriedConsumables.Initialize();
    for (PassiveItem* item : m_player->passiveItems)
        if (const auto* briefcase = As<BriefcaseFullOfCashItem>(item))
            m_player->carriedConsumables.SetCurrency(m_player->carriedConsumables.Currency() +
                                                     briefcase->CurrencyAmount);
    const PlayerController* primary = GameManager::Instance()->PrimaryPlayer();
    // Copies the shared pointer, not the list, so later changes by either player reach both.
    if (!m_player->IsPrimaryPlayer() && primary) m_player->lootModData = primary->lootModData;
}

void PlayerSetUp::SetUpHands() {
    for (PlayerHandController* hand : {m_player->primaryHand.Get(), m_player->secondaryHand.Get()}) {
        if (!hand) continue;
        hand->InitializeWithPlayer(m_player, hand == m_player->primaryHand);
        healthHaver()->RegisterBodySprite(hand->sprite());
    }
    // Runs after the loop, when both hands know their player.
    m_player->ProcessHandAttachment();
}

void PlayerSetUp::SetUpMaterial() {
    sprite()->SetUsesOverrideMaterial(true);
    bool isSlender = m_player->characterIdentity == PlayableCharacters::Pilot ||
                     m_player->characterIdentity == PlayableCharacters::Robot ||
                     m_player->characterIdentity == PlayableCharacters::Guide;
    // Carries the shared material's value over into the values of this renderer, which
    // WhenDisabled empties again.
    m_player->SelfRenderer()->values.SetFloat("_Perpendicular",
                                              m_player->SelfRenderer()->SharedMaterial()->GetFloat("_Perpendicular"));
    m_player->SelfRenderer()->values.SetFloat("_PlayerGhostAdjustFactor", isSlender ? 4 : 3);
    // In the foyer heroes keep their shader, except the paradox; a spaceship keeps it everywhere.
    bool keepsShader = GameManager::Instance()->IsFoyer() && m_player->characterIdentity != PlayableCharacters::Zodov;
    if (!keepsShader && !As<PlayerSpaceshipController>(m_player))
        m_player->SelfRenderer()->OwnMaterial()->shader = ShaderCache::Acquire(m_player->LocalShaderName());
}

// After a lost connection the saved run gives the things back, and both peers tell each other how they are.
static FreeRoutine CurseOther(int difference) {
    GameManager* game = GameManager::Instance();
    while (!game->SecondaryPlayer()) co_await NextFrame();
    Log::Message("收到副机诅咒值同步2:{0}", difference);
    PlayerController* other = game->SecondaryPlayer();
    // The difference goes in as an ordinary additive modifier that comes from no item, so a
    // negative one lowers the curse.
    other->ownerlessStatModifiers.push_back(StatModifier::Create(
        PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, static_cast<float>(difference)));
    other->stats->RecalculateStats(other);
}
// The host hears here how much curse the joined player has. The value is held to between -100 and
// 100, so 250 counts as 100. Only the difference is applied: told 7 where 3 is counted here, it
// adds 4; told 3 where 5 is counted, it takes 2 away.
static const WorldEvent<int> s_curse("SendViceCurse", EventPath::ToHost, [](int value) {
    Log::Message("收到副机诅咒值同步:{0}", value);
    constexpr int kMost = 100;
    GameManager::Instance()->StartRoutine(
        CurseOther(std::clamp(value, -kMost, kMost) - PlayerStats::GetSecondPlayerCurse()));
});

// What else was counted is his partner's, or stands in what he gets back.
static void TakeTimeOfRun(const MidGameSaveData& save) {
    if (!save.PriorSessionStats) return;
    // Fresh statistics with nothing but the time played replace the saved ones for this session.
    const auto run = New<GameStats>();
    run->SetStat(TrackedStats::TIME_PLAYED, save.PriorSessionStats->GetStatValue(TrackedStats::TIME_PLAYED));
    GameStatsManager::Instance()->AssignMidGameSavedSessionStats(run.Get());
}

void PlayerSetUp::ContinueGameForTwo() {
    DataCenterComponent* center = DataCenterComponent::Instance();
    if (!center || !center->IsContinueDouble) return;
    // Cleared before the load, so a save that fails to load isn't tried again by the next start.
    center->IsContinueDouble = false;
    Ref<MidGameSaveData> save;
    if (GameManager::VerifyAndLoadMidgameSave(save)) {
        Log::Message("断线重连:{0}", save->isRodIzaLordRevive);
        // Things are given back before the curse is read further down, so that the number told to
        // the host includes them.
        ReturnToSession::Restore(*m_player, *save);
        TakeTimeOfRun(*save);
        save->RestoreWhatHasHappened();
    }
    if (!GameNetPortal::IsMultiplayerMode()) return;
    NetCreateDestroyPlayerProcess::TellToVerify();
    if (auto* hud = Hud::Instance()) hud->ShowCoreUI();
    RunEvents::Continued();
    // Just the joined peer reports its curse; the host applies it to its second player in
    // CurseOther.
    if (!GameNetPortal::IsViceClient()) return;
    int curse = PlayerStats::GetMainPlayerCurse();
    Log::Message("主角诅咒值:{0}", curse);
    s_curse.Tell(curse);
}

void PlayerController::WhenDisabled() {
    // The last entry takes the freed place, which is quick but changes the order: removing A from
    // A, B, C leaves C, B. Nothing may rely on positions in this list.
    auto found = std::find(alivePlayerControllers.begin(), alivePlayerControllers.end(), this);
    if (found != alivePlayerControllers.end()) {
        *found = alivePlayerControllers.back();
        alivePlayerControllers.pop_back();
    }
    // Uses the cached renderer instead of SelfRenderer, which would look one up on the sprite if
    // none had been needed so far.
    if (m_own->setUp.renderer) m_own->setUp.renderer->values = {};
}

void PlayerController::WhenDestroyed() {
    if (GameNetPortal::IsMultiplayerMode() && FloorMap::HasInstance()) {
        Log::Message("联机队友离线 隐藏小地图头像");
        FloorMap::Instance()->UpdatePlayerPositionExact(transform()->Position(), this, true);
    }
    ClearOverrideShader();
    // The counterpart of the bare index in WhenStarted; the key is this player's address, which
    // must not outlive him.
    PassiveItem::ActiveFlagItems.Remove(this);
    GameActor::WhenDestroyed();
}

void PlayerSetUp::UpdatePlayerShadowPosition() {
    Transform* shadow = m_player->GenerateDefaultBlobShadow()->transform();
    // The offset changes sides when the sprite flips, since SpriteBottomCenter does.
    shadow->SetLocalPosition({m_player->SpriteBottomCenter().x - transform()->Position().x, 0, 0.1f});
    // Rounded as a world position and only after the local one is set, because the parent may
    // itself stand between pixels.
    shadow->SetPosition(OrvikUtility::QuantizeVector(shadow->Position()));
}

// --- What others ask ---

Vector3 PlayerController::SpriteDimensions() const { return m_own->setUp.spriteDimensions; }

RECORD(PerCharacterCoopPositionData, flipCoopCultist, percentOffset);

RECORD(PitHelpers, PreJump, Landing);

// The chances of each quality and the ids left out of the draw.
RECORD(RandomStartingEquipmentSettings, D_CHANCE, C_CHANCE, B_CHANCE, A_CHANCE, S_CHANCE, ExcludedPickups);
