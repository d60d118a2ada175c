/*
 * Runs the hero's shrine, which lifts the total curse to nine, and its form in a run of the sheep,
 * which can also give a chest. BecomeSheepLords changes texts and pictures and listens for players
 * leaving the room. AnswerHero sorts the answer: the sheep's leads through refusals to
 * OfferSheepBox and on to the chest, the hero's to DoShrineEffect. OnExited sets m_haveLeaveRoom,
 * after which the chest is refused and what lies about of it is removed.
 */
#include "actors/StatModifier.h"
#include "core/GameWindows.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/BasicStatPickup.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "text/NoteDoer.h"
#include "text/StringTableManager.h"
#include "world/shrines/AdvancedShrineController.h"

bool AdvancedShrineController::IsSheepLords() const { return IsLegendaryHeroShrine && GameManager::IsRodIzaActive(); }

static void AddCurse(PlayerController& player, int amount) {
    ShrineBenefit::GiveStats(player,
                             {StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE,
                                                   static_cast<float>(amount))});
}

static constexpr int kHerosCurse = 9;

// What is sent is the total to reach, not the amount to add, so the receiver works out its own
// shortfall: at a curse of 4, a value of 9 adds 5, and at 9 or more nothing. The clamp keeps a
// received number from asking for more than nine.
static const WorldEvent<int> s_wish("Wishing", EventPath::ToOthers, [](int value) {
    Log::Message("收到许愿同步:{0}", value);
    PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    const int missing = std::clamp(value, 0, kHerosCurse) - PlayerStats::GetTotalCurse();
    if (missing > 0 && other) AddCurse(*other, missing);
});

// The total is read first and only the difference added, so a curse of 3 gets 6 more. The others
// are told even when nothing is missing here, since their total may differ.
void AdvancedShrineController::CurseHero(PlayerController* player) const {
    const int curse = PlayerStats::GetTotalCurse();
    Log::Message("total curse: {0}|{1}|{2}", curse, kHerosCurse, m_useCount);
    s_wish.Tell(kHerosCurse);
    if (curse < kHerosCurse) AddCurse(*player, kHerosCurse - curse);
}

// --- The lord of the sheep ---

static void ShowPart(const Transform& shrine, const char* child, const char* picture) {
    // A child that isn't there, or has no sprite, is passed over and the shrine keeps its look.
    Transform* part = shrine.Find(child);
    if (auto* sprite = part ? part->GetComponent<spkBaseSprite>() : nullptr)
        sprite->SetSprite(sprite->GetSpriteIdByName(picture));
}

void AdvancedShrineController::BecomeSheepLords() {
    displayTextKey = "#RodIzaLord_SHRINE_HERO_DISPLAY";
    acceptOptionKey = "#RodIzaLord_SHRINE_HERO_PRAY";
    declineOptionKey = "#RodIzaLord_SHRINE_HERO_DECLINE";
    ShowPart(*transform(), "ShrineStatue", "miemie_base_001");
    ShowPart(*transform(), "shrine_Base", "miemie_base_002");
    if (m_parentRoom) m_parentRoom->Exited.Add<&AdvancedShrineController::OnExited>(this);
}

// Being the vice client outranks having left the room. The text for a room once left is chosen
// here only for the host client; AnswerHero makes its own check of the same flag for everybody.
std::string AdvancedShrineController::SheepAnswerKey() const {
    if (GameNetPortal::IsViceClient()) return "#RodIzaLord_SHRINE_HERO_3";
    return m_haveLeaveRoom && GameNetPortal::IsHostClient() ? "#RodIzaLord_SHRINE_HERO_6" : "#RodIzaLord_SHRINE_HERO_1";
}

// The answers are: 0 the sheep, 1 the hero's curse if it was offered.
void AdvancedShrineController::AnswerHero(PlayerController* player, int answer, bool canUse, bool offeredAccept) {
    // The refusals are tried in order and the first that fits is shown: vice client, room already
    // left, rainbow run. Only when none fits is the box offered.
    if (canUse && answer == 0) {
        const char* refusal = GameNetPortal::IsViceClient()                  ? "#RodIzaLord_SHRINE_HERO_4"
                              : m_haveLeaveRoom                              ? "#RodIzaLord_SHRINE_HERO_6"
                              : GameStatsManager::Instance()->IsRainbowRun() ? "#RodIzaLord_SHRINE_HERO_5"
                                                                             : nullptr;
        if (!refusal) return OfferSheepBox();
        GameWindows::Tell({.text = StringTableManager::GetString(refusal), .stayTime = 2.5f});
        // Nothing was given, so the shrine must be ready to be spoken to again.
        ResetForReuse();
    } else if (canUse && answer == 1 && offeredAccept && DoShrineEffect(player)) {
        // DoShrineEffect stands last in the condition, so nothing is charged unless the curse was
        // offered and chosen. If the player can't pay, the branch below makes the shrine ready
        // again.
        ++m_totalUseCount;
        CanBeReused = false;
    } else {
        ResetForReuse();
    }
}

void AdvancedShrineController::OfferSheepBox() {
    // The answer comes later, when the shrine may be gone, so both callbacks hold a Ref and test
    // it first. Accepting uses the shrine up; only refusing resets it.
    const auto accept = [self = Ref(this)] {
        if (!self) return;
        ++self->m_totalUseCount;
        self->CreateRodIzaBox();
        self->CanBeReused = false;
    };
    const auto refuse = [self = Ref(this)] {
        if (self) self->ResetForReuse();
    };
    GameWindows::Ask({.title = GameWindows::TextOf("#T_TIPS"),
                      .content = StringTableManager::GetString("#RodIzaLord_SHRINE_HERO_2"),
                      .confirm = accept,
                      .cancel = refuse});
}

// --- Its box ---

void AdvancedShrineController::CreateRodIzaBox() const {
    GameManager& game = *GameManager::Instance();
    if (!GameManager::IsRodIzaActive()) return;
    // With several machines only the host makes the chest; alone, any first player but RodIza may
    // have it.
    const bool mayHaveBox = GameNetPortal::IsMultiplayerMode()
                                ? GameNetPortal::IsHostClient()
                                : game.PrimaryPlayer()->characterIdentity != PlayableCharacters::RodIza;
    Ref<MidGameSaveData> save;
    // No valid save counts as a box not yet opened, so the chest is then allowed.
    const bool isSaved = GameManager::VerifyAndLoadMidgameSave(save) && save;
    if (mayHaveBox && !(isSaved && save->isOpenBeeBeeBox)) SpawnRodIzaBox();
    // The saved flag is carried into the running game even when no chest was made.
    if (isSaved) game.isOpenBeeBeeBox = save->isOpenBeeBeeBox;
}

void AdvancedShrineController::SpawnRodIzaBox() const {
    bool isFound = false;
    const IntVector2 cell = m_parentRoom->GetCenteredVisibleClearSpot(4, 4, isFound, true);
    if (!isFound) return;
    // One cell further on both axes than the spot found: (10, 20) puts the chest at (11, 21).
    // Without a clear spot there is no chest.
    const Vector3 place((cell + IntVector2(1, 1)).ToVector2());
    Chest::Spawn(GameManager::Instance()->RewardManager()->BeeBee_Chest, place, m_parentRoom, true);
}

// Who leaves has chosen: nothing of the sheep stays behind.
void AdvancedShrineController::OnExited() {
    // Exits are counted: with two players the first gives 1 and returns, the second gives 2 and
    // goes on. The flag is tested first, so the clearing happens once.
    if (m_haveLeaveRoom || ++m_exitedCount < static_cast<int>(GameManager::Instance()->AllPlayers().size())) return;
    m_haveLeaveRoom = true;
    for (Chest* chest : FindAll<Chest>())
        if (chest->isBeeBeeChest && chest->Name() == "Chest_RodIza(Clone)") chest->gameObject()->Destroy();
    for (NoteDoer* note : FindAll<NoteDoer>())
        if (note->Name() == "RodIzaPickupNote(Clone)") note->gameObject()->Destroy();
    // An item that hangs under another object is left alone; only one without a parent is
    // destroyed.
    for (BasicStatPickup* item : FindAll<BasicStatPickup>())
        if (item->Name() == "RodIzaItem(Clone)" && !item->transform()->Parent()) item->gameObject()->Destroy();
}
