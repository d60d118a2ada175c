// Actions of the hub by which players become somebody else, or two.
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "engine/net/Network.h"
#include "engine/scene/Scene.h"
#include "input/OrvikInput.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/PhysicsEngine.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PlayerManager.h"
#include "run/SecondPlayer.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "text/actions/NpcAction.h"
#include "text/actions/SetExoticPlayerFlag.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/FoyerCharacterSelectFlag.h"

namespace {
// Key under which the old hero's input is overridden before he is swapped.
constexpr const char* kLeaving = "getting deleted";

GameManager& Game() { return *GameManager::Instance(); }

// A new hero appears where the old one stood and may overlap other bodies there, hence the
// exceptions. A null player is passed over.
void LetOutOfOthers(const PlayerController* player) {
    if (player && player->specRigidbody())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(player->specRigidbody());
}

// The cached players may include the hero who was just replaced.
void ResetCamera() {
    if (CameraController* camera = Game().MainCameraController()) camera->ClearPlayerCache();
}

// --- Another character ---

// In a session the other peer is asked first.
class ChangeToNewCharacter : public ScriptAction {
public:
    std::string PlayerPrefabPath;  // when empty, the hero whom the owner shows

    void OnEnter() override {
        // The path found is stored in the field, so a later entry of this action uses it without
        // asking the figure again.
        if (const auto* figure = Owner()->GetComponent<FoyerCharacterSelectFlag>(); figure && PlayerPrefabPath.empty())
            PlayerPrefabPath = figure->CharacterPrefabPath;
        // Without a session the change begins at once. With one, the action stays open until
        // HandleAnswer decides.
        NetProcessMgr* net = Session();
        if (!net) {
            Game().StartRoutine(this, HandleCharacterChange());
            return;
        }
        // Subscribed before the question goes out, so that even an immediate answer is heard.
        EventComponent::Instance()->Subscribe<&ChangeToNewCharacter::HandleAnswer>(
            TryToUseCharacterNpcResponseEvent::EvtId, this);
        const PlayerController* player = OwnPlayer();
        net->TryToUseCharacterNpc(player ? player->CharacterPrefabPath : "", PlayerPrefabPath);
    }

    // The subscription ends with the state, so a late answer can't start a change. The component
    // may already be gone by then.
    void OnExit() override {
        if (EventComponent::Instance())
            EventComponent::Instance()->Unsubscribe<&ChangeToNewCharacter::HandleAnswer>(
                TryToUseCharacterNpcResponseEvent::EvtId, this);
    }

private:
    // Null outside a session.
    static NetProcessMgr* Session() {
        // A missing portal or manager counts as no session, and OnEnter then changes the hero
        // without asking.
        const GameNetPortal* portal = GameNetPortal::IsMultiplayerMode() ? GameNetPortal::Instance() : nullptr;
        return portal ? portal->NetProcessMgr.Get() : nullptr;
    }

    // The answer must name the path that was asked for and permit it, the remote player must not
    // hold that hero by now, and a figure on show must still offer him. Otherwise the player sees
    // a notice and the action finishes. The cast relies on the event id given to Subscribe.
    void HandleAnswer(Object*, EventBase* event) {
        const auto* answer = static_cast<TryToUseCharacterNpcResponseEvent*>(event);
        const std::string& path = answer->CharacterPrefabPath;
        Log::Message("Test => 收到交换角色响应事件：{0} {1}", path, answer->IsCanUse);
        if (!GameNetPortal::IsMultiplayerMode()) return;
        const NetProcessMgr* net = Session();
        const bool isTaken = net && net->IsUsedByRemotePlayer(PlayerPrefabPath);
        if (path == PlayerPrefabPath && answer->IsCanUse && !isTaken && HasFindCharacterFlag()) {
            Log::Message("Test => 角色切换 {0} {1}", path, answer->IsCanUse);
            Game().StartRoutine(this, HandleCharacterChange());
            return;
        }
        Log::Message("Test => 角色无法切换 {0} {1}", path, answer->IsCanUse);
        GameWindows::ShowTextOf("#T_NEW_FLY_TIPS_48");
        Finish();
    }

    // Figures that are switched off don't count, even when their path matches.
    bool HasFindCharacterFlag() const {
        return std::ranges::any_of(FindAll<FoyerCharacterSelectFlag>(), [this](const auto* character) {
            return character->CharacterPrefabPath == PlayerPrefabPath && character->GetActive();
        });
    }

    // Of two on one device, whoever has asked for it.
    PlayerController* FindWhoChanges() const {
        // The talk may be over when this runs, so the player who completed it counts as well as
        // the one still talking. Whenever the second player can't be shown to have asked, the
        // primary player changes.
        const auto* npc = Owner()->GetComponent<TalkDoerLite>();
        PlayerController* second = GameManager::IsLocalCoop() ? Game().SecondaryPlayer() : nullptr;
        const bool isSecond =
            second && npc && (npc->TalkingPlayer() == second || npc->CompletedTalkingPlayer == second);
        return isSecond ? second : Game().PrimaryPlayer();
    }

    // Fades to black, swaps the hero in the dark, tells camera and hub about him, and fades back
    // in. Each wait lets the game run on, so what is needed from the old hero is read before the
    // first one.
    Routine HandleCharacterChange() {
        constexpr float kFadeTime = 0.5f;
        Ref<ChangeToNewCharacter> self = this;  // the state may end meanwhile
        Ref<PlayerController> old = FindWhoChanges();
        const bool isSecond = old && old == Game().SecondaryPlayer();
        // Remembered now because the old hero is gone by the time the guns are dealt with.
        const bool usedRandomGuns = old && old->CharacterUsesRandomGuns;
        if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime);
        if (old) old->SetInputOverride(kLeaving);
        // Lasts as long as the fade, so the swap itself isn't seen.
        co_await Seconds(kFadeTime);
        if (!Game().IsFoyer()) co_return;  // his partner has led on, and heroes out there have their guns
        Ref<PlayerController> player =
            isSecond ? SecondPlayer::Become(PlayerPrefabPath, old->transform()->Position()) : GeneratePlayer();
        co_await NextFrame();
        ResetCamera();
        // The price is taken after the new hero exists, and not at all when no figure stands for
        // this path.
        if (const auto* figure = FoyerCharacterSelectFlag::Of(PlayerPrefabPath)) figure->TakePrice();
        if (Foyer* hub = Foyer::Instance()) {
            hub->ProcessPlayerEnteredFoyer(player);
            hub->PlayerCharacterChanged(player, true);
        }
        LetOutOfOthers(player);
        if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime, true);
        co_await Seconds(0.1f);
        if (player && usedRandomGuns) SetExoticPlayerFlag::LeaveOneRandomGun(player);
        // On one device a second player who is the CoopCultist gets starting equipment that
        // depends on whether the first is now Zodov. This is passed over in a session, and when
        // the second player is the one who changed.
        PlayerController* second = GameNetPortal::IsMultiplayerMode() ? nullptr : Game().SecondaryPlayer();
        if (second && player && second != player && second->characterIdentity == PlayableCharacters::CoopCultist)
            second->UpdateRandomStartingEquipmentCoop(player->characterIdentity == PlayableCharacters::Zodov);
        Finish();
    }

    // Replaces the primary player where he stands, or at the machine's own place when there is
    // none. The position has to be read before the old object is destroyed.
    PlayerController* GeneratePlayer() const {
        PlayerController* old = Game().PrimaryPlayer();
        const Vector3 place = old ? old->transform()->Position() : Fsm()->transform()->Position();
        if (old) old->gameObject()->Destroy();
        Game().ClearPrimaryPlayer();
        // The prefab is set just for BeginNewSession, which needs its PlayerController, and is
        // cleared again right after.
        GameManager::SetPlayerPrefabForNewGame(OrvikResources::Load(PlayerPrefabPath));
        GameStatsManager::Instance()->BeginNewSession(
            GameManager::PlayerPrefabForNewGame()->GetComponent<PlayerController>());
        GameManager::SetPlayerPrefabForNewGame(nullptr);
        PlayerController* player =
            GameManager::PlayerManager->CreatePlayer(PlayerPrefabPath, place, Network::LocalClientId(), -1);
        player->PlayerIDX = 0;
        Game().SetPrimaryPlayer(player);
        return player;
    }
};
CLASS(ChangeToNewCharacter, ScriptAction, PlayerPrefabPath);

// --- One player or two ---

class ChangeCoopMode : public NpcAction {
public:
    std::string PlayerPrefabPath;
    bool TargetCoopMode = true;
    bool IsTestCoopValid = false;  // only asks whether there is a pad for the second player
    std::string IfCoopValidEvent;

    // The test neither adds nor removes a player: with a pad it sends IfCoopValidEvent, without
    // one it finishes silently. Otherwise the routine does the work and calls Finish itself.
    void OnEnter() override {
        if (IsTestCoopValid)
            OrvikInput::IsPadAttached() ? SendEvent(IfCoopValidEvent) : Finish();
        else
            Npc()->StartRoutine(this, HandleCoopChange());
    }

private:
    // Joining takes time and is awaited, while leaving is done at once. Either way the action
    // finishes afterwards.
    Routine HandleCoopChange() {
        const Ref self = this;  // the state may end meanwhile
        if (TargetCoopMode)
            co_await SecondPlayer::Join(PlayerPrefabPath, Owner()->transform()->Position(),
                                        Game().LastUsedInputDeviceForConversation);
        else
            SecondPlayer::Leave();
        Finish();
    }
};
CLASS(ChangeCoopMode, NpcAction, PlayerPrefabPath, TargetCoopMode, IsTestCoopValid, IfCoopValidEvent);
}  // namespace
