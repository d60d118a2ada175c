#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/UsualInteractable.h"
#include "state/IUsableOnce.h"

class spkBaseSprite;

// What all shrines have in common: a tablet to read, answers to choose from, and an icon on the map.
class TalkingShrine : public DungeonPlaceableBehaviour,
                      public UsualInteractable,
                      public IPlaceConfigurable,
                      public IUsableOnce {
public:
    std::string displayTextKey;
    std::string acceptOptionKey;
    std::string declineOptionKey;
    Ref<Transform> talkPoint;
    Ref<GameObject> onPlayerVFX;  // on who has been heard
    Vector3 playerVFXOffset;
    Ref<spkBaseSprite> AlternativeOutlineTarget;  // instead of its own picture

    static constexpr float kNowhere = 100;
    // Such a thing seems nearer than it is.
    static float SeemingDistance(const SpeculativeRigidbody& body, Vector2 point);

    float GetDistanceToPoint(Vector2 point) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
    void ConfigureOnPlacement(RoomHandler* room) override;
    // Whoever still reads its tablet has got nothing yet.
    bool IsUsedUp() const override { return m_useCount > 0 && !m_isAsking; }
    void UseUp() override { ++m_useCount; }

protected:
    // The player can't move until he has answered.
    void ShowTablet(PlayerController* player, const std::string& text);
    // Leaves the number of the answer in m_answer, and takes the tablet away.
    Routine AwaitAnswer(Ref<PlayerController> player, std::vector<std::string> answers);
    // Runs to its end though somebody takes the player along, and the room falls asleep.
    void Converse(Routine conversation);
    void PlayEffectOn(PlayerController* player) const;

    void HangLanterns();  // beside the ways into the room
    void RegisterMinimapIcon();
    void GetRidOfMinimapIcon();
    spkBaseSprite* MinimapIconSprite() const;

    Ref<RoomHandler> m_parentRoom;
    Ref<GameObject> m_instanceMinimapIcon;
    int m_useCount = 0;  // from 1 on it can't be used
    int m_answer = 0;
    bool m_isAsking = false;

private:
    spkBaseSprite* Picture() const override;
};

// A shrine that hears a player once. Until then it can be asked again and again.
class OneTimeShrine : public TalkingShrine {
public:
    void UseUp() override;
    void Interact(PlayerController* interactor) override;

protected:
    // Else he isn't asked.
    virtual bool CanBeUsed(PlayerController&) const { return true; }
    virtual void DoShrineEffect(PlayerController* player) = 0;
    void BecomeUsableAgain();

private:
    Routine HandleShrineConversation(Ref<PlayerController> interactor);
};

// A shrine that still says something when it has nothing more to give.
class LastingShrine : public TalkingShrine {
public:
    std::string spentOptionKey = "#SHRINE_GENERIC_SPENT";  // empty for silence

    void Interact(PlayerController* interactor) override;

protected:
    virtual bool IsSpent() const { return m_useCount > 0; }
    virtual Routine HandleShrineConversation(Ref<PlayerController> interactor) = 0;
    void ResetForReuse() { --m_useCount; }

private:
    Routine HandleSpentText(Ref<PlayerController> interactor);
};
