/*
 * Runs the characters of the hub: who is present in which mode, what a talk leads to, and when the
 * door guards take up their weapons. SetUpFlag hooks ConversationOKEnd and ConversationNOEnd to
 * the generic events A and B of the state machines, so the answer given in a dialogue comes back
 * here and opens a window or the door. ModeChange derives presence from npcFlag and the mode.
 * PlayerPrefs remembers whether shop and wardrobe were used before, and the static
 * FoyerNpc_DoubleStory_Open holds the state of both guards.
 */
#include "core/GameWindows.h"
#include "engine/audio/Audio.h"
#include "engine/content/Preferences.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/FoyerTombrelDoor.h"
#include "run/GameManager.h"
#include "run/PlayerPrefs.h"
#include "run/SettingDataKey.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "text/actions/EndConversation.h"
#include "world/ChallengeModeDoorDialogueShow.h"
#include "world/FoyerCharacterSelectFlag.h"

// --- Coming near ---

void TalkDoerLite::OnEnteredRange(PlayerController*) {
    constexpr const char* kTutorial = "Wir_Tut_SP";
    constexpr int kPageOfShops = 4;
    m_isPlayerInRange = true;
    UpdateOutlines();
    // The tutorial opens only for a lone player outside the hub, and once. The preference is
    // written after the window was opened, so when there are no windows yet, the next approach
    // tries again.
    if (audioCharacterSpeechTag != "shopkeep" || GameNetPortal::IsMultiplayerMode() ||
        GameManager::Instance()->IsFoyer() || Preferences::GetInt(kTutorial) != 0 || !GameWindows::AreThere())
        return;
    GameWindows::Open(UIWindowId::Tutorial, {true, kPageOfShops});
    Preferences::SetInt(kTutorial, 1);
    Preferences::Save();
}

void TalkDoerLite::OnExitRange(PlayerController*) {
    DestroyOverheadUI();
    m_isPlayerInRange = false;
    UpdateOutlines();
}

// --- Talk ---

bool TalkDoerLite::IsRefusedInFoyer(PlayerController* interactor) {
    // This refusal is silent, while a character that the player can't select answers with the
    // cancel sound. Objects without a FoyerCharacterSelectFlag pass the second check.
    if (interactor->WasTalkingThisFrame()) return true;
    const auto* choice = GetComponent<FoyerCharacterSelectFlag>();
    if (!choice || choice->CanBeSelectedBy(interactor)) return false;
    Audio::Post("Play_UI_menu_cancel_01", gameObject());
    return true;
}

void TalkDoerLite::SendAwayCoopPlayers() {
    constexpr Vector3 kInFront(0, 0, -5);
    // Goes straight to TextBoxManager instead of through ShowText, so a zombie box or a pending
    // clearing keeps its state.
    TextBoxManager::ShowTextBox(speakPoint->Position() + kInFront, speakPoint, 3,
                                GameWindows::TextOf("#T_NEW_DIALOGUE_1"));
}

bool TalkDoerLite::StartTalk() {
    if (npcFlag == NPC_FLAG::ShopNPC) return UseOnlineService(SettingDataKey::IsPassFirstShop);
    if (npcFlag == NPC_FLAG::WardrobeNPC) return UseOnlineService(SettingDataKey::IsPassFirstWardrobe);
    return SendScriptrailEvent("playerInteract");
}

// The first time it introduces itself; later the window opens at once.
bool TalkDoerLite::UseOnlineService(const char* settingKey) {
    // Has to be read before the key is set to 1, or a first visit would look like a later one.
    const bool wasUsed = PlayerPrefs::GetInt(settingKey) == 1;
    PlayerPrefs::SetInt(settingKey, 1);
    PlayerPrefs::Save();
    // The stored key is 1 by now, so this hides firstMark on the first visit already.
    SetShowFromFlag();
    if (!wasUsed) return SendScriptrailEvent("playerInteract");
    // No dialogue runs on later visits, so the accepting answer is given here directly. The
    // wardrobe window is handed m_talkingPlayer, which must therefore still be set at this point.
    ConversationOKEnd();
    EndConversation::ForceEndConversation(this);
    return true;
}

void TalkDoerLite::DestroyDoorLabel() {
    if (m_doorDialogueShow) m_doorDialogueShow->gameObject()->Destroy();
    m_doorDialogueShow = nullptr;
}

void TalkDoerLite::ConversationOKEnd() {
    if (npcFlag == NPC_FLAG::WardrobeNPC) return GameWindows::Open(UIWindowId::Wardrobe, {m_talkingPlayer});
    if (npcFlag == NPC_FLAG::ShopNPC) return GameWindows::Open(UIWindowId::Shop, {});
    if (npcFlag != NPC_FLAG::ChallengesModeDoor) return;
    GameManager* game = GameManager::Instance();
    const GameObject* exit = FindObject("Foyer_Bullet_Door");
    // Without the object or its door component nothing is loaded, but the label still goes and the
    // animation still plays.
    if (auto* door = exit ? exit->GetComponent<FoyerTombrelDoor>() : nullptr)
        game->StartRoutine(door, door->HandleLoading(OwnPlayer()));
    DestroyDoorLabel();
    if (spriteAnimator()) spriteAnimator()->Play("DoorOpen");
}

void TalkDoerLite::ConversationNOEnd() {
    // Event B leads here for the shop and wardrobe as well, but a refusal leaves them nothing to
    // undo.
    if (npcFlag == NPC_FLAG::ChallengesModeDoor) DestroyDoorLabel();
}

// --- Who is there in which mode ---

void TalkDoerLite::SetShowFromFlag() {
    if (!firstMark) return;
    const char* key = npcFlag == NPC_FLAG::ShopNPC       ? SettingDataKey::IsPassFirstShop
                      : npcFlag == NPC_FLAG::WardrobeNPC ? SettingDataKey::IsPassFirstWardrobe
                                                         : nullptr;
    // A character that is neither shop nor wardrobe has no key, and its mark is hidden. For the
    // shop, a stored 0 shows the mark and a stored 1 hides it.
    firstMark->SetActive(key && PlayerPrefs::GetInt(key) != 1);
}

void TalkDoerLite::SetMachinesEnabled(bool isEnabled, bool firstOnly) {
    // Walks over a copy, so the loop stays valid even if switching a machine changes the object's
    // own list.
    for (ScriptrailFsm* machine : std::vector(scriptrailFsms())) {
        machine->SetEnabled(isEnabled);
        if (firstOnly) break;
    }
}

void TalkDoerLite::SetPresent(bool isPresent, bool firstMachineOnly) {
    // With firstMachineOnly the other machines keep their state, both when the character comes and
    // when it goes.
    SetMachinesEnabled(isPresent, firstMachineOnly);
    if (specRigidbody()) specRigidbody()->SetEnabled(isPresent);
    gameObject()->SetActive(isPresent);
}

void TalkDoerLite::SetUpFlag() {
    SetShowFromFlag();
    const bool isService = npcFlag == NPC_FLAG::ShopNPC || npcFlag == NPC_FLAG::WardrobeNPC;
    if (isService || npcFlag == NPC_FLAG::ChallengesModeDoor) {
        OnGenericFSMActionA.Add<&TalkDoerLite::ConversationOKEnd>(this);
        OnGenericFSMActionB.Add<&TalkDoerLite::ConversationNOEnd>(this);
    }
    if (npcFlag == NPC_FLAG::ChallengesModeDoor) {
        // The shift is relative to the current position, so a second call would move the door
        // again. Depth and bodies are brought up to date after the move.
        transform()->SetPosition(transform()->Position() + Vector3(2.2f, 4.3f, -3));
        sprite()->UpdateZDepth();
        for (auto* body : gameObject()->GetComponentsInChildren<SpeculativeRigidbody>()) body->Reinitialize();
        specRigidbody()->SetEnabled(false);  // what bars the way is a body of its own
    }
    // ModeChange has no case for this flag, so it doesn't undo the switching off.
    if (npcFlag == NPC_FLAG::NPC_CryoButton) {
        SetMachinesEnabled(false);
        gameObject()->SetActive(false);
    }
    ModeChange();
    // ModeChange has no case for shop and wardrobe either, so they stay absent whatever the mode
    // becomes.
    if (isService) SetPresent(false);
}

// Takes the position of the first character found with the other flag, and stays where it is if
// there is none.
static void TakePlaceOf(TalkDoerLite* character, TalkDoerLite::NPC_FLAG other) {
    for (const TalkDoerLite* candidate : FindAll<TalkDoerLite>(true))
        if (candidate->npcFlag == other) {
            character->transform()->SetPosition(candidate->transform()->Position());
            if (character->specRigidbody()) character->specRigidbody()->Reinitialize();
            return;
        }
}

void TalkDoerLite::ModeChange() {
    const DataCenterComponent* center = DataCenterComponent::Instance();
    // Without a DataCenterComponent the mode counts as SingleStory, which brings out the two
    // ordinary guards.
    const NetGameModeEnum mode = center ? center->NetGameMode() : NetGameModeEnum::SingleStory;
    const bool isForTwo = mode == NetGameModeEnum::DoubleStory, isChallenge = mode == NetGameModeEnum::WeekChallenge;
    switch (npcFlag) {
        case NPC_FLAG::ChallengesModeDoor:
            SetMachinesEnabled(isChallenge);
            gameObject()->SetActive(isChallenge);
            break;
        case NPC_FLAG::FoyerDoorNpcLeft: SetPresent(!isForTwo && !isChallenge); break;
        case NPC_FLAG::FoyerDoorNpcRight: SetPresent(!isForTwo && !isChallenge, true); break;
        case NPC_FLAG::FoyerDoorNpcLeft_DoubleStory:
        case NPC_FLAG::FoyerDoorNpcRight_DoubleStory:
            // In DoubleStory the ordinary guards leave and this pair stands in their places; in
            // other modes it is the pair that is absent.
            SetPresent(isForTwo, true);
            if (!isForTwo) break;
            // The pair starts closed, so UpdateDoorGuards can send "takeUpWeapon" anew once its
            // conditions hold.
            FoyerNpc_DoubleStory_Open = false;
            TakePlaceOf(this, npcFlag == NPC_FLAG::FoyerDoorNpcLeft_DoubleStory ? NPC_FLAG::FoyerDoorNpcLeft
                                                                                : NPC_FLAG::FoyerDoorNpcRight);
            break;
        default: break;
    }
}

// --- The guards let two players pass together ---

void TalkDoerLite::UpdateDoorGuards() {
    constexpr float kNear = 6;
    constexpr size_t kPlayers = 2;
    // Only the left guard decides, and it tells the right one too. If both decided, the first
    // would change the shared flag and the second would find nothing left to do.
    if (npcFlag != NPC_FLAG::FoyerDoorNpcLeft_DoubleStory || !GameNetPortal::IsMultiplayerMode() ||
        DataCenterComponent::Instance()->NetGameMode() != NetGameModeEnum::DoubleStory)
        return;
    const auto& players = PlayerController::alivePlayerControllers;
    const bool areBothThere = RelayService::Instnace()->GetCurrentRoomPlayerCount() == static_cast<int>(kPlayers);
    // A distance of exactly 6 still counts as near. Null entries are passed over, and an empty
    // list counts as all near.
    const bool areAllNear = std::ranges::all_of(players, [this](const PlayerController* player) {
        return !player || Vector2::Distance(player->transform()->Position(), Vector2(transform()->Position())) <= kNear;
    });
    // With two in the room, both must be in the list and near: at distances 4 and 5 the guards
    // open, at 4 and 7 they close again. With only one in the room, that player's nearness is
    // enough.
    const bool opens = !FoyerNpc_DoubleStory_Open && (!areBothThere || players.size() > 1) && areAllNear;
    const bool closes = FoyerNpc_DoubleStory_Open && ((areBothThere && players.size() < kPlayers) || !areAllNear);
    if (!opens && !closes) return;
    // Opening needs the flag to be false and closing needs it to be true, so the two exclude each
    // other and opens is the new state. The events are thus sent on a change, not in each frame.
    FoyerNpc_DoubleStory_Open = opens;
    const char* event = opens ? "takeUpWeapon" : "takeDownWeapon";
    auto tell = [event](TalkDoerLite* guard) {
        if (guard->scriptrailFsm()) guard->scriptrailFsm()->SendEvent(event);
    };
    tell(this);
    for (TalkDoerLite* guard : FindAll<TalkDoerLite>())
        if (guard->npcFlag == NPC_FLAG::FoyerDoorNpcRight_DoubleStory) tell(guard);
}
