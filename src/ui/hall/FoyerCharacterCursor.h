#pragma once
#include "engine/Core.h"

class EventBase;
class Foyer;
class FoyerCharacterSelectFlag;
class TombrelActions;

// Walks over the characters of the hub, from the one whom the player was last, until he has chosen one.
class FoyerCharacterCursor : public Object {
public:
    FoyerCharacterCursor(Foyer* foyer, const std::vector<FoyerCharacterSelectFlag*>& characters);

    void ShowFirst();
    bool HasSelected() const { return m_hasSelected; }
    // Once a frame.
    void Update();

private:
    // Not while something else has the player's attention.
    bool IsFree(const TombrelActions* actions);
    // In one line, for the device in hand.
    void TellHow();
    void HandleKeys(const TombrelActions& actions);
    void HandlePointer();
    int FindCharacterAt(Vector2 pointer) const;
    void Step(int step);
    void ChangeRow(float direction);
    void MoveTo(int character);
    void ShowPanel(int lastSelected);

    // With two peers, the host answers first.
    void Confirm();
    void HandleAnswer(Object* sender, EventBase* event);
    void Choose(FoyerCharacterSelectFlag* chosen);
    void Refuse();

    FoyerCharacterSelectFlag* Current() const;

    Foyer* m_foyer;                                           // its routine holds this
    std::vector<Ref<FoyerCharacterSelectFlag>> m_characters;  // from left to right
    int m_currentSelected = 0;
    int m_queuedChange = 0;  // a step to make when the panel has settled
    bool m_hasSelected = false;
    std::string m_asked;    // whom the host has yet to allow
    std::string m_toldHow;  // the key of the line
    int m_lastMouseSelected = -1;
};
