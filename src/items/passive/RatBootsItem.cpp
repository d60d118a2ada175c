// Lets its holder hover over pits for a while. Only content names it.
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/HeldLooks.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "world/SpawnManager.h"

namespace {
// The holder's about-to-fall event asks HandleAboutToFall whether to fall, and the answer stays no
// until the hover time is used up. Each such call also marks the frame; EachFrame clears the mark
// and takes the floor away once a frame has passed without one. Apart from this, the item turns
// its holder into a rat while a synergy is active.
class RatBootsItem : public PassiveItem {
public:
    float HoverTime = 2;
    // Of the floor under the feet, before it gives way: for so long, and how long it is seen or not each time.
    float FlickerPortion = 0.5f;
    float FlickerFrequency = 0.1f;
    Ref<GameObject> FloorVFX;
    Ref<spkSpriteAnimation> RatAnimationLibrary;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&RatBootsItem::HandleAboutToFall>(player->OnAboutToFall);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer) EndInvulnerability(disablingPlayer);
        RemoveFloor();
        // Null makes ProcessRatStatus undo the change on the last player it was applied to.
        ProcessRatStatus(nullptr);
        PassiveItem::DisableEffect(disablingPlayer);
    }

    // The exchange reads the mark and clears it in one step, so it holds only if the event came
    // again since the last frame. While time stands still the frame number is moved along instead,
    // or the hover time would start afresh after a pause.
    void EachFrame() override {
        PassiveItem::EachFrame();
        // A pause doesn't count.
        if (Time::TimeScale() <= 0)
            m_lastFrameAboutToFall = Time::FrameCount();
        else if (!std::exchange(m_wasAboutToFallLastFrame, false))
            RemoveFloor();
        ProcessRatStatus(m_owner);
    }
    void EachFrameLate() override {
        if (m_extantFloor) m_extantFloor->UpdateZDepth();
    }

private:
    // --- Over a pit ---

    // Whether the holder falls.
    bool HandleAboutToFall(bool partialPit) {
        if (m_owner->IsFlying()) return false;
        m_frameWasPartialPit = partialPit;
        m_wasAboutToFallLastFrame = true;
        int frame = Time::FrameCount();
        // A gap in the calls means a new pit. If the last call was in frame 100, one in 101
        // carries on (100 < 100 is false), while one in 102 begins again.
        bool hasJustBegun = m_lastFrameAboutToFall < frame - 1;
        m_lastFrameAboutToFall = frame;
        // Partly over a pit, the clock is reset on every call, so the hover time runs only while
        // the holder is over it entirely.
        if (hasJustBegun || partialPit) m_elapsedAboutToFall = 0;
        m_elapsedAboutToFall += OrvikTime::DeltaTime();
        if (m_elapsedAboutToFall >= HoverTime) {
            RemoveFloor();
            return true;
        }
        // Asks for a floor that is already there, so it can't start on the call that spawns it.
        // The routine itself stops as soon as there is no floor.
        if (!partialPit && m_extantFloor && !m_invulnerable) StartRoutine(HandleInvulnerability(m_owner));
        if (!m_extantFloor) SpawnFloor();
        Flicker();
        return false;
    }

    void SpawnFloor() {
        constexpr float kUnderFeet = -2.25f;
        m_extantFloor = SpawnManager::SpawnVFX(FloorVFX)->GetComponent<spkBaseSprite>();
        m_extantFloor->transform()->SetParent(m_owner->transform());
        m_extantFloor->PlaceAtPositionByAnchor(m_owner->SpriteBottomCenter(), spkBaseSprite::Anchor::MiddleCenter);
        m_extantFloor->SetIsPerpendicular(false);
        m_extantFloor->HeightOffGround = kUnderFeet;
        m_extantFloor->UpdateZDepth();
    }

    void RemoveFloor() {
        if (m_extantFloor) SpawnManager::Despawn(m_extantFloor->gameObject());
        m_extantFloor = nullptr;
    }

    void Flicker() {
        // With a hover time of 2 and a portion of 0.5 the flicker starts at 1.5 seconds. At a
        // frequency of 0.1 the floor is then seen for 0.1, hidden from 0.1 to 0.3, and seen again
        // until 0.5.
        float excess = m_elapsedAboutToFall - (HoverTime - FlickerPortion);
        m_extantFloor->renderer()->SetEnabled(excess <= 0 ||
                                              Mathf::PingPong(excess, 2 * FlickerFrequency) < FlickerFrequency);
    }

    Routine HandleInvulnerability(Ref<PlayerController> player) {
        m_invulnerable = true;
        for (Material* material :
             HeldLooks::Of(player)->Shine(this, ShaderCache::Acquire("Orvik/Internal/RainbowChestShader")))
            if (material) material->SetFloat("_AllColorsToggle", 1);
        // Set anew on every frame while it lasts. It ends when the floor goes, when part of the
        // holder is over ground again, or when DisableEffect has cleared the flag.
        while (m_invulnerable && m_extantFloor && !m_frameWasPartialPit) {
            player->healthHaver()->SetIsVulnerable(false, "rat boots");
            co_await NextFrame();
        }
        EndInvulnerability(player);
    }

    void EndInvulnerability(PlayerController* player) {
        // Both the routine and DisableEffect may call this. The exchange lets just the first of
        // them undo the shine and the invulnerability.
        if (!std::exchange(m_invulnerable, false)) return;
        HeldLooks::Of(player)->Shine(this, nullptr);
        player->healthHaver()->SetIsVulnerable(true, "rat boots");
    }

    // --- As a rat ---

    // Without a player, whoever was one is none any more.
    void ProcessRatStatus(PlayerController* player) {
        bool isRat = player && player->HasActiveBonusSynergy(CustomSynergyType::THIEVING_RAT);
        // Called every frame, so everything below runs only when the status changes.
        if (isRat == m_transformed) return;
        m_transformed = isRat;
        // Remembered because the call that ends the status may come without a player.
        if (isRat) m_lastPlayer = player;
        if (!m_lastPlayer) return;
        HeldLooks::Of(m_lastPlayer)->Wear(this, isRat ? RatAnimationLibrary.Get() : nullptr);
        m_lastPlayer->PlayerIsRatTransformed = isRat;
        // Comes after the flag is set, so the recalculation sees the new status.
        m_lastPlayer->stats->RecalculateStats(m_lastPlayer);
    }

    Ref<spkBaseSprite> m_extantFloor;
    bool m_frameWasPartialPit = false;
    bool m_invulnerable = false;
    bool m_wasAboutToFallLastFrame = false;
    float m_elapsedAboutToFall = 0;
    int m_lastFrameAboutToFall = 0;
    bool m_transformed = false;
    Ref<PlayerController> m_lastPlayer;
};
CLASS(RatBootsItem, PassiveItem, HoverTime, FlickerPortion, FlickerFrequency, FloorVFX, RatAnimationLibrary);
}  // namespace
