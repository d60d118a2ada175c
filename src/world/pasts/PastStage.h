#pragma once
#include "engine/Core.h"
#include "engine/math/Vector.h"

class HealthHaver;
class TalkDoerLite;

// What the directors of the pasts do in the same way: their floor, their talks, and how a fight begins in the middle of
// a story.
namespace PastStage {
Routine FloorReady();

// The boss whose intro waits for the story, null when there is none; it stays hidden until then.
HealthHaver* WaitingBoss();
void HideUntilFight(GameObject* actor);
// False without such a boss.
bool BeginFight();
// All bosses that there are appear and play their intros.
void BeginAllFights();

// Lets him say what his script has for this moment, and waits until he is silent.
Routine Talk(Ref<TalkDoerLite> speaker);
// Some player presses on through the text in this frame.
bool WantsNextLine();
// How long a text has to stay that goes by itself, at the speed at which it is written.
float TimeToRead(const std::string& text);
// A remark that nobody has to wait for; whoever goes on with the dialogue ends it. It stays longer if it must be.
void Say(Transform* speaker, Vector2 offset, const std::string& key, float seconds, const std::string& voice = {},
         bool isThought = false);
void LetHeroSay(const std::string& key, float seconds, bool isThought = false);

// The camera looks there while a conversation holds it.
void LookAt(Vector2 place);
}  // namespace PastStage

// The picture and the controls while somebody talks in the past: the players stand still, between black bars, and the
// camera looks at a place of the world.
struct PastCameraUtility {
    static void LockConversation(Vector2 lockPos);
    static void UnlockConversation();
    // The camera alone, at most until the past is left.
    static void HoldCamera(bool isHeld, bool shouldLerp = true);
};
