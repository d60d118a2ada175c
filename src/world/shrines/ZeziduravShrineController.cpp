/*
 * Takes a gun from the player's hand for each of six places and remembers it as a flag in
 * GameStatsManager, which is why the places outlast the object itself. The conversation asks
 * CheckCanBeUsed, offers the matching answers and hands an accepted gun to DoShrineEffect. That
 * method either destroys the gun or, once all six flags are set, gives out the six guns and clears
 * the flags. The pictures follow the flags, except after the last gun, when a routine of its own
 * hides them.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "items/Barter.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "world/SpawnManager.h"
#include "world/shrines/TalkingShrine.h"

// Collects six guns, over as many runs as it takes. Who brings the last one gets them all.
class ZeziduravShrineController : public LastingShrine {
public:
    int Gun01ID = -1, Gun02ID = -1, Gun03ID = -1, Gun04ID = -1, Gun05ID = -1, Gun06ID = -1;
    Ref<spkSprite> Gun01Sprite, Gun02Sprite, Gun03Sprite, Gun04Sprite, Gun05Sprite, Gun06Sprite;
    Ref<GameObject> VFXStonePuff;

    void ConfigureOnPlacement(RoomHandler* room) override {
        LastingShrine::ConfigureOnPlacement(room);
        HangLanterns();
        UpdateSpriteVisibility();
    }

protected:
    Routine HandleShrineConversation(Ref<PlayerController> interactor) override {
        ShowTablet(interactor, StringTableManager::GetLongString(displayTextKey));
        co_await NextFrame();
        // If he can't use it, declining is the only answer and gets the number 0, which otherwise
        // means accepting. That is why canUse is tested again together with m_answer.
        const bool canUse = CheckCanBeUsed(interactor);
        std::vector<std::string> answers;
        if (canUse) answers.push_back(StringTableManager::GetString(acceptOptionKey));
        answers.push_back(StringTableManager::GetString(declineOptionKey));
        co_await AwaitAnswer(interactor, answers);
        if (canUse && m_answer == 0) DoShrineEffect(*interactor);
        // Takes one use back so that the next gun can be brought. After the sixth gun m_useCount
        // goes from 100 to 99, which still counts as spent.
        ResetForReuse();
    }

private:
    struct Place {
        int gunId;
        spkSprite* picture;
        TombrelFlags flag;  // the gun lies there
    };
    std::array<Place, 6> Places() const {
        return {{{Gun01ID, Gun01Sprite, TombrelFlags::SHRINE_ZEZIDURAV_GUN_01},
                 {Gun02ID, Gun02Sprite, TombrelFlags::SHRINE_ZEZIDURAV_GUN_02},
                 {Gun03ID, Gun03Sprite, TombrelFlags::SHRINE_ZEZIDURAV_GUN_03},
                 {Gun04ID, Gun04Sprite, TombrelFlags::SHRINE_ZEZIDURAV_GUN_04},
                 {Gun05ID, Gun05Sprite, TombrelFlags::SHRINE_ZEZIDURAV_GUN_05},
                 {Gun06ID, Gun06Sprite, TombrelFlags::SHRINE_ZEZIDURAV_GUN_06}}};
    }
    static bool IsFilled(const Place& place) { return GameStatsManager::Instance()->GetFlag(place.flag); }

    // The order of the conditions matters: interactor is tested before it is dereferenced, and the
    // gun in hand is looked at last.
    bool CheckCanBeUsed(PlayerController* interactor) const {
        constexpr int kCompleted = 11;
        return interactor && m_useCount < kCompleted && Barter::CanSpareGun(*interactor) &&
               NeedsGun(interactor->CurrentGun()->PickupObjectId);
    }
    // A gun whose place is already filled is refused, so a second one of the same kind isn't lost.
    bool NeedsGun(int pickupID) const {
        return std::ranges::any_of(
            Places(), [pickupID](const Place& place) { return place.gunId == pickupID && !IsFilled(place); });
    }

    void DoShrineEffect(PlayerController& interactor) {
        const int gunId = interactor.inventory->CurrentGun()->PickupObjectId;
        // The flag is set before the count below, so the gun just brought is included in it.
        for (const Place& place : Places())
            if (place.gunId == gunId) GameStatsManager::Instance()->SetFlag(place.flag, true);
        UpdateSpriteVisibility();
        // While a place is still empty the gun is destroyed and only its flag stands for it.
        if (!std::ranges::all_of(Places(), IsFilled)) return interactor.inventory->DestroyCurrentGun();
        for (const Place& place : Places())
            if (PickupObject* gun = PickupObjectDatabase::GetById(place.gunId))
                LootEngine::TryGiveGunToPlayer(gun->gameObject(), &interactor);
        // UpdateSpriteVisibility must not follow here: with the flags cleared it would hide all
        // six pictures at once, before the routine can do so in turn.
        for (const Place& place : Places()) GameStatsManager::Instance()->SetFlag(place.flag, false);
        StartRoutine(HandleShrineCompletionVisuals());
        // Well above kCompleted, so that CheckCanBeUsed refuses from now on, even after
        // ResetForReuse.
        m_useCount = 100;
        TakeFirstGunInHand(*interactor.inventory);
    }
    // Looks for Gun01ID by asking what each step through the inventory would bring. Step 0 needs
    // no change. If the gun isn't found within kTries steps, the one in hand stays.
    void TakeFirstGunInHand(GunInventory& inventory) const {
        constexpr int kTries = 100;
        inventory.GunChangeForgiveness.Hold(this);
        for (int change = 0; change < kTries; ++change) {
            const Gun* gun = inventory.GetTargetGunWithChange(change);
            if (!gun || gun->PickupObjectId != Gun01ID) continue;
            if (change != 0) inventory.ChangeGun(change);
            // Leaves the loop and not the method, as GunChangeForgiveness has to be let go in any
            // case.
            break;
        }
        inventory.GunChangeForgiveness.LetGo(this);
    }

    // One after the other, though they are given back already.
    Routine HandleShrineCompletionVisuals() {
        Audio::Post("Play_OBJ_shrine_accept_01", gameObject());
        float pause = 0.5f;
        for (const Place& place : Places()) {
            // The first pause is 0.5 seconds and the five others 0.2, so the last picture goes
            // after about 1.5 seconds.
            co_await Seconds(std::exchange(pause, 0.2f));
            if (place.picture) UpdateSingleSpriteVisibility(*place.picture, false);
        }
    }

    void UpdateSpriteVisibility() {
        for (const Place& place : Places())
            if (place.picture) UpdateSingleSpriteVisibility(*place.picture, IsFilled(place));
    }
    void UpdateSingleSpriteVisibility(const spkSprite& gunSprite, bool visible) {
        // Without a change there is neither puff nor sound, so calling this for all places stirs
        // only the one that differs.
        if (gunSprite.renderer()->IsEnabled() == visible) return;
        gunSprite.renderer()->SetEnabled(visible);
        if (!VFXStonePuff) return;
        GameObject* puff = SpawnManager::SpawnVFX(VFXStonePuff, gunSprite.transform()->Position());
        if (auto* picture = puff->GetComponent<spkBaseSprite>()) {
            picture->HeightOffGround = 10;
            picture->UpdateZDepth();
        }
        Audio::Post("Play_OBJ_item_spawn_01", gameObject());
    }
};
CLASS(ZeziduravShrineController, LastingShrine, Gun01ID, Gun02ID, Gun03ID, Gun04ID, Gun05ID, Gun06ID, Gun01Sprite,
      Gun02Sprite, Gun03Sprite, Gun04Sprite, Gun05Sprite, Gun06Sprite, VFXStonePuff);
