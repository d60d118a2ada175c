/*
 * Gives the pasts their common steps: waiting for the floor, starting boss fights, and speech.
 * Bosses are found through the shared list of health havers and their intro component;
 * HideUntilFight switches one off, and BeginFight switches him on and triggers his intro. Speech
 * comes in two kinds: Talk is awaited until the conversation is over, while Say returns at once
 * and leaves a routine behind to clear the box.
 */
#include "world/pasts/PastStage.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/ObjectVisibilityManager.h"
#include "bosses/common/GenericIntroDoer.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Routines.h"
#include "input/OrvikInput.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "text/TextBoxManager.h"
#include "view/camera/CameraController.h"

Routine PastStage::FloorReady() {
    // The dungeon may not exist yet, so that is tested before its generation is.
    while (!GameManager::Instance()->Dungeon() || GameManager::Instance()->Dungeon()->IsGenerating)
        co_await NextFrame();
}

// --- The fight ---

static GenericIntroDoer* IntroOf(const HealthHaver* health) {
    // Accepts null, and answers null for whoever is no boss or has no intro, so callers need just
    // one test.
    return health && health->IsBoss() ? health->GetComponent<GenericIntroDoer>() : nullptr;
}

static void Enter(GenericIntroDoer& intro) {
    intro.visibilityManager()->ChangeToVisibility(RoomHandler::VisibilityStatus::CURRENT);
}

HealthHaver* PastStage::WaitingBoss() {
    for (HealthHaver* health : StaticReferenceManager::AllHealthHavers) {
        const GenericIntroDoer* intro = IntroOf(health);
        // Only a boss whose intro waits for a trigger zone counts, and the first one found is
        // taken.
        if (intro && intro->triggerType == GenericIntroDoer::TriggerType::BossTriggerZone) return health;
    }
    return nullptr;
}

void PastStage::HideUntilFight(GameObject* actor) { actor->SetActive(false); }

bool PastStage::BeginFight() {
    constexpr float kOutlineDepth = 0.1f;
    const HealthHaver* boss = WaitingBoss();
    // Nothing has been changed at this point, so a caller can try again later.
    if (!boss) return false;
    GenericIntroDoer* intro = IntroOf(boss);
    boss->gameObject()->SetActive(true);
    Enter(*intro);
    const AIAnimator* body = boss->aiAnimator();
    // A second outline on the same sprite is avoided.
    if (!SpriteOutlineManager::HasOutline(body->sprite()))
        SpriteOutlineManager::AddOutlineToSprite(body->sprite(), Color::Black(), kOutlineDepth);
    // The boss is active but not drawn when his intro begins. Outlines have renderers of their own
    // and would stay visible if only the body were hidden; the child part is optional.
    for (const AIAnimator* part : {body, static_cast<const AIAnimator*>(body->ChildAnimator.Get())}) {
        if (!part) continue;
        part->renderer()->SetEnabled(false);
        SpriteOutlineManager::ToggleOutlineRenderers(part->sprite(), false);
    }
    intro->TriggerSequence(LeadingPlayer(), false);
    return true;
}

void PastStage::BeginAllFights() {
    // Copied, because switching actors on and starting their intros can change the shared list.
    // Unlike BeginFight, this takes bosses with any kind of trigger, and does not hide them first.
    const std::vector<Ref<HealthHaver>> all(StaticReferenceManager::AllHealthHavers.begin(),
                                            StaticReferenceManager::AllHealthHavers.end());
    for (const HealthHaver* health : all) {
        GenericIntroDoer* intro = IntroOf(health);
        if (!intro) continue;
        intro->gameObject()->SetActive(true);
        Enter(*intro);
        intro->TriggerSequence(LeadingPlayer(), false);
    }
}

// --- Talk ---

Routine PastStage::Talk(Ref<TalkDoerLite> speaker) {
    constexpr int kFramesToBegin = 10;
    speaker->Interact(GameManager::Instance()->PrimaryPlayer());  // it is his story
    // The conversation may need a few frames to begin. After ten without one the wait is given up,
    // so a speaker who stays silent does not block the story; one who is destroyed ends it too.
    for (int i = 0; i < kFramesToBegin && speaker && !speaker->IsTalking(); ++i) co_await NextFrame();
    while (speaker && speaker->IsTalking()) co_await NextFrame();
}

bool PastStage::WantsNextLine() {
    // In local coop either of the two players can move the text on.
    const int players = GameManager::IsLocalCoop() ? 2 : 1;
    for (int id = 0; id < players; ++id)
        if (OrvikInput::GetInstanceForPlayer(id)->WasAdvanceDialoguePressed()) return true;
    return false;
}

float PastStage::TimeToRead(const std::string& text) {
    constexpr float kToLook = 1;
    // One second to notice the text, then the scaled reading time: an estimate of 2 seconds with a
    // multiplier of 1.5 gives 4.
    return kToLook + TextBoxManager::GetEstimatedReadingTime(text) * TextBoxManager::ZombieBoxMultiplier();
}

static FreeRoutine EndRemark(Ref<Transform> speaker, float seconds) {
    // Ends early when a player presses on or the speaker is gone; in the latter case there is no
    // box left to clear by him.
    co_await During(seconds, [&] { return speaker && !PastStage::WantsNextLine(); });
    if (speaker) TextBoxManager::ClearTextBox(speaker);
}

void PastStage::Say(Transform* speaker, Vector2 offset, const std::string& key, float seconds, const std::string& voice,
                    bool isThought) {
    constexpr float kUntilCleared = -1;
    const Vector3 place = speaker->Position() + ToVector3ZUp(offset);
    const std::string text = StringTableManager::GetString(key);
    if (isThought)
        TextBoxManager::ShowThoughtBubble(place, speaker, kUntilCleared, text, false, false, voice);
    else
        TextBoxManager::ShowTextBox(place, speaker, kUntilCleared, text, voice, false);
    // Runs on the game manager, so the box is cleared even if whoever asked for the remark is gone
    // by then. The given time is a minimum: 2 seconds asked for a text that needs 3.4 become 3.4.
    Routines::Start(GameManager::Instance(), EndRemark(speaker, std::max(seconds, TimeToRead(text))));
}

void PastStage::LetHeroSay(const std::string& key, float seconds, bool isThought) {
    const PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    // Placed up and to the right of the hero, and spoken with his own voice tag.
    Say(hero->transform(), {0.75f, 1.5f}, key, seconds, hero->characterAudioSpeechTag, isThought);
}

void PastStage::LookAt(Vector2 place) {
    // Only names the place; manual control of the camera is switched on separately, by HoldCamera.
    GameManager::Instance()->MainCameraController()->OverridePosition = ToVector3ZUp(place);
}
