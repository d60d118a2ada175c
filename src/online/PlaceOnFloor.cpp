#include "core/OrvikCameraUtility.h"
#include "engine/widgets/LayoutRect.h"
#include "run/GameManager.h"

// What lies over the game has another place and size on floors, where hearts and keys stand, than in the hub, for which
// it is written: one in the game's picture, which may not fill the screen.
class PlaceOnFloor : public Component {
public:
    Vector2 place;
    float size = 1;

    void WhenCreated() override { m_placeInHub = GetComponent<LayoutRect>()->AnchoredPosition(); }
    void EachFrame() override {
        const bool isHub = !GameManager::HasInstance() || GameManager::Instance()->IsFoyer();
        const Rect picture = isHub ? Rect(0, 0, 1, 1) : OrvikCameraUtility::GetRect();
        const Vector2 corner(picture.x, picture.YMax());
        GetComponent<LayoutRect>()->SetAnchors(corner, corner);
        if (std::exchange(m_isInHub, isHub) == isHub) return;
        GetComponent<LayoutRect>()->SetAnchoredPosition(isHub ? m_placeInHub : place);
        transform()->SetLocalScale(isHub ? Vector3::One() : Vector3(size, size, 1));
    }

private:
    Vector2 m_placeInHub;
    bool m_isInHub = true;
};
CLASS(PlaceOnFloor, Component, place, size);
