#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivodiCracktonMap.h"
#include "core/IntVector2.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Routines.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/VivOdiRoomPlaceable.h"

// Both dragons enter as pictures of the whole, in place of which their parts come for the fight.
class VivOdiEntrance : public SpecificIntroDoer {
public:
    IntVector2 OverrideExitBasePosition(DungeonDataDirection, IntVector2 exitBaseCenter) override {
        return exitBaseCenter + IntVector2(0, VivOdiRoomPlaceable::HallHeight);
    }
    std::optional<Vector2> OverrideIntroPosition() override { return specRigidbody()->UnitCenter() + Vector2(0, 4); }
    bool IsIntroFinished() override { return m_isFinished; }

    // Must leave the same result whether DoIntro ran to its end or was cut short, so it sets
    // everything again: body, camera, pit tiles and the finished flag. Setting the flag matters
    // after a skip, since DoIntro no longer gets to do it and RunEmbers would go on waiting.
    void EndIntro() override {
        if (m_intro) StopRoutine(m_intro);  // players may skip it
        ShowBody();
        auto* dragon = GetComponent<VivOdiController>();
        dragon->ModifyCamera(true);
        dragon->BlockPitTiles(true);
        dragon->SetHasDoneIntro(true);
        m_isFinished = true;
    }

protected:
    // Each dummy is remembered in m_dummies, which is how ShowBody knows what to turn off. The
    // path is used without a check, so the child and its animator must exist.
    spkSpriteAnimator* FindDummy(const char* path) {
        auto* dummy = transform()->Find(path)->gameObject()->GetComponent<spkSpriteAnimator>();
        dummy->SetAiAnimator(aiAnimator());
        m_dummies.emplace_back(dummy);
        return dummy;
    }

    void HideBody() {
        renderer()->SetEnabled(false);
        ShowParts(false);
    }

    // The reverse of HideBody, and it also turns off the dummies, so that the dragon is not drawn
    // twice. It may run twice in one entrance, once from DoIntro and once from EndIntro, so its
    // steps must bear repeating.
    void ShowBody() {
        for (spkSpriteAnimator* dummy : m_dummies) dummy->gameObject()->SetActive(false);
        renderer()->SetEnabled(true);
        ShowParts(true);
        aiAnimator()->EndAnimation();
    }

    // The room's embers go on while the game stands still.
    Routine RunEmbers() {
        const Ref<VivOdiRoomPlaceable> fixture = VivOdiRoomPlaceable::Of(aiActor()->parentRoom);
        if (!fixture) co_return;
        // Set for as long as the intro lasts and cleared on the first frame after m_isFinished,
        // which both DoIntro and EndIntro set.
        fixture->UseInvariantTime = true;
        while (!m_isFinished) co_await NextFrame();
        fixture->UseInvariantTime = false;
    }

    bool m_isFinished = false;
    Ref<RunningRoutine> m_intro;

private:
    void ShowParts(bool value) {
        // These names must match the children of the dragon; each is used without a check.
        for (const char* part : {"Neck", "Wings", "LeftArm", "RightArm"})
            transform()->Find(part)->gameObject()->SetActive(value);
    }

    std::vector<Ref<spkSpriteAnimator>> m_dummies;
};
CLASS(VivOdiEntrance, SpecificIntroDoer);

class VivOdiIntroDoer : public VivOdiEntrance {
public:
    // Until a player walks in, the dragon does not count among the enemies that keep the room from
    // being cleared. PlayerWalkedIn takes this back just before it seals the room.
    void WhenStarted() override { aiActor()->IgnoreForRoomClear = true; }

    void PlayerWalkedIn(PlayerController*, Animators&) override {
        m_introDummy = FindDummy("IntroDummy");
        m_transitionDummy = FindDummy("TransitionDummy");
        // The result is not needed here: the call gives the dummy its animator and puts it on the
        // list that ShowBody turns off.
        FindDummy("DeathDummy");  // whose frames name effects, too
        m_introDummy->gameObject()->SetActive(true);
        m_transitionDummy->gameObject()->SetActive(false);
        HideBody();
        aiActor()->IgnoreForRoomClear = false;
        aiActor()->parentRoom->SealRoom();
        StartRoutine(RunEmbers());
    }

    void StartIntro(Animators& animators) override {
        animators.insert(animators.end(), {m_introDummy, m_transitionDummy});
        m_intro = StartRoutine(DoIntro());
    }

private:
    Routine DoIntro() {
        m_introDummy->Play("intro");
        while (m_introDummy->IsPlaying("intro")) co_await NextFrame();
        // The intro and the roar belong to two separate objects, so one is turned off in the same
        // step as the other is turned on, with no frame that shows both or neither.
        m_introDummy->gameObject()->SetActive(false);
        m_transitionDummy->gameObject()->SetActive(true);
        m_transitionDummy->Play("roar");
        while (m_transitionDummy->IsPlaying("roar")) co_await NextFrame();
        // The body is still hidden here, since this routine does not call ShowBody. The idle clip
        // keeps a dragon on the screen until EndIntro makes the exchange.
        m_transitionDummy->Play("idle");
        GetComponent<VivOdiController>()->ModifyCamera(true);
        m_isFinished = true;
    }

    Ref<spkSpriteAnimator> m_introDummy;
    Ref<spkSpriteAnimator> m_transitionDummy;
};
CLASS(VivOdiIntroDoer, VivOdiEntrance);

// The golden dragon heals where the first one was broken.
class AdvancedVivOdiIntroDoer : public VivOdiEntrance {
public:
    void PlayerWalkedIn(PlayerController*, Animators&) override {
        m_introDummy = FindDummy("IntroDummy");
        m_introBabyDummy = FindDummy("IntroDummy/baby");
        m_introVfxDummy = FindDummy("IntroDummy/vfx");
        // All three are seen from the moment the player walks in, before StartIntro plays anything
        // on them.
        for (spkSpriteAnimator* dummy : {m_introDummy.Get(), m_introBabyDummy.Get(), m_introVfxDummy.Get()})
            dummy->gameObject()->SetActive(true);
        HideBody();
        StartRoutine(RunEmbers());
    }

    void StartIntro(Animators& animators) override {
        animators.insert(animators.end(), {m_introDummy, m_introBabyDummy, m_introVfxDummy});
        GetComponent<VivodiCracktonMap>()->ConvertToGold();
        m_intro = StartRoutine(DoIntro());
    }

private:
    Routine DoIntro() {
        m_introDummy->Play("intro");
        // These two are whole.
        for (spkSpriteAnimator* dummy : {m_introBabyDummy.Get(), m_introVfxDummy.Get()})
            dummy->Sprite()->SetUsesOverrideMaterial(false);
        m_introBabyDummy->Play("intro_baby");
        // Only the clip of the main dummy is waited for below. It sets the length of the scene,
        // and whatever is left of the other two is cut off when ShowBody turns them off.
        m_introVfxDummy->Play("intro_vfx");
        while (m_introDummy->IsPlaying("intro")) co_await NextFrame();
        // The real body comes before the flag is set, so whoever polls IsIntroFinished already
        // finds the dragon whole.
        ShowBody();
        GetComponent<VivOdiController>()->ModifyCamera(true);
        m_isFinished = true;
    }

    Ref<spkSpriteAnimator> m_introDummy;
    Ref<spkSpriteAnimator> m_introBabyDummy;
    Ref<spkSpriteAnimator> m_introVfxDummy;
};
CLASS(AdvancedVivOdiIntroDoer, VivOdiEntrance);
