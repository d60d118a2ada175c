/*
 * Switches a player between his usual and his alternate starting guns in the foyer. AwaitHall
 * waits for the intro and the menu to end and takes the shrine away if the guns aren't unlocked.
 * Interact opens OfferGuns, which offers the exchange only to a character with the needed flag and
 * passes a yes to DoEffect. The choice itself is kept in the player's UsingAlternateStartingGuns,
 * from which EachFrame lights or darkens the flame.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayableCharacters.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "world/shrines/TalkingShrine.h"

// Exchanges the guns with which a hero begins, for those who have been through his past in other clothes. A flame burns
// on it meanwhile.
class FoyerAlternateGunShrineController : public TalkingShrine {
public:
    Ref<spkSpriteAnimator> Flame;

    // Asks the first player only, so a change made by another doesn't move the flame. Without a
    // game or a player the answer is no.
    bool IsCurrentlyActive() const {
        const PlayerController* player =
            GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
        return player && player->UsingAlternateStartingGuns;
    }

    void WhenStarted() override { StartRoutine(AwaitHall()); }

    void EachFrame() override {
        constexpr float kFlameHeight = -0.5f;
        // HasInstance has to be tested before Instance is used for the loading check.
        if (IsStarting() || !GameManager::HasInstance() || Dungeon::IsGenerating ||
            GameManager::Instance()->IsLoadingLevel())
            return;
        Flame->sprite()->HeightOffGround = kFlameHeight;
        Flame->renderer()->SetEnabled(IsCurrentlyActive());
    }

    void OnEnteredRange(PlayerController* interactor) override {
        if (CanServe(*interactor)) TalkingShrine::OnEnteredRange(interactor);
    }
    void OnExitRange(PlayerController* interactor) override {
        if (CanServe(*interactor)) TalkingShrine::OnExitRange(interactor);
    }
    void Interact(PlayerController* interactor) override {
        // A text box still open at the talk point blocks a second conversation.
        if (CanServe(*interactor) && !TextBoxManager::HasTextBox(talkPoint)) Converse(OfferGuns(interactor));
    }

    // A toggle: the second use brings the first guns back. The flag must be turned before
    // ReinitializeGuns, so that the guns are set up under the new choice. CanServe is asked again
    // because this can be called without a conversation.
    void DoEffect(PlayerController* player) {
        if (!CanServe(*player)) return;
        player->UsingAlternateStartingGuns = !player->UsingAlternateStartingGuns;
        player->ReinitializeGuns();
        player->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_AltGunShrine"), Vector3());
    }

private:
    static bool IsStarting() { return Foyer::DoIntroSequence || Foyer::DoMainMenu(); }
    // Their guns are never the same.
    static bool CanServe(const PlayerController& player) {
        // These two get no reaction at all: range, talk and effect all ask here first.
        return player.characterIdentity != PlayableCharacters::Zodov &&
               player.characterIdentity != PlayableCharacters::Zoruvezade;
    }

    Routine AwaitHall() {
        while (IsStarting()) co_await NextFrame();
        sprite()->HeightOffGround = -1;
        sprite()->UpdateZDepth();
        // Without statistics the lock can't be read, and the shrine stays.
        if (GameStatsManager::HasInstance() &&
            !GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_ALTERNATE_GUNS_UNLOCKED))
            Vanish();
    }

    void Vanish() {
        // The shrine may be registered with its room or still wait among the unassigned, so both
        // are cleared; otherwise a hidden shrine could still be found for interaction. The body
        // goes too, so that nothing unseen blocks the way.
        RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        if (room && room->IsRegistered(this)) room->DeregisterInteractable(this);
        std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(this));
        specRigidbody()->SetEnabled(false);
        gameObject()->SetActive(false);
    }

    Routine OfferGuns(Ref<PlayerController> player) {
        // This flag belongs to the character now played, while AwaitHall reads one for all: the
        // shrine can stand there and still offer him nothing.
        const bool canUse = GameStatsManager::Instance()->GetCharacterSpecificFlag(
            player->characterIdentity, CharacterSpecificTombrelFlags::KILLED_PAST_ALTERNATE_COSTUME);
        ShowTablet(player, StringTableManager::GetLongString(displayTextKey));
        co_await NextFrame();
        const std::string decline = StringTableManager::GetString(declineOptionKey);
        std::vector<std::string> answers{decline};
        // Accepting is put first, so answer 0 means yes only in the longer list. In the short one
        // 0 is the refusal, which is why canUse is tested again below.
        if (canUse) answers = {StringTableManager::GetString(acceptOptionKey), decline};
        co_await AwaitAnswer(player, answers);
        if (canUse && m_answer == 0) DoEffect(player);
    }
};
CLASS(FoyerAlternateGunShrineController, TalkingShrine, Flame);
