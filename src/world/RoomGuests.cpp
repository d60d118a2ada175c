// What belongs to some enemies and characters of rooms.
#include "actors/AIAnimator.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/ItemState.h"
#include "items/PassiveItem.h"
#include "items/UsualInteractable.h"
#include "items/passive/MimicItems.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "state/IRemembers.h"
#include "text/TalkDoerLite.h"
#include "world/SpawnManager.h"

using enum TombrelFlags;

// The one who only talks to those who wear a mimic's tooth.
class MysteryMimicManController : public Component {
public:
    void WhenStarted() override { StartRoutine(LeaveUnlessKnown()); }

private:
    // Waits out the generation, then either leaves him standing, when the necklace's flag is set,
    // or takes him away for good.
    Routine LeaveUnlessKnown() {
        while (Dungeon::IsGenerating) co_await NextFrame();
        if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<MimicToothNecklaceItem>)) co_return;
        RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        auto* person = GetComponent<TalkDoerLite>();
        // He leaves the room's list before his object goes, so that the room doesn't keep an
        // interactable that is gone. The check covers a person who was never registered.
        if (room && room->IsRegistered(person)) room->DeregisterInteractable(person);
        gameObject()->SetActive(false);
        gameObject()->Destroy();
    }
};
CLASS(MysteryMimicManController, Component);

// Lies beside a goblin, who is proud of it. Whoever kicks it will hear of him.
class BrinkGoblinHelmetController : public OrvikBehaviour, public UsualInteractable, public IRemembers {
public:
    // Listens for the room's reset, which brings a kicked helmet back through ComeBack. Without a
    // room there is no such return.
    void WhenStarted() override {
        ShowOutline(Color::Black());
        if (RoomHandler* room = GetAbsoluteRoom(transform()->Position()))
            room->OnDarkSoulsReset.Add<&BrinkGoblinHelmetController::ComeBack>(this);
    }
    // Coming near is enough to set the foyer flag; it takes no kick.
    void OnEnteredRange(PlayerController* interactor) override {
        UsualInteractable::OnEnteredRange(interactor);
        GameStatsManager::Instance()->SetFlag(BRINKGOBLIN_ACTIVE_IN_FOYER, true);
    }
    InputFunctionInteractKeyType GetInteractKeyType() override { return InputFunctionInteractKeyType::Talk; }

    void Interact(PlayerController* interactor) override {
        // Marks the helmet as kicked and turns away a second call, so that one kick moves the
        // story on once. ComeBack clears the mark again.
        if (std::exchange(m_pickedUp, true)) return;
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
        RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        GameManager::BroadcastRoomFsmEvent("modeAnnoyed", room);  // whoever else plays may be elsewhere
        TriggerNextStage();
        // The helmet leaves the global list, the interactor's and the room's, so that it isn't
        // offered again while the kick still plays.
        std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(this));
        interactor->RemoveBrokenInteractable(this);
        if (room && room->IsRegistered(this)) room->DeregisterInteractable(this);
        // The chain kick plays only once the third dungeon is completed, and this branch doesn't
        // ask for the renderer to be turned off.
        if (IsSet(BRINKGOBLIN_COMPLETED_THIRD_DUNGEON))
            spriteAnimator()->Play("helmte_kick_chain");
        else
            spriteAnimator()->PlayAndDisableRenderer("");
    }

    // Rebuilds the look of a kicked helmet from m_pickedUp alone, without the animation, the room
    // event or a new stage flag. One that wasn't kicked stays as it is.
    void GoOnAsRemembered() override {
        if (!m_pickedUp) return;
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
        renderer()->SetEnabled(false);
        RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        if (room && room->IsRegistered(this)) room->DeregisterInteractable(this);
    }

private:
    // Whoever was taken out of the fight may begin it anew.
    void ComeBack() {
        // Returns unless the helmet was kicked, so that a reset doesn't outline and register it a
        // second time.
        if (!std::exchange(m_pickedUp, false)) return;
        // From here on it undoes what Interact or GoOnAsRemembered did to the frame, the renderer,
        // the outline and the room's list. The stage flags stay set.
        spriteAnimator()->StopAndResetFrameToDefault();
        renderer()->SetEnabled(true);
        ShowOutline(Color::Black());
        GetAbsoluteRoom(transform()->Position())->RegisterInteractable(this);
    }
    static bool IsSet(TombrelFlags flag) { return GameStatsManager::Instance()->GetFlag(flag); }
    // Nor while a partner who meets him online fights here, having kicked his own; nor while he talks with a partner,
    // and wouldn't notice.
    bool IsInReach() const override {
        const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        // Matches somebody of this same room who holds a player in talk. Null entries don't count,
        // and without a room nobody does.
        const auto isBusy = [room](TalkDoerLite* npc) {
            return npc && room && npc->ParentRoom() == room && npc->HasPlayerLocked();
        };
        // Refuses a kicked helmet, a room with enemies left to clear, and a room where somebody is
        // talking. Without a room only the first can refuse.
        return !m_pickedUp && !(room && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) &&
               std::ranges::none_of(StaticReferenceManager::AllNpcs, isBusy);
    }
    bool HasBlackOutline() const override { return !m_pickedUp; }

    // Sets the triggered flag of the first stage that isn't completed, and stops there. With the
    // first dungeon done and the second not, the second's flag is set; with all three done, none
    // is.
    static void TriggerNextStage() {
        constexpr std::pair<TombrelFlags, TombrelFlags> kStages[] = {
            {BRINKGOBLIN_COMPLETED_FIRST_DUNGEON, BRINKGOBLIN_TRIGGERED_FIRST_DUNGEON},
            {BRINKGOBLIN_COMPLETED_SECOND_DUNGEON, BRINKGOBLIN_TRIGGERED_SECOND_DUNGEON},
            {BRINKGOBLIN_COMPLETED_THIRD_DUNGEON, BRINKGOBLIN_TRIGGERED_THIRD_DUNGEON}};
        for (const auto& [completed, triggered] : kStages)
            if (!IsSet(completed)) return GameStatsManager::Instance()->SetFlag(triggered, true);
    }

    bool m_pickedUp = false;
};
CLASS(BrinkGoblinHelmetController, OrvikBehaviour);
// Names m_pickedUp as what is remembered; GoOnAsRemembered works from it.
STATE(BrinkGoblinHelmetController, m_pickedUp);

// Runs one way, from Idle through Unearth to Finished, and doesn't go back.
ENUM(UnearthControllerUnearthState, Idle = 0, Unearth = 1, Finished = 2);

// Throws earth about while an enemy climbs out of it.
class UnearthController : public OrvikBehaviour {
public:
    using UnearthState = UnearthControllerUnearthState;

    std::string triggerAnim;
    std::vector<Ref<GameObject>> dirtVfx;
    // How many clods are thrown in all, at the start of the climb.
    int dirtCount = 0;
    std::vector<Ref<GameObject>> dustVfx;
    // Seconds between two puffs; RaiseDust uses at least 0.01.
    float dustMidDelay = 0.05f;
    Vector2 dustOffset;  // from the lower left corner of the body
    // Width and height of the area in which the puffs appear at random.
    Vector2 dustDimensions;

    // Watches the animation and moves the state on. Both routines read m_state to learn when to
    // stop and need no other signal.
    void EachFrame() override {
        const bool isClimbing = aiAnimator()->IsPlaying(triggerAnim);
        if (m_state == UnearthState::Idle && isClimbing) {
            // Set before the routines start, since both go on only while the state is Unearth.
            m_state = UnearthState::Unearth;
            StartRoutine(ThrowDirt());
            StartRoutine(RaiseDust());
        } else if (m_state == UnearthState::Unearth && !isClimbing) {
            // Ends both routines at their next check. The state stays here, so playing the
            // animation again throws nothing.
            m_state = UnearthState::Finished;
        }
    }

private:
    // Throws all the clods at once, keeps them while the enemy climbs and then despawns them.
    Routine ThrowDirt() {
        constexpr float kInset = 0.125f;
        // Read once, so later movement of the body doesn't count. With left.x 2 and right.x 4, the
        // clods land between 2.125 and 3.875.
        const Vector2 left = specRigidbody()->UnitBottomLeft(), right = specRigidbody()->UnitBottomRight();
        std::vector<Ref<GameObject>> clods;
        for (int i = 0; i < dirtCount && !dirtVfx.empty(); ++i)
            clods.emplace_back(Spawn(dirtVfx, {Random::Range(left.x + kInset, right.x - kInset), left.y}));
        while (m_state == UnearthState::Unearth) co_await NextFrame();
        // Spawn can return null, so empty references are passed over.
        for (const Ref<GameObject>& clod : clods)
            if (clod) SpawnManager::Despawn(clod);
    }

    // Raises puffs at a steady rate, whatever the length of a frame. Unlike the clods, they aren't
    // kept or despawned here.
    Routine RaiseDust() {
        const Vector2 corner = specRigidbody()->UnitBottomLeft() + dustOffset;
        // The timer starts at 0, so the first puff comes at once. An empty dustVfx ends the loop
        // before Spawn could pick from nothing.
        for (float timer = 0; m_state == UnearthState::Unearth && !dustVfx.empty(); timer -= OrvikTime::DeltaTime()) {
            // Catches up after a long frame: with a delay of 0.05 and the timer at -0.12, three
            // puffs come and the timer ends at 0.03. The least step of 0.01 keeps a delay of 0
            // from looping forever.
            for (; timer <= 0; timer += std::max(dustMidDelay, 0.01f))
                Spawn(dustVfx,
                      corner + Vector2(Random::Value() * dustDimensions.x, Random::Value() * dustDimensions.y));
            co_await NextFrame();
        }
    }

    // Makes one effect picked at random and ties its picture to the enemy's sprite. The choice
    // must not be empty, which both callers check; the result may be null.
    GameObject* Spawn(const std::vector<Ref<GameObject>>& choice, Vector2 place) const {
        GameObject* made = SpawnManager::SpawnVFX(choice[Random::Range(0, static_cast<int>(choice.size()))], place);
        // An effect without a sprite is still returned, but is neither attached nor given a
        // height.
        if (auto* picture = made ? made->GetComponent<spkBaseSprite>() : nullptr) {
            sprite()->AttachRenderer(picture);
            // Set before UpdateZDepth, so that the new depth takes it in.
            picture->HeightOffGround = 0.1f;
            picture->UpdateZDepth();
        }
        return made;
    }

    UnearthState m_state = UnearthState::Idle;
};
CLASS(UnearthController, OrvikBehaviour, triggerAnim, dirtVfx, dirtCount, dustVfx, dustMidDelay, dustOffset,
      dustDimensions);

// Moves in a richer way once somebody has paid for it.
class TonicWalletController : public Component {
public:
    void WhenStarted() override { StartRoutine(Dress()); }

private:
    // Waits out the generation, then swaps the animation names if the flag is set; otherwise he
    // keeps his usual ones.
    Routine Dress() {
        while (Dungeon::IsGenerating) co_await NextFrame();
        if (!GameStatsManager::Instance()->GetFlag(TONIC_IS_LOADED)) co_return;
        auto* animator = GetComponent<AIAnimator>();
        // Replaces the whole list, right first and left second: super_idle becomes
        // super_idle_right and super_idle_left.
        auto rename = [](DirectionalAnimation& animation, const std::string& name) {
            animation.AnimNames = {name + "_right", name + "_left"};
        };
        rename(*animator->IdleAnimation, "super_idle");
        rename(*animator->TalkAnimation, "super_talk");
        constexpr const char* kOthers[] = {"super_bless", "super_cool"};
        // Goes by position: the first entry gets super_bless, the second super_cool. A shorter
        // list gets as many as it has, and entries after the second keep their names.
        for (size_t i = 0; i < std::size(kOthers) && i < animator->OtherAnimations.size(); ++i)
            rename(*animator->OtherAnimations[i].anim, kOthers[i]);
    }
};
CLASS(TonicWalletController, Component);
