#pragma once
#include "engine/Core.h"

class PlayerController;
class Texture;

// Draws the cursors with which pads and the mouse aim; in menus the mouse has the system's pointer.
class GameCursorController : public Component {
public:
    Ref<Texture> normalCursor;
    std::vector<Ref<Texture>> cursors;  // the player chooses one
    Ref<Texture> smallMark;             // for pads whose players haven't asked for a cursor
    Ref<Texture> markOfTwo;             // the same when two play on one device, and look for their own

    static bool showPlayerOneControllerCursor();
    static bool showPlayerTwoControllerCursor();

    void EachFrameLate() override;
    void WhenDisabled() override;

private:
    static bool CanShowCursor(int playerIndex);
    static bool IsInPlay(const PlayerController* player);
    static void DrawAhead(Texture* cursor, PlayerController* player, int playerIndex, Color tint);
    static void DrawAt(Texture* cursor, Vector2 screenPlace, Color tint, float extraScale = 0);
    Texture* ChosenCursor() const;
    Texture* MarkOfPad(bool wantsCursor) const;
};
