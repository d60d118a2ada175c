/*
 * Plays the intro as a chain of animation events and holds players above a line in the room. The
 * body's "show_head" event starts the head's clip, the end of that clip starts the recloaking, and
 * the end of the recloaking sets the flag that IsIntroFinished reports. Apart from this, the first
 * entry into the room puts a movement check on the players, and the boss's death or destruction
 * takes it off.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossRoomBounds.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

// The priest opens his hood, shows what he has for a head, and covers himself again. Nobody leaves through the bottom
// of his room while he lives.
class ZovoVidaziIntroDoer : public SpecificIntroDoer {
public:
    Ref<AIAnimator> head;

    void WhenStarted() override {
        m_room = aiActor()->parentRoom;
        m_room->Entered.Add<&ZovoVidaziIntroDoer::PlayerEnteredRoom>(this);
        healthHaver()->OnPreDeath.Add<&ZovoVidaziIntroDoer::OnPreDeath>(this);
    }
    void WhenDestroyed() override {
        // The players' bodies hold a callback into this object, so it has to go before the object
        // does.
        RestrictMotion(false);
        SpecificIntroDoer::WhenDestroyed();
    }

    void StartIntro(Animators& animators) override {
        aiAnimator()->PlayUntilFinished("intro");
        spriteAnimator()->AnimationEventTriggered.Add<&ZovoVidaziIntroDoer::BodyAnimationEventTriggered>(this);
        spriteAnimator()->AnimationCompleted.Add<&ZovoVidaziIntroDoer::BodyAnimationComplete>(this);
        head->spriteAnimator()->AnimationCompleted.Add<&ZovoVidaziIntroDoer::HeadAnimationComplete>(this);
        animators.emplace_back(head->spriteAnimator());
        head->spriteAnimator()->SetEnabled(false);
    }
    bool IsIntroFinished() override { return m_finished; }
    void EndIntro() override {
        aiAnimator()->EndAnimation();
        // BodyAnimationComplete does this too, but an intro that ends before the recloaking is
        // over would otherwise leave the head's animator off.
        head->SetEnabled(true);
    }
    void OnCleanup() override { head->spriteAnimator()->SetEnabled(true); }

private:
    void BodyAnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (clip->GetFrame(frame).eventInfo != "show_head") return;
        // Switched off so that it doesn't choose another clip over the one played directly below.
        head->SetEnabled(false);
        head->spriteAnimator()->Play("gun_appear_intro");
    }
    void HeadAnimationComplete(spkSpriteAnimator*, spkSpriteAnimationClip* clip) {
        if (clip->name == "gun_appear_intro") aiAnimator()->PlayUntilFinished("recloak");
    }
    void BodyAnimationComplete(spkSpriteAnimator*, spkSpriteAnimationClip* clip) {
        // This is the clip's own name, while HeadAnimationComplete asks the AIAnimator for
        // "recloak". If the two no longer lead to the same clip, the intro doesn't report its end.
        if (clip->name != "priest_recloak") return;
        m_finished = true;
        head->SetEnabled(true);
        spriteAnimator()->Play("priest_idle");
    }

    void PlayerEnteredRoom(PlayerController*) { RestrictMotion(true); }
    void OnPreDeath(Vector2) {
        RestrictMotion(false);
        // Without this, a player who comes in after the death would be held again.
        m_room->Entered.Remove<&ZovoVidaziIntroDoer::PlayerEnteredRoom>(this);
    }

    void RestrictMotion(bool value) {
        // The flag keeps a second player's entry from adding the check twice, since one removal is
        // made for it later.
        if (m_isMotionRestricted == value || !GameManager::HasInstance()) return;
        GameManager* game = GameManager::Instance();
        if (game->IsReturningToHub || (value && game->IsLoadingLevel())) return;
        // Tiles to pixels, and half a tile more: a room whose base is at 20 gives 20 * 16 + 8 =
        // 328.
        if (value) m_minPlayerY = m_room->area->basePosition.y * 16 + 8;
        for (PlayerController* player : game->AllPlayers()) {
            if (!player) continue;
            auto& restrictor = player->specRigidbody()->MovementRestrictor;
            if (value)
                restrictor.Add<&ZovoVidaziIntroDoer::PlayerMovementRestrictor>(this);
            else
                restrictor.Remove<&ZovoVidaziIntroDoer::PlayerMovementRestrictor>(this);
        }
        m_isMotionRestricted = value;
    }

    void PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                  bool& validLocation) {
        // Refuses just steps that go down and end below the line. With the line at 328 and the
        // feet at 330, an offset of -2 is allowed and -3 is not. Somebody already below it can
        // still walk up or sideways. A place that was refused before stays refused.
        if (validLocation && BossRoomBounds::Bind(body, m_room) && pixelOffset.y < prevPixelOffset.y &&
            body->PixelColliders[0]->MinY() + pixelOffset.y < m_minPlayerY)
            validLocation = false;
    }

    Ref<RoomHandler> m_room;
    bool m_isMotionRestricted = false, m_finished = false;
    int m_minPlayerY = 0;  // in pixels
};
CLASS(ZovoVidaziIntroDoer, SpecificIntroDoer, head);
