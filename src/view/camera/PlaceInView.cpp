/*
 * Keeps a list of the existing ShownElsewhere objects, which enter and leave it by themselves;
 * PlaceInView looks there before it asks the player.
 */
#include "view/camera/PlaceInView.h"

#include "player/PlayerController.h"

static std::vector<ShownElsewhere*>& All() {
    static std::vector<ShownElsewhere*> all;
    return all;
}

ShownElsewhere::ShownElsewhere(const PlayerController& player) : place(player.CenterPosition()), m_player(&player) {
    All().push_back(this);
}
ShownElsewhere::~ShownElsewhere() { std::erase(All(), this); }

Vector2 PlaceInView(const PlayerController& player) {
    const auto isHis = [&](const ShownElsewhere* shown) { return shown->m_player == &player; };
    // Searched from the back, so that the newest of several for one player wins.
    const auto last = std::find_if(All().rbegin(), All().rend(), isHis);
    return last != All().rend() ? (*last)->place : player.SmoothedCameraCenter();
}
