/*
 * Declares the component that directs this past. It starts its story by itself in WhenStarted,
 * while OnBossKilled has to be called from outside.
 */
#pragma once
#include "engine/Core.h"

class PlayerController;
class Renderer;
class TalkDoerLite;
class spkBaseSprite;
class spkSprite;

// The pilot's past, in space: he and his friend drift among their belongings when the collectors come.
class PilotPastController : public Component {
public:
    bool InstantBossFight = false;  // without a word before
    Ref<TalkDoerLite> FriendTalker;
    Ref<TalkDoerLite> ZadarizuShip;
    std::vector<Ref<spkSprite>> AdditionalZadarizuShips;
    Ref<GameObject> FloatingCrap;
    Ref<spkSprite> TheRock;
    Ref<Renderer> Quad;  // the stars
    Vector2 BackgroundScrollSpeed;

    // Returns at once; the fade runs on as a routine of this component.
    void ToggleFriendAndJunk(bool state) { StartRoutine(HandleFriendAndJunkToggle(state)); }
    void OnBossKilled();

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    Routine Begin();
    void BeginAtOnce();
    void TakePlayers();
    Routine GreetFriend();
    Routine LetFriendTalk();
    Routine ArriveFleet();
    Routine ArriveFromWarp(Ref<spkBaseSprite> targetSprite, float duration);
    Routine HearDemand();
    void CatchRock() const;
    void RemoveFleet() const;
    Routine HandleFriendAndJunkToggle(bool state);
    std::vector<spkBaseSprite*> Junk() const;
    Routine HandleBossKilled();

    // Set by TakePlayers, or by HandleBossKilled if it is still empty.
    Ref<PlayerController> m_pilot;
    // Null with a single player and after an instant fight.
    Ref<PlayerController> m_coop;
    // Grows from frame to frame and is handed to the material of the Quad.
    Vector2 m_backgroundOffset;
};
